using Backend.State;

namespace Backend.Accounts;

/// <summary>Players that come with the game, so that there are others to meet. Nobody can sign in as one of them.</summary>
public static class SamplePlayers
{
    private const string Family = "00000000-0000-0000-0000-000000000000";

    /// <summary>Makes the account of a sample player, or gives it its present name and friend code.</summary>
    public static void Add(StateStore state, Guid user, string name, string friendCode)
    {
        state.Execute($"INSERT INTO parent (id, hasAgreed, locale, made) VALUES ({Family}, 1, '', 0) ON CONFLICT DO NOTHING");
        // One whose id was damaged still holds the code.
        state.Execute($"DELETE FROM child WHERE friendCode = {friendCode} AND id != {user.ToString()} AND parent = {Family}");
        state.Execute(
            $"""
            INSERT INTO child (id, parent, name, friendCode, gender, made) VALUES ({user.ToString()}, {Family}, {name}, {friendCode}, 0, 0)
            ON CONFLICT (id) DO UPDATE SET name = excluded.name, friendCode = excluded.friendCode
            WHERE name IS NOT excluded.name OR friendCode != excluded.friendCode
            """);
    }
}
