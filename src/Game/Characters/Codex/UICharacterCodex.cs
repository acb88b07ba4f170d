/*
 * Opens the codex screen, fills its cards and handles clicks on them. ShowCharacterCodex requests
 * the screen, and once it is loaded, Setup lets the menu gather the characters. The menu's
 * pInitializeEvent then passes card widgets to the handler here, which sets stats and mask. A
 * click opens the details of the card's character, or destroys the screen if it was on the back
 * button.
 */
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The codex: an album of all characters. Those that the player has never had are masked.</summary>
public class UICharacterCodex : UICharacterBrowser
{
    public UICharacterCodexMenu? _UICharacterCodexMenu;

    private const string _CharacterCodexPath = "RS_DATA/pfuicharactercodex/PfUICharacterCodex";

    public static void ShowCharacterCodex() => ScreenRequest.For<UICharacterCodex>(
        _CharacterCodexPath,
        static codex =>
        {
            codex.SetExclusive();
            codex.Setup();
        },
        onGivenUp: RetryDialog.JustClose).Send();

    public void Setup()
    {
        if (_UICharacterCodexMenu != null)
        {
            _UICharacterCodexMenu.ShowMenuItems(ItemSorting.SortingType.NORMAL);
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (_UICharacterCodexMenu != null)
        {
            _UICharacterCodexMenu.pInitializeEvent.Add(OnInitialize);
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // OnClick changes static options of UICharacterDetails, which outlive this screen. Without
        // the reset, details opened elsewhere would keep the codex's settings.
        UICharacterDetails.ResetDisplayOptions();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Destroy(Owner);
        }
        else if (widget.pData is CharacterData character)
        {
            (UICharacterDetails._ShowLevel, UICharacterDetails._ShowMaxStarFilled) = (false, true);
            ShowCharacter(character);
        }
    }

    /// <summary>Fills a card with the character at its highest level and number of stars.</summary>
    private void OnInitialize(UIWidget widget)
    {
        if (widget is not UiCardThumbnail card || widget.pData is not CharacterData character)
        {
            return;
        }
        DataManager data = DataManager.pInstance!;
        var stars = (StarLevel)(data.GetCharacterStats(character.pId)?._MaxStarLevel ?? 1);
        // This changes the object that the card holds, so a later click shows the same maximum
        // stats in the details. Without a row for the character or its stars, the values fall back
        // to 1.
        character.UpdateStats(data.GetStarLevelUpData(stars)?._MaxLevels ?? 1, stars);
        card.pShowMaxStarFilled = true;
        card.pShowLevel = false;
        // The ID decides, so pItems must be filled before cards are initialized.
        card.Setup(character, null, showFullMask: !_UICharacterCodexMenu!.pItems.Exists(collected => collected.pId == character.pId));
        card.pText = character.pName;
    }
}
