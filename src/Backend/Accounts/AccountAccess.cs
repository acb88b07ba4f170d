using Backend.Services;
using Backend.State;

namespace Backend.Accounts;

/// <summary>Who belongs to whom, and for whom a caller may act. A user without an account stands alone.</summary>
public static class AccountAccess
{
    private const string GuestName = "Guest";

    /// <summary>Makes the tables of parents and children.</summary>
    public static void Prepare(StateStore state) => state.Upgrade(
        "accounts",
        // A parent has either a device, as a guest, or an e-mail address. Of passwords and devices only digests are kept.
        $"""
        CREATE TABLE parent (
            id TEXT PRIMARY KEY, device TEXT UNIQUE, email TEXT UNIQUE, password TEXT, spareWord TEXT, hasAgreed INTEGER NOT NULL,
            failures INTEGER NOT NULL DEFAULT 0, lastFailure INTEGER NOT NULL DEFAULT 0, link TEXT UNIQUE REFERENCES parent ON DELETE SET NULL,
            locale TEXT NOT NULL, made INTEGER NOT NULL)
        """,
        // Two names are the same when their keys are; a guest has none, and a deleted child neither.
        $"""
        CREATE TABLE child (
            number INTEGER PRIMARY KEY, id TEXT NOT NULL UNIQUE, parent TEXT NOT NULL REFERENCES parent, name TEXT, nameKey TEXT UNIQUE,
            friendCode TEXT NOT NULL UNIQUE, birthDate TEXT, age INTEGER, gender INTEGER NOT NULL, isDeleted INTEGER NOT NULL DEFAULT 0,
            made INTEGER NOT NULL)
        """,
        $"CREATE INDEX childOfParent ON child (parent)",
        // Nobody searches by these: what a player needs to sign in lies in the file twice, so that SQLite's check finds damage in it.
        $"CREATE INDEX parentAgain ON parent (password)",
        $"CREATE INDEX childAgain ON child (isDeleted)");

    /// <summary>The user that a field names, when the caller may write for it: itself, its parent, or one of its parent's children.</summary>
    public static Guid GetOwnUser(this WebCall call, string field)
    {
        Guid user = call.GetUser(field);
        return call.User is { } caller && AreOneFamily(call.State, caller, user)
            ? user
            : throw new BadCallException($"the field \"{field}\" names a user that is not the caller's");
    }

    /// <summary>The user that a field names, whoever it is.</summary>
    public static Guid GetUser(this WebCall call, string field) =>
        Guid.TryParse(call.Get(field), out Guid user) ? user : throw new BadCallException($"the field \"{field}\" names no user");

    /// <summary>Whether there is an account, a parent's or a child's.</summary>
    public static bool IsKnown(StateStore state, Guid user) => state.Value<long>(
        $"SELECT EXISTS (SELECT 1 FROM child WHERE id = {user.ToString()} AND NOT isDeleted) OR EXISTS (SELECT 1 FROM parent WHERE id = {user.ToString()})") != 0;

    /// <summary>The name under which others see a player; empty when the user is unknown, or a parent: those don't play.</summary>
    public static string NameOf(StateStore state, Guid user) =>
        state.Value<string>($"SELECT coalesce(name, {GuestName}) FROM child WHERE id = {user.ToString()} AND NOT isDeleted") ?? "";

    internal static bool AreOneFamily(StateStore state, Guid one, Guid other) => FamilyOf(state, one) == FamilyOf(state, other);

    /// <summary>The parent to whom a user belongs; a parent, and a user without an account, belongs to itself.</summary>
    internal static Guid FamilyOf(StateStore state, Guid user) =>
        state.Value<string>($"SELECT parent FROM child WHERE id = {user.ToString()} AND NOT isDeleted") is { } parent ? Guid.Parse(parent) : user;
}
