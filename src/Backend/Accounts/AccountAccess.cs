using Backend.Services;
using Backend.State;

namespace Backend.Accounts;

/// <summary>
/// Determines which users belong to one family: a parent and the parent's children. A caller may act only for users of the same
/// family. A user without an account forms a family of one.
/// </summary>
public static class AccountAccess
{
    private const string GuestName = "Guest";

    /// <summary>Creates the tables of parents and children.</summary>
    public static void CreateTables(StateStore state) => state.Upgrade(
        "accounts",
        // A parent is identified by a device (as a guest) or by an e-mail address. Only hashes of passwords and devices are stored.
        // spareWord is the hash of the new password in a recovery letter, which is valid beside the old one.
        $"""
        CREATE TABLE parent (
            id TEXT PRIMARY KEY, device TEXT UNIQUE, email TEXT UNIQUE, password TEXT, spareWord TEXT, hasAgreed INTEGER NOT NULL,
            failures INTEGER NOT NULL DEFAULT 0, lastFailure INTEGER NOT NULL DEFAULT 0, link TEXT UNIQUE REFERENCES parent ON DELETE SET NULL,
            locale TEXT NOT NULL, made INTEGER NOT NULL)
        """,
        // nameKey is the normalised name, which must be unique. It is null for guests and deleted children.
        $"""
        CREATE TABLE child (
            number INTEGER PRIMARY KEY, id TEXT NOT NULL UNIQUE, parent TEXT NOT NULL REFERENCES parent, name TEXT, nameKey TEXT UNIQUE,
            friendCode TEXT NOT NULL UNIQUE, birthDate TEXT, age INTEGER, gender INTEGER NOT NULL, isDeleted INTEGER NOT NULL DEFAULT 0,
            made INTEGER NOT NULL)
        """,
        $"CREATE INDEX childOfParent ON child (parent)",
        // No query uses these indexes. They store the data needed for logging in a second time, so that SQLite's integrity check
        // detects damage in it.
        $"CREATE INDEX parentAgain ON parent (password)",
        $"CREATE INDEX childAgain ON child (isDeleted)");

    /// <summary>Returns the user whose ID is in a request field. Throws unless the user belongs to the caller's family.</summary>
    public static Guid GetOwnUser(this WebCall call, string field)
    {
        Guid user = call.GetUser(field);
        return call.User is { } caller && AreOneFamily(call.State, caller, user)
            ? user
            : throw new BadRequestException($"the field \"{field}\" names a user outside the caller's family");
    }

    /// <summary>Returns the user whose ID is in a request field, without checking the family.</summary>
    public static Guid GetUser(this WebCall call, string field) =>
        Guid.TryParse(call.Get(field), out Guid user) ? user : throw new BadRequestException($"the field \"{field}\" is not a user ID");

    /// <summary>Whether there is a parent or a child with this ID; deleted children don't count.</summary>
    public static bool IsKnown(StateStore state, Guid user)
    {
        string id = user.ToString();
        return state.QueryValue<bool>(
            $"SELECT EXISTS (SELECT 1 FROM child WHERE id = {id} AND NOT isDeleted) OR EXISTS (SELECT 1 FROM parent WHERE id = {id})");
    }

    /// <summary>Returns the name that other players see; empty for unknown users and for parents, who don't play.</summary>
    public static string GetDisplayName(StateStore state, Guid user) =>
        state.QueryValue<string>($"SELECT coalesce(name, {GuestName}) FROM child WHERE id = {user.ToString()} AND NOT isDeleted") ?? "";

    internal static bool AreOneFamily(StateStore state, Guid user, Guid otherUser) => GetParentId(state, user) == GetParentId(state, otherUser);

    /// <summary>Returns the ID of the user's parent, or the user's own ID for a parent or a user without an account.</summary>
    internal static Guid GetParentId(StateStore state, Guid user) =>
        state.QueryValue<string>($"SELECT parent FROM child WHERE id = {user.ToString()} AND NOT isDeleted") is { } parent ? Guid.Parse(parent) : user;
}
