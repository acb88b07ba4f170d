using Backend.Services;
using Backend.State;
using Veltrix.Items;

namespace Backend.Items;

/// <summary>
/// What one call brings a user. It is gathered first, then entered, and told in the form from which the game counts: a line
/// for each unit.
/// </summary>
internal sealed class Delivery(Catalogue catalogue, Random random)
{
    /// <summary>Drawn units come out of a box; others have 0 there.</summary>
    private readonly List<(int ItemId, bool IsMoney, int Box)> units = [];
    private readonly List<PrizeItemResponse> prizes = [];
    private long coins;
    private long gems;

    /// <summary>Adds what was bought: packs are unpacked, seals are broken at once, money goes into the wallet without a line.</summary>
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

    /// <summary>Draws what comes out of boxes.</summary>
    public void Open(ItemData box, int quantity)
    {
        for (int i = catalogue.RuleOf(box.ItemID).Draws * quantity; i > 0; i--)
        {
            Draw(box);
        }
    }

    /// <summary>Enters everything and tells it, with the wallet as it is then.</summary>
    public CommonInventoryResponse GiveTo(WebCall call, Inventory inventory)
    {
        Ledger.Grant(call.State, call.User!.Value, (int)Math.Min(coins, Ledger.Most), (int)Math.Min(gems, Ledger.Most), []);
        return new CommonInventoryResponse
        {
            Success = true,
            CommonInventoryIDs = [.. units.Select(unit => new CommonInventoryResponseItem
            {
                ItemID = unit.ItemId,
                CommonInventoryID = unit.IsMoney ? Ledger.ReserveEntry(call.State) : Enter(inventory, unit.ItemId, unit.Box),
            })],
            UserGameCurrency = call.GetWallet(),
            PrizeItems = prizes,
        };
    }

    /// <summary>Notes with an entry of its own from which box it came, in case the game ends before it has given it stats.</summary>
    private int Enter(Inventory inventory, int itemId, int box)
    {
        int entry = inventory.Add(itemId, 1)[0].EntryId;
        if (box != 0 && Get(itemId).Uses > 0)
        {
            inventory.NoteOrigin(entry, box);
        }
        return entry;
    }

    /// <summary>Boxes in packs stay closed: the player opens them.</summary>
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

    /// <summary>Money that was drawn has a line, too: the game shows a card for it.</summary>
    private void Draw(ItemData box)
    {
        ItemDataRelationship drawn = PickPrize(box);
        int quantity = drawn.Quantity;
        while (catalogue.RuleOf(drawn.ItemId).DrawThrough)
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
        int place = random.Next(choice.Sum(static prize => prize.Weight));
        return choice.First(prize => (place -= prize.Weight) < 0);
    }

    private bool AddMoney(ItemData item, int quantity)
    {
        long coinsEach = item.GetAttribute("CoinRedemptionValue", 0);
        long gemsEach = item.GetAttribute("VCashRedemptionValue", 0);
        coins += coinsEach * quantity;
        gems += gemsEach * quantity;
        return coinsEach > 0 || gemsEach > 0;
    }

    private ItemData Get(int itemId) => catalogue.Find(itemId) ?? throw new InvalidDataException($"Item {itemId} is named, but isn't in the catalogue.");
}
