using Backend.State;

namespace Backend.Accounts;

/// <summary>Creates the accounts of the invented players, whom users meet as friends and rivals. Nobody can log in as one of them.</summary>
public static class InventedPlayerAccounts
{
    private const string ParentId = "00000000-0000-0000-0000-000000000000";

    /// <summary>Creates the account of an invented player, or updates its name and friend code.</summary>
    public static void Add(StateStore state, Guid user, string name, string friendCode)
    {
        state.Execute($"INSERT INTO parent (id, hasAgreed, locale, made) VALUES ({ParentId}, 1, '', 0) ON CONFLICT DO NOTHING");
        // An invented player whose ID was damaged may still have this friend code.
        state.Execute($"DELETE FROM child WHERE friendCode = {friendCode} AND id != {user.ToString()} AND parent = {ParentId}");
        state.Execute(
            $"""
            INSERT INTO child (id, parent, name, friendCode, gender, made) VALUES ({user.ToString()}, {ParentId}, {name}, {friendCode}, 0, 0)
            ON CONFLICT (id) DO UPDATE SET name = excluded.name, friendCode = excluded.friendCode
            WHERE name IS NOT excluded.name OR friendCode != excluded.friendCode
            """);
    }
}
