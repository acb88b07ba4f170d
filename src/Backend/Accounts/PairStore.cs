using System.Globalization;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>The key-value pairs of users, in numbered groups. Writing to a group keeps the pairs that are not part of the new data.</summary>
public static class PairStore
{
    public static void CreateTables(StateStore state) => state.Upgrade(
        "pairs",
        $"""
        CREATE TABLE pair (
            number INTEGER PRIMARY KEY, user TEXT NOT NULL, pairGroup INTEGER NOT NULL, key TEXT NOT NULL, value TEXT NOT NULL,
            stamp TEXT NOT NULL, UNIQUE (user, pairGroup, key))
        """);

    /// <summary>Returns a group in the order in which its keys were first written. A damaged date is read as the earliest date.</summary>
    public static PairData Read(StateStore state, Guid user, int group) => new()
    {
        Pairs = [.. state.Query(
            $"SELECT key, value, stamp FROM pair WHERE user = {user.ToString()} AND pairGroup = {group} ORDER BY number",
            static row => new Pair
            {
                PairKey = row.GetString(0),
                PairValue = row.GetString(1),
                UpdateDate = DateTime.TryParse(row.GetString(2), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out DateTime date)
                    ? date
                    : default,
            })],
    };

    public static void Write(StateStore state, Guid user, int group, PairData pairs)
    {
        // If two pairs have the same key, the game uses the first.
        foreach (Pair pair in (pairs.Pairs ?? []).DistinctBy(static pair => pair.PairKey))
        {
            string stamp = pair.UpdateDate.ToString("O", CultureInfo.InvariantCulture);
            state.Execute(
                $"""
                INSERT INTO pair (user, pairGroup, key, value, stamp) VALUES ({user.ToString()}, {group}, {pair.PairKey}, {pair.PairValue}, {stamp})
                ON CONFLICT (user, pairGroup, key) DO UPDATE SET value = excluded.value, stamp = excluded.stamp
                """);
        }
    }

    /// <summary>Replaces all pairs of a group, unless they have not changed.</summary>
    public static void Replace(StateStore state, Guid user, int group, PairData pairs)
    {
        if (!GetValues(Read(state, user, group)).SequenceEqual(GetValues(pairs)))
        {
            Delete(state, user, group);
            Write(state, user, group, pairs);
        }

        static IEnumerable<(string, string, DateTime)> GetValues(PairData pairs) =>
            (pairs.Pairs ?? []).Select(static pair => (pair.PairKey, pair.PairValue, pair.UpdateDate));
    }

    public static void Delete(StateStore state, Guid user, int group) =>
        state.Execute($"DELETE FROM pair WHERE user = {user.ToString()} AND pairGroup = {group}");

    public static void Delete(StateStore state, Guid user, int group, string key) =>
        state.Execute($"DELETE FROM pair WHERE user = {user.ToString()} AND pairGroup = {group} AND key = {key}");
}
