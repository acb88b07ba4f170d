using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>
/// Tells what a box can yield: for each rarity its chance and its characters. The odds are those by which the services draw,
/// read from the same definitions: the box leads to a group for each rarity, and the groups to characters.
/// </summary>
public partial class UIDropRateInfoDB : UICharacterAlbum
{
    /// <summary>The legends first, the common ones last.</summary>
    public List<RarityDropInfo> _DropInfoList = [];

    /// <summary>Shows the name of the box.</summary>
    public UIWidget _Background;
    public LayoutGroup? _VerticalLayoutGroup;

    private const string _DropRateInfoDBPath = "RS_DATA/pfuidroprateinfodb/PfUIDropRateInfoDB";

    private static readonly RarityType[] Rarities = [RarityType.COMMON, RarityType.RARE, RarityType.EPIC, RarityType.LEGENDARY];

    public List<RarityDrop> pRarityDropList { get; } = [];

    public static void Show(ItemData itemData) => ScreenRequest.For<UIDropRateInfoDB>(_DropRateInfoDBPath, dialog => dialog.Open(itemData), onGivenUp: static () => { }).Send();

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
        ItemData.Load(box.ItemID, (_, item, _) => Walk([item ?? box], () => ReadOdds(item ?? box)));
    }

    /// <summary>The services could not tell what is in the box.</summary>
    private void AskAgain(Action retry)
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
            // Who can come only out of a box within the box has no chance of their own here.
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
