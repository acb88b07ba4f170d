using Backend.Services;
using Backend.State;
using Veltrix.Items;

namespace Backend.Items;

/// <summary>
/// Everything that a user gets through one request. It is collected first, then stored, and reported with one line for each unit,
/// because the game counts the lines.
/// </summary>
internal sealed class Delivery(Catalogue catalogue, Random random)
{
    /// <summary>Box is the ID of the box from which the unit was drawn, or 0.</summary>
    private readonly List<(int ItemId, bool IsMoney, int Box)> units = [];
    private readonly List<PrizeItemResponse> prizes = [];
    private long coins;
    private long gems;

    /// <summary>Adds bought units. Packs are unpacked, seals are opened at once, and money goes into the wallet without a line in the response.</summary>
    public void AddBought(ItemData item, int quantity)
    {
        if (item.IsPrizeItem())
        {
            Open(item, quantity);
        }
        else
        {
            Unpack(item, quantity);
        }
    }

    /// <summary>Draws the prizes from boxes.</summary>
    public void Open(ItemData box, int quantity)
    {
        for (int i = catalogue.GetRule(box.ItemID).Draws * quantity; i > 0; i--)
        {
            Draw(box);
        }
    }

    /// <summary>Stores everything and returns the response, with the new balance of the wallet.</summary>
    public CommonInventoryResponse Deliver(WebCall call, Inventory inventory)
    {
        Ledger.Grant(call.State, call.User!.Value, (int)Math.Min(coins, Ledger.MaxAmount), (int)Math.Min(gems, Ledger.MaxAmount), []);
        return new CommonInventoryResponse
        {
            Success = true,
            CommonInventoryIDs = [.. units.Select(unit => new CommonInventoryResponseItem
            {
                ItemID = unit.ItemId,
                CommonInventoryID = unit.IsMoney ? Ledger.ReserveEntryId(call.State) : AddToInventory(inventory, unit.ItemId, unit.Box),
            })],
            UserGameCurrency = call.GetWallet(),
            PrizeItems = prizes,
        };
    }

    /// <summary>
    /// Adds a unit to the inventory. For a unit with its own entry, the box is stored too, so that the game can still choose the
    /// stats if it was closed before doing so.
    /// </summary>
    private int AddToInventory(Inventory inventory, int itemId, int box)
    {
        int entry = inventory.Add(itemId, 1)[0].EntryId;
        if (box != 0 && Get(itemId).Uses > 0)
        {
            inventory.SetOrigin(entry, box);
        }
        return entry;
    }

    /// <summary>Adds an item or the contents of a pack. Boxes in packs stay closed: the player opens them.</summary>
    private void Unpack(ItemData item, int quantity)
    {
        if (AddMoney(item, quantity))
        {
            return;
        }
        if (!item.IsBundleItem())
        {
            units.AddRange(Enumerable.Repeat((item.ItemID, false, 0), quantity));
            return;
        }
        foreach (ItemDataRelationship content in item.Relationship!.Where(static content => content.Type == ItemRelationshipType.BUNDLE))
        {
            Unpack(Get(content.ItemId), quantity * content.Quantity);
        }
    }

    /// <summary>Draws one prize. Drawn money gets lines in the response, too, because the game shows a card for it.</summary>
    private void Draw(ItemData box)
    {
        ItemDataRelationship drawn = PickPrize(box);
        int quantity = drawn.Quantity;
        while (catalogue.GetRule(drawn.ItemId).DrawThrough)
        {
            drawn = PickPrize(Get(drawn.ItemId));
        }
        ItemData prize = Get(drawn.ItemId);
        bool isMoney = AddMoney(prize, quantity);
        for (int i = 0; i < quantity; i++)
        {
            units.Add((prize.ItemID, isMoney, box.ItemID));
            prizes.Add(new PrizeItemResponse { ItemID = box.ItemID, PrizeItemID = prize.ItemID, MysteryPrizeItems = [prize] });
        }
    }

    private ItemDataRelationship PickPrize(ItemData box)
    {
        ItemDataRelationship[] choice = [.. box.Relationship!.Where(static prize => prize.Type == ItemRelationshipType.PRIZE)];
        int roll = random.Next(choice.Sum(static prize => prize.Weight));
        return choice.First(prize => (roll -= prize.Weight) < 0);
    }

    private bool AddMoney(ItemData item, int quantity)
    {
        long coinsEach = item.GetAttribute("CoinRedemptionValue", 0);
        long gemsEach = item.GetAttribute("VCashRedemptionValue", 0);
        coins += coinsEach * quantity;
        gems += gemsEach * quantity;
        return coinsEach > 0 || gemsEach > 0;
    }

    private ItemData Get(int itemId) => catalogue.Find(itemId) ?? throw new InvalidDataException($"Item {itemId} is not in the catalogue.");
}
