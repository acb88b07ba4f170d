using System.Security.Cryptography;
using System.Text;
using Backend.State;

namespace Backend.Services;

/// <summary>The tokens of signed-in users. Only their digests are stored, so the file opens no account.</summary>
public sealed class Sessions
{
    private readonly StateStore state;
    private readonly TimeProvider clock;

    internal Sessions(StateStore state, TimeProvider clock)
    {
        this.state = state;
        this.clock = clock;
        state.Upgrade("sessions", $"CREATE TABLE session (token TEXT PRIMARY KEY, user TEXT NOT NULL, opened INTEGER NOT NULL)");
    }

    /// <summary>Signs a user in and gives the token for its calls.</summary>
    public string Open(Guid user)
    {
        string token = new Guid(RandomNumberGenerator.GetBytes(16)).ToString();
        state.Execute($"INSERT INTO session (token, user, opened) VALUES ({DigestOf(token)}, {user.ToString()}, {clock.GetUtcNow().ToUnixTimeSeconds()})");
        return token;
    }

    /// <summary>The user whose token this is; none when the token opens nothing.</summary>
    public Guid? Find(string token) =>
        state.Value<string>($"SELECT user FROM session WHERE token = {DigestOf(token)}") is { } user ? Guid.Parse(user) : null;

    public void Close(string token) => state.Execute($"DELETE FROM session WHERE token = {DigestOf(token)}");

    internal static string DigestOf(string token) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token.ToLowerInvariant())));
}
