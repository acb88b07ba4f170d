namespace Backend.State;

/// <summary>A number of units of an item.</summary>
public readonly record struct ItemAmount(int ItemId, int Quantity);

/// <summary>Units that a user got, and the inventory entry that contains them.</summary>
public readonly record struct GivenItem(int ItemId, int EntryId, int Quantity);

/// <summary>
/// The wallets and inventories of all users. Callers must check their rights themselves. Items with limited uses, including
/// characters, get an entry for each unit; of every other item a user has one entry. Which items have limited uses is <see
/// cref="SetItemUses">read</see> from the catalogue at every start.
/// </summary>
public static class Ledger
{
    /// <summary>The largest amount of coins, gems or one item that a user can have. The game adds amounts as 32-bit numbers.</summary>
    public const int MaxAmount = 1_000_000_000;

    /// <summary>The container for everything that the game gives and sells.</summary>
    public const int MainContainer = 1;

    /// <summary>Creates the tables; may be called repeatedly.</summary>
    public static void CreateTables(StateStore state)
    {
        state.Upgrade(
            "ledger",
            $"CREATE TABLE wallet (user TEXT PRIMARY KEY, coins INTEGER NOT NULL CHECK (coins >= 0), gems INTEGER NOT NULL CHECK (gems >= 0)) WITHOUT ROWID",
            $"""
            CREATE TABLE inventory (
                id INTEGER PRIMARY KEY AUTOINCREMENT, user TEXT NOT NULL, container INTEGER NOT NULL, item INTEGER NOT NULL,
                quantity INTEGER NOT NULL CHECK (quantity > 0), uses INTEGER NOT NULL)
            """,
            $"CREATE INDEX inventoryOfUser ON inventory (user, container, item)",
            $"""
            CREATE TABLE inventoryAttribute (
                entry INTEGER NOT NULL REFERENCES inventory ON DELETE CASCADE, key TEXT NOT NULL, value TEXT NOT NULL, stamp INTEGER NOT NULL,
                PRIMARY KEY (entry, key)) WITHOUT ROWID
            """);
        state.Execute($"CREATE TEMP TABLE IF NOT EXISTS itemUses (item INTEGER PRIMARY KEY, uses INTEGER NOT NULL)");
    }

    /// <summary>Sets the number of uses of one unit, for all items with limited uses.</summary>
    public static void SetItemUses(StateStore state, IEnumerable<(int ItemId, int Uses)> items) => state.InTransaction(() =>
    {
        state.Execute($"DELETE FROM itemUses");
        foreach ((int item, int uses) in items)
        {
            state.Execute($"INSERT INTO itemUses VALUES ({item}, {uses})");
        }
    });

    /// <summary>Gives coins, gems and items: all or nothing. Returns the items with their entries, one line for each entry.</summary>
    public static IReadOnlyList<GivenItem> Grant(StateStore state, Guid user, int coins, int gems, IReadOnlyList<ItemAmount> items)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(coins);
        ArgumentOutOfRangeException.ThrowIfNegative(gems);
        var givenItems = new List<GivenItem>(items.Count);
        state.InTransaction(() =>
        {
            if (coins > 0 || gems > 0)
            {
                state.Execute(
                    $"""
                    INSERT INTO wallet VALUES ({user.ToString()}, {Math.Min(coins, MaxAmount)}, {Math.Min(gems, MaxAmount)})
                    ON CONFLICT DO UPDATE SET coins = min(coins + excluded.coins, {MaxAmount}), gems = min(gems + excluded.gems, {MaxAmount})
                    """);
            }
            foreach (ItemAmount amount in items)
            {
                givenItems.AddRange(AddUnits(state, user, MainContainer, amount));
            }
        });
        return givenItems;
    }

    /// <summary>Removes coins and gems. Returns false, and removes nothing, if the user has too few of either.</summary>
    public static bool TryCharge(StateStore state, Guid user, int coins, int gems)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(coins);
        ArgumentOutOfRangeException.ThrowIfNegative(gems);
        return (coins == 0 && gems == 0) || state.Execute(
            $"UPDATE wallet SET coins = coins - {coins}, gems = gems - {gems} WHERE user = {user.ToString()} AND coins >= {coins} AND gems >= {gems}") == 1;
    }

    public static (int Coins, int Gems) GetBalance(StateStore state, Guid user) =>
        state.Query($"SELECT coins, gems FROM wallet WHERE user = {user.ToString()}", static row => (row.GetInt32(0), row.GetInt32(1))).FirstOrDefault();

    /// <summary>Adds units of an item to one of the user's containers.</summary>
    internal static IReadOnlyList<GivenItem> AddUnits(StateStore state, Guid user, int container, ItemAmount amount)
    {
        (int item, int quantity) = amount;
        ArgumentOutOfRangeException.ThrowIfLessThan(quantity, 1);
        int uses = state.QueryValue<int>($"SELECT uses FROM itemUses WHERE item = {item}");
        if (uses > 0)
        {
            return [.. Enumerable.Range(0, quantity).Select(_ => new GivenItem(item, Insert(units: 1), 1))];
        }
        int? existingEntry = state.QueryValue<int?>(
            $"""
            UPDATE inventory SET quantity = min(quantity + {quantity}, {MaxAmount})
            WHERE id = (SELECT min(id) FROM inventory WHERE user = {user.ToString()} AND container = {container} AND item = {item})
            RETURNING id
            """);
        return [new GivenItem(item, existingEntry ?? Insert(Math.Min(quantity, MaxAmount)), quantity)];

        int Insert(int units) =>
            state.QueryValue<int>(
                $"INSERT INTO inventory (user, container, item, quantity, uses) VALUES ({user.ToString()}, {container}, {item}, {units}, {uses}) RETURNING id");
    }

    /// <summary>Returns an ID that no inventory entry has or will have, for things that the game treats as entries but that are not stored.</summary>
    internal static int ReserveEntryId(StateStore state)
    {
        int id = state.QueryValue<int>($"INSERT INTO inventory (user, container, item, quantity, uses) VALUES ('', 0, 0, 1, 0) RETURNING id");
        state.Execute($"DELETE FROM inventory WHERE id = {id}");
        return id;
    }
}
