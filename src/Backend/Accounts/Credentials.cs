using Backend.Services;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>The names and passwords of parents. After a few wrong passwords an account stays closed for a while.</summary>
internal static class Credentials
{
    private const int MostFailures = 5;
    private const long ClosedSeconds = 5 * 60;

    /// <summary>Two names with one key are the same name.</summary>
    public static string KeyOf(string name) => name.Trim().Normalize().ToLowerInvariant();

    /// <summary>The parent to whom a name belongs: by its e-mail address, or by the name of one of its children.</summary>
    public static Guid? FindOwner(StateStore state, string name)
    {
        string key = KeyOf(name);
        string? parent = state.Value<string>($"SELECT id FROM parent WHERE email = {key}") ?? state.Value<string>($"SELECT parent FROM child WHERE nameKey = {key}");
        return parent is null ? null : Guid.Parse(parent);
    }

    /// <summary>Whether a parent has this password; for who has proved or failed already, since no attempt is counted.</summary>
    public static bool IsPassword(StateStore state, Guid parent, string password) =>
        Passwords.IsRight(password, state.Value<string>($"SELECT password FROM parent WHERE id = {parent.ToString()}"));

    /// <summary>Checks a name with its password, and tells whose they are.</summary>
    public static MembershipUserStatus Check(WebCall call, string? name, string? password, out Guid parent)
    {
        Guid? owner = FindOwner(call.State, name ?? "");
        parent = owner ?? Guid.Empty;
        return owner is null ? MembershipUserStatus.InvalidUserName : Check(call, parent, password);
    }

    public static MembershipUserStatus Check(WebCall call, Guid parent, string? password)
    {
        string id = parent.ToString();
        long now = call.Clock.GetUtcNow().ToUnixTimeSeconds();
        (string? kept, string? spare, long failures, long last) = call.State.Query(
            $"SELECT password, spareWord, failures, lastFailure FROM parent WHERE id = {id}",
            static row => (row.IsDBNull(0) ? null : row.GetString(0), row.IsDBNull(1) ? null : row.GetString(1), row.GetInt64(2), row.GetInt64(3))).FirstOrDefault();
        bool isLate = Math.Abs(now - last) >= ClosedSeconds;
        if (failures >= MostFailures && !isLate)
        {
            return MembershipUserStatus.LoginAttemptsTooMany;
        }
        if (Passwords.IsRight(password ?? "", kept))
        {
            call.State.Execute($"UPDATE parent SET failures = 0 WHERE id = {id}");
            return MembershipUserStatus.Success;
        }
        if (Passwords.IsRight(password ?? "", spare))
        {
            // The word out of the letter takes the place of the forgotten password.
            call.State.Execute($"UPDATE parent SET password = spareWord, spareWord = NULL, failures = 0 WHERE id = {id}");
            call.Letter.Remove(password!);
            return MembershipUserStatus.Success;
        }
        call.State.Execute($"UPDATE parent SET failures = {(isLate ? 1 : failures + 1)}, lastFailure = {now} WHERE id = {id}");
        return MembershipUserStatus.InvalidPassword;
    }
}
