using System.Security.Cryptography;
using System.Text;
using Backend.State;
using Veltrix.Web;

namespace Backend.Services;

/// <summary>
/// The tokens of signed-in users. Only their digests are stored, so the file opens no account. What nobody has used for a
/// month is dropped, together with the answers given to it.
/// </summary>
public sealed class Sessions
{
    private const long SecondsADay = 24 * 60 * 60;
    private const long KeptSeconds = 30 * SecondsADay;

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
            // In which order the sessions of all users took up their work; 0 until the first call.
            $"ALTER TABLE session ADD COLUMN begun INTEGER NOT NULL DEFAULT 0");
        DropUnused();
    }

    private long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Signs a user in and gives the token for its calls.</summary>
    public string Open(Guid user)
    {
        DropUnused();
        string token = new Guid(RandomNumberGenerator.GetBytes(16)).ToString();
        state.Execute($"INSERT INTO session (token, user, used) VALUES ({DigestOf(token)}, {user.ToString()}, {Now})");
        return token;
    }

    /// <summary>The user whose token this is; none when the token opens nothing.</summary>
    public Guid? Find(string token)
    {
        string digest = DigestOf(token);
        List<(Guid User, long Used, long Begun)> found = state.Query(
            $"SELECT user, used, begun FROM session WHERE token = {digest} AND NOT isClosed",
            static row => (Guid.Parse(row.GetString(0)), row.GetInt64(1), row.GetInt64(2)));
        if (found.Count == 0)
        {
            return null;
        }
        if (Math.Abs(Now - found[0].Used) > SecondsADay)
        {
            state.Execute($"UPDATE session SET used = {Now} WHERE token = {digest}");
        }
        if (found[0].Begun == 0)
        {
            state.Execute($"UPDATE session SET begun = (SELECT max(begun) + 1 FROM session) WHERE token = {digest}");
        }
        return found[0].User;
    }

    /// <summary>
    /// What the game is told of its token. One that a later sign-in of the same user has replaced still opens its session, so
    /// that nothing is lost that is on its way.
    /// </summary>
    public ApiTokenStatus StatusOf(string token)
    {
        List<(bool IsClosed, bool IsReplaced)> found = state.Query(
            $"SELECT isClosed, EXISTS (SELECT 1 FROM session later WHERE later.user = session.user AND later.begun > session.begun AND NOT later.isClosed) FROM session WHERE token = {DigestOf(token)}",
            static row => (row.GetBoolean(0), row.GetBoolean(1)));
        return found switch
        {
            [] => ApiTokenStatus.TokenNotFound,
            [(true, _)] => ApiTokenStatus.TokenExpired,
            [(_, true)] => ApiTokenStatus.UserLoggedInFromAnotherLocation,
            _ => ApiTokenStatus.TokenValid,
        };
    }

    /// <summary>Signs out. The session's answers stay for a while: the call that closed it may be sent again.</summary>
    public void Close(string token) => state.Execute($"UPDATE session SET isClosed = 1 WHERE token = {DigestOf(token)}");

    /// <summary>Signs a user out everywhere.</summary>
    public void CloseAll(Guid user) => state.Execute($"UPDATE session SET isClosed = 1 WHERE user = {user.ToString()}");

    internal static string DigestOf(string token) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token.ToLowerInvariant())));

    private void DropUnused() => state.Execute($"DELETE FROM session WHERE used < {Now - KeptSeconds}");
}
