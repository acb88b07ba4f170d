using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>
/// Shows what a box can contain: the chance and the characters of each rarity. The data comes from the definitions that the server
/// uses to draw: a box contains a group for each rarity, and the groups contain characters.
/// </summary>
public partial class UIDropRateInfoDB : UICharacterBrowser
{
    /// <summary>One row for each rarity, from legendary to common.</summary>
    public List<RarityDropInfo> _DropInfoList = [];

    /// <summary>Shows the name of the box.</summary>
    public UIWidget _Background;
    public LayoutGroup? _VerticalLayoutGroup;

    private const string _DropRateInfoDBPath = "RS_DATA/pfuidroprateinfodb/PfUIDropRateInfoDB";

    private static readonly RarityType[] Rarities = [RarityType.COMMON, RarityType.RARE, RarityType.EPIC, RarityType.LEGENDARY];

    public List<RarityDrop> pRarityDropList { get; } = [];

    public static void Show(ItemData itemData) =>
        ScreenRequest.For<UIDropRateInfoDB>(_DropRateInfoDBPath, dialog => dialog.Open(itemData), onGivenUp: RetryDialog.JustClose).Send();

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Destroy(Owner);
        }
        else if (widget.pData is CharacterData character)
        {
            ShowCharacter(character);
        }
    }

    private void Open(ItemData box)
    {
        pVisible = false;
        SetExclusive();
        ShowGear(true);
        _Background.pText = box.ItemName;
        ItemData.Load(box.ItemID, (_, item, _) => FindCharacters([item ?? box], () => ReadOdds(item ?? box)));
    }

    /// <summary>Lets the player retry if the contents of the box could not be loaded.</summary>
    private void OfferRetry(Action retry)
    {
        ShowGear(false);
        RetryDialog.Ask(
            () =>
            {
                ShowGear(true);
                retry();
            },
            goBack: () => Destroy(Owner));
    }

    private void FillRows()
    {
        if (_VerticalLayoutGroup != null)
        {
            _VerticalLayoutGroup.Enabled = false;
        }
        int row = _DropInfoList.Count;
        foreach (RarityType rarity in Rarities)
        {
            RarityDropInfo info = _DropInfoList[--row];
            List<CharacterData> characters = mCharacterDataList.FindAll(character => character.pRarityType == rarity);
            // Characters of a rarity without a group come only out of a box within this box, so they have no chance of their own
            // here.
            RarityDrop? found = characters.Count == 0 ? null : pRarityDropList.Find(drop => drop.pRarity == rarity);
            info.Owner.IsActive = found is not null;
            if (found is not null)
            {
                info.Show(found with { pCharacterList = characters });
            }
        }
        if (_VerticalLayoutGroup != null)
        {
            _VerticalLayoutGroup.Enabled = true;
        }
        ShowGear(false);
        pVisible = true;
    }
}
