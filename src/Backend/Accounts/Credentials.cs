using Backend.Services;
using Backend.State;
using Microsoft.Data.Sqlite;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Checks the names and passwords of parents. After five wrong passwords an account is locked for five minutes.</summary>
internal static class Credentials
{
    private const int MaxFailures = 5;
    private const long LockoutSeconds = 5 * 60;

    /// <summary>Returns the normalised form of a name. Names with the same form count as equal.</summary>
    public static string NormalizeName(string name) => name.Trim().Normalize().ToLowerInvariant();

    /// <summary>Finds the parent by its e-mail address or by the name of one of its children.</summary>
    public static Guid? FindParent(StateStore state, string name)
    {
        string key = NormalizeName(name);
        string? parent = state.QueryValue<string>($"SELECT id FROM parent WHERE email = {key}")
            ?? state.QueryValue<string>($"SELECT parent FROM child WHERE nameKey = {key}");
        return parent is null ? null : Guid.Parse(parent);
    }

    /// <summary>Whether this is the parent's password. Wrong passwords are not counted here, so the caller must have called Check before.</summary>
    public static bool IsCorrectPassword(StateStore state, Guid parent, string password) =>
        Passwords.Verify(password, state.QueryValue<string>($"SELECT password FROM parent WHERE id = {parent.ToString()}"));

    /// <summary>Checks a name and password, and returns the parent to whom they belong.</summary>
    public static MembershipUserStatus Check(WebCall call, string? name, string? password, out Guid parent)
    {
        Guid? owner = FindParent(call.State, name ?? "");
        parent = owner ?? Guid.Empty;
        return owner is null ? MembershipUserStatus.InvalidUserName : Check(call, parent, password);
    }

    public static MembershipUserStatus Check(WebCall call, Guid parent, string? password)
    {
        string id = parent.ToString();
        long now = call.Clock.GetUtcNow().ToUnixTimeSeconds();
        (string? passwordHash, string? recoveryHash, long failures, long lastFailure) = call.State.Query(
            $"SELECT password, spareWord, failures, lastFailure FROM parent WHERE id = {id}",
            static row => (ReadText(row, 0), ReadText(row, 1), row.GetInt64(2), row.GetInt64(3))).FirstOrDefault();
        bool isLockoutOver = Math.Abs(now - lastFailure) >= LockoutSeconds;
        if (failures >= MaxFailures && !isLockoutOver)
        {
            return MembershipUserStatus.LoginAttemptsTooMany;
        }
        if (Passwords.Verify(password ?? "", passwordHash))
        {
            call.State.Execute($"UPDATE parent SET failures = 0 WHERE id = {id}");
            return MembershipUserStatus.Success;
        }
        if (Passwords.Verify(password ?? "", recoveryHash))
        {
            // The password from the recovery letter replaces the forgotten one.
            call.State.Execute($"UPDATE parent SET password = spareWord, spareWord = NULL, failures = 0 WHERE id = {id}");
            call.Letter.Remove(password!);
            return MembershipUserStatus.Success;
        }
        call.State.Execute($"UPDATE parent SET failures = {(isLockoutOver ? 1 : failures + 1)}, lastFailure = {now} WHERE id = {id}");
        return MembershipUserStatus.InvalidPassword;

        static string? ReadText(SqliteDataReader row, int column) => row.IsDBNull(column) ? null : row.GetString(column);
    }
}
