namespace Backend.State;

/// <summary>Units of an item.</summary>
public readonly record struct ItemAmount(int ItemId, int Quantity);

/// <summary>Units that a user got, and the entry of the inventory that took them.</summary>
public readonly record struct GivenItem(int ItemId, int EntryId, int Quantity);

/// <summary>
/// The wallets and inventories of all users. Who calls has checked the right to. What can be used up, characters among it,
/// gets an entry of its own for each unit; of everything else a user has one entry. Which items are which is
/// <see cref="Learn">learnt</see> from the catalogue at every start.
/// </summary>
public static class Ledger
{
    /// <summary>More than this of one thing nobody can hold: the game adds amounts as 32-bit numbers.</summary>
    public const int Most = 1_000_000_000;

    /// <summary>The container that holds what the game gives and sells.</summary>
    public const int MainContainer = 1;

    /// <summary>Makes the tables; harmless when repeated.</summary>
    public static void Prepare(StateStore state)
    {
        state.Upgrade(
            "ledger",
            $"CREATE TABLE wallet (user TEXT PRIMARY KEY, coins INTEGER NOT NULL CHECK (coins >= 0), gems INTEGER NOT NULL CHECK (gems >= 0)) WITHOUT ROWID",
            $"CREATE TABLE inventory (id INTEGER PRIMARY KEY AUTOINCREMENT, user TEXT NOT NULL, container INTEGER NOT NULL, item INTEGER NOT NULL, quantity INTEGER NOT NULL CHECK (quantity > 0), uses INTEGER NOT NULL)",
            $"CREATE INDEX inventoryOfUser ON inventory (user, container, item)",
            $"CREATE TABLE inventoryAttribute (entry INTEGER NOT NULL REFERENCES inventory ON DELETE CASCADE, key TEXT NOT NULL, value TEXT NOT NULL, stamp INTEGER NOT NULL, PRIMARY KEY (entry, key)) WITHOUT ROWID");
        state.Execute($"CREATE TEMP TABLE IF NOT EXISTS usedUp (item INTEGER PRIMARY KEY, uses INTEGER NOT NULL)");
    }

    /// <summary>Tells how often one unit of these items can be used. All others aren't used up.</summary>
    public static void Learn(StateStore state, IEnumerable<(int ItemId, int Uses)> items) => state.InTransaction(() =>
    {
        state.Execute($"DELETE FROM usedUp");
        foreach ((int item, int uses) in items)
        {
            state.Execute($"INSERT INTO usedUp VALUES ({item}, {uses})");
        }
    });

    /// <summary>Gives coins, gems and items: all or nothing. For each unit that gets an entry of its own the result has a line.</summary>
    public static IReadOnlyList<GivenItem> Grant(StateStore state, Guid user, int coins, int gems, IReadOnlyList<ItemAmount> items)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(coins);
        ArgumentOutOfRangeException.ThrowIfNegative(gems);
        var given = new List<GivenItem>(items.Count);
        state.InTransaction(() =>
        {
            if (coins > 0 || gems > 0)
            {
                state.Execute($"INSERT INTO wallet VALUES ({user.ToString()}, {Math.Min(coins, Most)}, {Math.Min(gems, Most)}) ON CONFLICT DO UPDATE SET coins = min(coins + excluded.coins, {Most}), gems = min(gems + excluded.gems, {Most})");
            }
            foreach (ItemAmount amount in items)
            {
                given.AddRange(Enter(state, user, MainContainer, amount));
            }
        });
        return given;
    }

    /// <summary>Takes coins and gems; false, and nothing is taken, when the user has too few of either.</summary>
    public static bool TryCharge(StateStore state, Guid user, int coins, int gems)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(coins);
        ArgumentOutOfRangeException.ThrowIfNegative(gems);
        return (coins == 0 && gems == 0)
            || state.Execute($"UPDATE wallet SET coins = coins - {coins}, gems = gems - {gems} WHERE user = {user.ToString()} AND coins >= {coins} AND gems >= {gems}") == 1;
    }

    public static (int Coins, int Gems) Balance(StateStore state, Guid user) =>
        state.Query($"SELECT coins, gems FROM wallet WHERE user = {user.ToString()}", static row => (row.GetInt32(0), row.GetInt32(1))).FirstOrDefault();

    /// <summary>Drops all that a user has, when the account is deleted.</summary>
    public static void Forget(StateStore state, Guid user) => state.InTransaction(() =>
    {
        state.Execute($"DELETE FROM wallet WHERE user = {user.ToString()}");
        state.Execute($"DELETE FROM inventory WHERE user = {user.ToString()}");
    });

    /// <summary>Adds units of an item to a container of the user's.</summary>
    internal static IReadOnlyList<GivenItem> Enter(StateStore state, Guid user, int container, ItemAmount amount)
    {
        (int item, int quantity) = amount;
        ArgumentOutOfRangeException.ThrowIfLessThan(quantity, 1);
        int uses = state.Value<int>($"SELECT uses FROM usedUp WHERE item = {item}");
        if (uses > 0)
        {
            return [.. Enumerable.Range(0, quantity).Select(_ => new GivenItem(item, Insert(units: 1), 1))];
        }
        int? held = state.Value<int?>($"UPDATE inventory SET quantity = min(quantity + {quantity}, {Most}) WHERE id = (SELECT min(id) FROM inventory WHERE user = {user.ToString()} AND container = {container} AND item = {item}) RETURNING id");
        return [new GivenItem(item, held ?? Insert(Math.Min(quantity, Most)), quantity)];

        int Insert(int units) =>
            state.Value<int>($"INSERT INTO inventory (user, container, item, quantity, uses) VALUES ({user.ToString()}, {container}, {item}, {units}, {uses}) RETURNING id");
    }

    /// <summary>An id that no entry has or will have, for what the game treats as an entry and nobody keeps.</summary>
    internal static int ReserveEntry(StateStore state)
    {
        int id = state.Value<int>($"INSERT INTO inventory (user, container, item, quantity, uses) VALUES ('', 0, 0, 1, 0) RETURNING id");
        state.Execute($"DELETE FROM inventory WHERE id = {id}");
        return id;
    }
}
