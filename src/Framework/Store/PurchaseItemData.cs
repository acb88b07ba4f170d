namespace Veltrix.Store;

/// <summary>An item that the player is about to buy, with its store and quantity.</summary>
public class PurchaseItemData(ItemData itemData, int storeID, int quantity)
{
    public ItemData _ItemData { get; } = itemData;

    public int _StoreID { get; } = storeID;

    public int _Quantity { get; } = quantity;

    /// <summary>Identifies an offer that can be bought only once; empty for regular items.</summary>
    public string pOccasion { get; init; } = "";

    /// <summary>Total price, in the currency of the item.</summary>
    public int pTotalCost => _ItemData.GetFinalCost() * _Quantity;

    /// <summary>Total price when this purchase was created, which the player has accepted.</summary>
    public int pInitialCost { get; } = itemData.GetFinalCost() * quantity;

    /// <summary>Whether the price has risen since, because a sale has ended.</summary>
    public bool pHasPriceRisen => pTotalCost > pInitialCost;

    /// <summary>Whether this purchase was sent before without a response. It may be paid already; buying it again is charged only once.</summary>
    public bool pIsUnanswered => pOccasion.Length > 0
        ? CommonInventoryData.HasBegunPurchase(_ItemData.ItemID, pOccasion)
        : CommonInventoryData.pInstance.IsPurchaseUnanswered(_ItemData.ItemID, _Quantity, _StoreID);

    /// <summary>Returns whether the player has enough money. If not, the message names the missing currency.</summary>
    public bool HasEnoughCurrency(out string? message)
    {
        bool isGems = _ItemData.GetPurchaseType() == ItemPurchaseType.CashCurrency;
        bool hasEnough = (isGems ? Money.pCashCurrency : Money.pGameCurrency) >= pTotalCost;
        message = hasEnough ? null : StoreText.GetTextByID(isGems ? "Insufficient Cash Currency" : "Insufficient Game Currency");
        return hasEnough;
    }
}
