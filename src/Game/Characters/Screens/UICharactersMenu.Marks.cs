using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The marks on the visible cards, and which cards are enabled.
public partial class UICharactersMenu
{
    private const string SELECTED = "Selected";
    private const string IN_PARTY = "InPartyWidget";
    private const string ENERGY = "EnergyProgressBar";
    private const string LEADER_CARD = "LeaderCard";

    /// <summary>Party slot for which the player chooses a card; empty if all cards are enabled.</summary>
    private string mSlot = "";

    private bool mShowsPartySize;

    private IEnumerable<UiCardThumbnail> pCards => pChildWidgets.OfType<UiCardThumbnail>().Where(static card => card.pData is UserItemData);

    /// <summary>Enables only the cards that fit into a party slot, or all if <paramref name="inForceEnable"/> is true.</summary>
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

    /// <summary>Marks the cards of party members. Both parameters are ignored.</summary>
    public void UpdateSelectedState(bool inStatus, bool inCheckInCurrentParty)
    {
        foreach (UiCardThumbnail card in pCards)
        {
            Mark(card, IN_PARTY, IsInAnyParty((UserItemData)card.pData!));
        }
    }

    /// <summary>Marks all cards as selected, or none.</summary>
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

    /// <summary>Sets the marks of the card that was clicked last.</summary>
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

    /// <summary>Sets the selection mark of the card that was clicked before the last one.</summary>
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
