using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// What the cards in sight show beside their characters, and which of them can be pressed.
public partial class UICharactersMenu
{
    private const string SELECTED = "Selected";
    private const string IN_PARTY = "InPartyWidget";
    private const string ENERGY = "EnergyProgressBar";
    private const string LEADER_CARD = "LeaderCard";

    /// <summary>The place of the party for which a card is looked for; empty when all may be pressed.</summary>
    private string mSlot = "";

    private bool mShowsPartySize;

    private IEnumerable<UiCardThumbnail> pCards => pChildWidgets.OfType<UiCardThumbnail>().Where(static card => card.pData is UserItemData);

    /// <summary>Lets those cards be pressed that may go to a place of the party, or all.</summary>
    public void UpdateWidgetState(string inSelectedSlot, bool inForceEnable)
    {
        mSlot = inForceEnable ? "" : inSelectedSlot;
        ShowPartySize(enabled: false);
        foreach (UiCardThumbnail card in pCards)
        {
            card.pState = FitsSlot((UserItemData)card.pData!) ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }

    public void ShowPartySize(bool enabled)
    {
        mShowsPartySize = enabled;
        foreach (UiCardThumbnail card in pCards)
        {
            card.ShowPartySize(enabled);
        }
    }

    /// <summary>Marks the cards of those who are in a party, whatever the arguments.</summary>
    public void UpdateSelectedState(bool inStatus, bool inCheckInCurrentParty)
    {
        foreach (UiCardThumbnail card in pCards)
        {
            Mark(card, IN_PARTY, IsInAnyParty((UserItemData)card.pData!));
        }
    }

    /// <summary>Marks all cards as chosen, or none.</summary>
    public void UpdateSelectedState(bool inStatus)
    {
        foreach (UIWidget row in pChildWidgets)
        {
            Mark(row, SELECTED, inStatus);
        }
        if (_SelectionHighlight != null)
        {
            _SelectionHighlight.Enabled = inStatus;
        }
    }

    /// <summary>Sets marks of the card that was clicked last.</summary>
    public void SetSelectedState(bool inUpdateSelectedStatus, bool inStatus, bool inUpdateInPartyStatus, bool inParty)
    {
        if (mWidgetSelected == null)
        {
            return;
        }
        if (inUpdateSelectedStatus)
        {
            Mark(mWidgetSelected, SELECTED, inStatus);
        }
        if (inUpdateInPartyStatus)
        {
            Mark(mWidgetSelected, IN_PARTY, inParty);
        }
    }

    /// <summary>Marks the card that was clicked before the last one as chosen or not.</summary>
    public void SetPreviousSelectedState(bool inStatus)
    {
        if (mPreviousWidgetSelected != null)
        {
            Mark(mPreviousWidgetSelected, SELECTED, inStatus);
        }
    }

    private static void Mark(UIWidget row, string mark, bool isShown)
    {
        UIWidget? widget = row.FindWidget(mark, recursive: false);
        if (widget != null)
        {
            widget.pVisible = isShown;
        }
    }

    private static bool IsInAnyParty(UserItemData item) => pParties != null && pParties.IsItemInAnyParty(item.UserInventoryID);

    private static bool IsChosen(UserItemData item) =>
        (pParties != null && pParties.IsSelectedToSell(item))
        || (CharacterTrainingManager.pInstance != null && CharacterTrainingManager.pInstance.pSelectedItems.Contains(item));

    private bool FitsSlot(UserItemData item) => mSlot.Length == 0 || item.Item.HasCategory(ItemCategory.WUMBLE_LEADER) == (mSlot == LEADER_CARD);
}
