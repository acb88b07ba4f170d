namespace Veltrix.Store;

/// <summary>What the player is about to buy.</summary>
public class PurchaseItemData(ItemData itemData, int storeID, int quantity)
{
    public ItemData _ItemData { get; } = itemData;

    public int _StoreID { get; } = storeID;

    public int _Quantity { get; } = quantity;

    /// <summary>Names an offer that can be had only once; empty for what is always sold.</summary>
    public string pOccasion { get; init; } = "";

    /// <summary>In the currency in which the item is sold.</summary>
    public int pTotalCost => _ItemData.GetFinalCost() * _Quantity;

    /// <summary>It was sent before and may be paid already. Who buys it again pays once.</summary>
    public bool pIsUnanswered => pOccasion.Length > 0
        ? CommonInventoryData.HasBegunPurchase(_ItemData.ItemID, pOccasion)
        : CommonInventoryData.pInstance.IsUnanswered(_ItemData.ItemID, _Quantity, _StoreID);

    /// <summary>Whether the wallet holds enough; otherwise the message says what is missing.</summary>
    public bool HasEnoughCurrency(out string? message)
    {
        bool isGems = _ItemData.GetPurchaseType() == ItemPurchaseType.CashCurrency;
        bool hasEnough = (isGems ? Money.pCashCurrency : Money.pGameCurrency) >= pTotalCost;
        message = hasEnough ? null : StoreText.GetTextByID(isGems ? "Insufficient Cash Currency" : "Insufficient Game Currency");
        return hasEnough;
    }
}
