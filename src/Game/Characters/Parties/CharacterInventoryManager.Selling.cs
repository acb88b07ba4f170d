using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

// Selling cards. Leaders and members of parties can't be chosen.
public partial class CharacterInventoryManager
{
    public LocaleString _SellFailedText = new("The sale was not confirmed. Please look again in a moment.");

    private const int MAIN_CONTAINER = 1;

    /// <summary>In the order in which they were chosen.</summary>
    private readonly List<UserItemData> mSellItems = [];

    /// <summary>Cards are being chosen for sale.</summary>
    public bool pSelling { get; private set; }

    /// <summary>Sells what was chosen; without a choice it begins or ends the choosing.</summary>
    public void HandleOnSellClicked()
    {
        if (pSelling && mSellItems.Count > 0)
        {
            SetScreenInteractive(isInteractive: false);
            UserItemData[] sold = [.. mSellItems];
            CommonInventoryService.SellItemsV2(Array.ConvertAll(sold, static item => item.UserInventoryID), MAIN_CONTAINER, DataManager.LEVEL, OnHandleSellEvent, sold);
            return;
        }
        SetSelling(!pSelling);
    }

    public void HandleOnSellCanceledClicked() => SetSelling(selling: false);

    /// <summary>Chooses a card for sale, or takes it back; false for one that can't be sold.</summary>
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

    /// <summary>The answer to a sale, also to a player who has gone elsewhere. A failed one leaves everything as it was.</summary>
    /// <param name="inUserData">The entries that are sold.</param>
    public void OnHandleSellEvent(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        var sold = (UserItemData[])inUserData!;
        bool isSold = CommonInventoryData.TakeSold(sold, inObject as CommonInventoryResponse);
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

    /// <summary>What the chosen cards bring.</summary>
    public int GetSellCost() => mSellItems.Sum(GetSellValue);

    /// <summary>What an entry brings. The services reckon in the same order, so the sums agree.</summary>
    public static int GetSellValue(UserItemData item) =>
        (int)MathF.Round(item.Item.SaleFactor * 0.01f * item.Item.Cost * DataManager.GetLevel(item), MidpointRounding.AwayFromZero);

    private void SetSelling(bool selling)
    {
        pSelling = selling;
        mSellItems.Clear();
        UpdateSellInfo();
        ShowSellMarks(selling);
    }

    // What the open screen shows of it.
    partial void SetScreenInteractive(bool isInteractive);

    partial void ShowSellInfo(bool isSelling, int count, int value);

    /// <summary>Clears the marks of chosen cards, and shows or hides the places for them.</summary>
    partial void ShowSellMarks(bool isSelling);

    /// <summary>Lists the cards anew, as they are sorted.</summary>
    partial void RefillCards();
}
