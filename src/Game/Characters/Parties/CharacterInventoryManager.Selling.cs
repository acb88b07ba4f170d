using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

// Selling cards. Leaders and members of parties cannot be selected.
public partial class CharacterInventoryManager
{
    public LocaleString _SellFailedText = new("The sale was not confirmed. Please look again in a moment.");

    private const int MAIN_CONTAINER = 1;

    /// <summary>Cards selected for sale, in the order of selection.</summary>
    private readonly List<UserItemData> mSellItems = [];

    /// <summary>Whether the player is selecting cards for sale.</summary>
    public bool pSelling { get; private set; }

    /// <summary>Sells the selected cards. Without a selection, it starts or ends the selecting.</summary>
    public void HandleOnSellClicked()
    {
        if (pSelling && mSellItems.Count > 0)
        {
            SetScreenInteractive(isInteractive: false);
            UserItemData[] sold = [.. mSellItems];
            int[] soldIDs = Array.ConvertAll(sold, static item => item.UserInventoryID);
            CommonInventoryService.SellItemsV2(soldIDs, MAIN_CONTAINER, DataManager.LEVEL, OnHandleSellEvent, sold);
            return;
        }
        SetSelling(!pSelling);
    }

    public void HandleOnSellCanceledClicked() => SetSelling(selling: false);

    /// <summary>Selects a card for sale, or deselects it. Returns false if it cannot be sold.</summary>
    public bool ToggleSellItem(UserItemData item)
    {
        if (IsItemInAnyParty(item.UserInventoryID) || item.Item.HasCategory(ItemCategory.WUMBLE_LEADER) || item.UserInventoryID <= 0)
        {
            return false;
        }
        if (!mSellItems.Remove(item))
        {
            mSellItems.Add(item);
        }
        UpdateSellInfo();
        return true;
    }

    public bool IsSelectedToSell(UserItemData item) => mSellItems.Contains(item);

    /// <summary>Handles the response to a sale, even if the player has left the screen. A failed sale changes nothing.</summary>
    /// <param name="inUserData">The entries that are sold.</param>
    public void OnHandleSellEvent(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        var sold = (UserItemData[])inUserData!;
        bool isSold = CommonInventoryData.RemoveSold(sold, inObject as CommonInventoryResponse);
        if (isSold)
        {
            RuneLinks.Release(sold);
        }
        if (this == null)
        {
            return;
        }
        SetScreenInteractive(isInteractive: true);
        if (isSold)
        {
            SetSelling(selling: false);
            OnHandleCharacterUpgraded();
        }
        else
        {
            GameUtilities.ShowFailure(_SellFailedText.GetLocalizedString());
        }
    }

    public void UpdateSellInfo() => ShowSellInfo(pSelling, mSellItems.Count, GetSellCost());

    /// <summary>Returns the price of all selected cards.</summary>
    public int GetSellCost() => mSellItems.Sum(GetSellValue);

    /// <summary>Returns the price of an entry. The server calculates in the same order, so that both get the same result.</summary>
    public static int GetSellValue(UserItemData item) =>
        (int)MathF.Round(item.Item.SaleFactor * 0.01f * item.Item.Cost * DataManager.GetLevel(item), MidpointRounding.AwayFromZero);

    private void SetSelling(bool selling)
    {
        pSelling = selling;
        mSellItems.Clear();
        UpdateSellInfo();
        ClearSellMarks();
    }
}
