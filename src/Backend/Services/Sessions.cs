using System.Security.Cryptography;
using System.Text;
using Backend.State;
using Veltrix.Web;

namespace Backend.Services;

/// <summary>
/// The tokens of logged-in users. Only their hashes are stored, so nobody can log in with what is in the file. Sessions that were
/// not used for a month are deleted, together with their stored responses.
/// </summary>
public sealed class Sessions
{
    private const long SecondsPerDay = 24 * 60 * 60;
    private const long MaxIdleSeconds = 30 * SecondsPerDay;

    private readonly StateStore state;
    private readonly TimeProvider clock;

    internal Sessions(StateStore state, TimeProvider clock)
    {
        this.state = state;
        this.clock = clock;
        state.Upgrade(
            "sessions",
            $"CREATE TABLE session (token TEXT PRIMARY KEY, user TEXT NOT NULL, opened INTEGER NOT NULL)",
            $"ALTER TABLE session RENAME COLUMN opened TO used",
            $"ALTER TABLE session ADD COLUMN isClosed INTEGER NOT NULL DEFAULT 0",
            // The order in which the sessions of all users were first used; 0 before the first request.
            $"ALTER TABLE session ADD COLUMN begun INTEGER NOT NULL DEFAULT 0");
        DeleteUnused();
    }

    private long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Opens a session for a user and returns its token.</summary>
    public string Open(Guid user)
    {
        DeleteUnused();
        string token = new Guid(RandomNumberGenerator.GetBytes(16)).ToString();
        state.Execute($"INSERT INTO session (token, user, used) VALUES ({HashToken(token)}, {user.ToString()}, {Now})");
        return token;
    }

    /// <summary>Returns the user of a token, or null if the token has no open session.</summary>
    public Guid? Find(string token)
    {
        string digest = HashToken(token);
        List<(Guid User, long Used, long Begun)> rows = state.Query(
            $"SELECT user, used, begun FROM session WHERE token = {digest} AND NOT isClosed",
            static row => (Guid.Parse(row.GetString(0)), row.GetInt64(1), row.GetInt64(2)));
        if (rows.Count == 0)
        {
            return null;
        }
        if (Math.Abs(Now - rows[0].Used) > SecondsPerDay)
        {
            state.Execute($"UPDATE session SET used = {Now} WHERE token = {digest}");
        }
        if (rows[0].Begun == 0)
        {
            state.Execute($"UPDATE session SET begun = (SELECT max(begun) + 1 FROM session) WHERE token = {digest}");
        }
        return rows[0].User;
    }

    /// <summary>
    /// Returns a token's status for the game. A token that was replaced by a later login of the same user still works, so that no
    /// pending request is lost.
    /// </summary>
    public ApiTokenStatus GetStatus(string token)
    {
        List<(bool IsClosed, bool IsReplaced)> rows = state.Query(
            $"""
            SELECT isClosed, EXISTS (SELECT 1 FROM session later WHERE later.user = session.user AND later.begun > session.begun AND NOT later.isClosed)
            FROM session WHERE token = {HashToken(token)}
            """,
            static row => (row.GetBoolean(0), row.GetBoolean(1)));
        return rows switch
        {
            [] => ApiTokenStatus.TokenNotFound,
            [(true, _)] => ApiTokenStatus.TokenExpired,
            [(_, true)] => ApiTokenStatus.UserLoggedInFromAnotherLocation,
            _ => ApiTokenStatus.TokenValid,
        };
    }

    /// <summary>Closes a session. Its stored responses are kept for a while, because the request that closed it may be repeated.</summary>
    public void Close(string token) => state.Execute($"UPDATE session SET isClosed = 1 WHERE token = {HashToken(token)}");

    /// <summary>Closes all sessions of a user.</summary>
    public void CloseAll(Guid user) => state.Execute($"UPDATE session SET isClosed = 1 WHERE user = {user.ToString()}");

    internal static string HashToken(string token) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token.ToLowerInvariant())));

    private void DeleteUnused() => state.Execute($"DELETE FROM session WHERE used < {Now - MaxIdleSeconds}");
}
