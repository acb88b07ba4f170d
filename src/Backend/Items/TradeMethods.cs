using System.Globalization;
using Backend.Services;
using Backend.State;
using Veltrix.Items;

namespace Backend.Items;

/// <summary>Buys, opens and sells items. The backend determines prices and prizes; the game only names the items.</summary>
internal sealed class TradeMethods(Catalogue catalogue, Random random)
{
    /// <summary>The maximum number of units in one purchase.</summary>
    private const int MaxUnits = 1000;

    public void AddTo(ServiceRoutes routes)
    {
        routes.Add(new WebMethod(ServiceFamily.Content, "PurchaseItems", call => call.ExecuteInTransaction(() => Buy(call)))
        {
            SignedFields = ["storeId", "itemIDArrayXml", "ContainerId", "currencyType"],
        });
        routes.Add(new WebMethod(ServiceFamily.ContentV2, "RedeemItems", call => call.ExecuteInTransaction(() => Open(call))));
        routes.Add(new WebMethod(ServiceFamily.ContentV2, "SellItems", call => call.ExecuteInTransaction(() => SellEntries(call))));
        routes.Add(new WebMethod(ServiceFamily.Content, "SellItems", call => ServiceResponse.Xml(call.State.InTransaction(() => SellUnits(call))))
        {
            SignedFields = ["ContainerId", "userInventoryCommonIDs"],
        });
    }

    /// <summary>Carries out a purchase. Repeated calls don't get here: they receive the stored response.</summary>
    private CommonInventoryResponse? Buy(WebCall call)
    {
        int[] itemIds = call.GetRecord<int[]>("itemIDArrayXml");
        int store = call.GetNumber("storeId");
        int currency = call.GetNumber("currencyType");
        Inventory inventory = call.GetInventory(call.GetNumber("ContainerId"));
        if (itemIds.Length is 0 or > MaxUnits)
        {
            return null;
        }
        var delivery = new Delivery(catalogue, random);
        long total = 0;
        foreach (IGrouping<int, int> units in itemIds.GroupBy(static id => id))
        {
            int count = units.Count();
            if (catalogue.Find(units.Key) is not { } item
                || item.GetPurchaseType() != currency
                || catalogue.FindPrice(item, store, call.Clock.GetUtcNow().UtcDateTime) is not { } price
                || (item.InventoryMax > 0 && inventory.GetQuantity(item.ItemID) + count > item.InventoryMax))
            {
                return null;
            }
            total += (long)price * count;
            delivery.AddBought(item, count);
        }
        // A purchase that arrives after the end of a sale may cost more than the player has accepted.
        int maxCost = call.Find("maxCost") is null ? Ledger.MaxAmount : call.GetNumber("maxCost");
        return total <= Math.Min(maxCost, Ledger.MaxAmount) && Pay((int)total) ? delivery.Deliver(call, inventory) : null;

        bool Pay(int price) => currency == ItemPurchaseType.CashCurrency
            ? Ledger.TryCharge(call.State, call.User!.Value, 0, price)
            : Ledger.TryCharge(call.State, call.User!.Value, price, 0);
    }

    /// <summary>Opens boxes. Each costs one unit and gives the number of prizes in its rules; the number in the request is ignored.</summary>
    private CommonInventoryResponse? Open(WebCall call)
    {
        int[] boxes = call.GetRecord<RedeemRequest>("request").ItemID ?? [];
        Inventory inventory = call.GetInventory();
        var delivery = new Delivery(catalogue, random);
        foreach (int id in boxes)
        {
            if (catalogue.GetRule(id).Draws == 0 || !inventory.RemoveItem(id, 1))
            {
                return null;
            }
            delivery.Open(catalogue.Find(id)!, 1);
        }
        return boxes.Length > 0 ? delivery.Deliver(call, inventory) : null;
    }

    /// <summary>Sells whole entries; a character is worth more with each level.</summary>
    private CommonInventoryResponse? SellEntries(WebCall call)
    {
        SellItemsRequest request = call.GetRecord<SellItemsRequest>("sellItemsRequest");
        Inventory inventory = call.GetInventory();
        int coins = 0;
        foreach (int id in request.UserInventoryCommonIDs ?? [])
        {
            if (inventory.Find(id) is not { } entry)
            {
                return null;
            }
            string? level = inventory.GetAttribute(entry, request.UserItemAttributeName ?? "");
            coins += GetSellingPrice(entry, int.TryParse(level, CultureInfo.InvariantCulture, out int number) ? Math.Clamp(number, 1, catalogue.MaxLevel) : 1);
            inventory.TryRemove(entry, entry.Quantity);
        }
        Ledger.Grant(call.State, call.User!.Value, coins, 0, []);
        return new CommonInventoryResponse { Success = true, UserGameCurrency = call.GetWallet() };
    }

    /// <summary>Sells one unit for each time that an entry is listed.</summary>
    private bool SellUnits(WebCall call)
    {
        Inventory inventory = call.GetInventory();
        int coins = 0;
        foreach (int id in call.GetRecord<int[]>("userInventoryCommonIDs"))
        {
            if (inventory.Find(id) is not { } entry)
            {
                return false;
            }
            coins += GetSellingPrice(entry, level: 1);
            inventory.TryRemove(entry, 1);
        }
        Ledger.Grant(call.State, call.User!.Value, coins, 0, []);
        return true;
    }

    /// <summary>Returns an entry's price, calculated in the same order as in the game, so that rounding gives the same sum.</summary>
    private int GetSellingPrice(InventoryEntry entry, int level) =>
        catalogue.Find(entry.ItemId) is { } item ? (int)MathF.Round(item.SaleFactor * 0.01f * item.Cost * level, MidpointRounding.AwayFromZero) : 0;
}
