using Backend.State;

namespace Backend.Services;

/// <summary>
/// Remembers the answers to signed calls for a day. A game that heard no answer sends the same call again; it gets the first
/// answer then, and nothing happens twice.
/// </summary>
internal sealed class AnswerMemory
{
    private const long KeptSeconds = 24 * 60 * 60;

    private readonly StateStore state;
    private readonly TimeProvider clock;

    public AnswerMemory(StateStore state, TimeProvider clock)
    {
        this.state = state;
        this.clock = clock;
        state.Upgrade(
            "answers",
            $"CREATE TABLE answer (token TEXT, ticks TEXT, method TEXT, type TEXT NOT NULL, body BLOB NOT NULL, given INTEGER NOT NULL, PRIMARY KEY (token, ticks, method))");
        state.Execute($"DELETE FROM answer WHERE given < {clock.GetUtcNow().ToUnixTimeSeconds() - KeptSeconds}");
    }

    /// <summary>Carries a call out, unless it was carried out before. The change and the remembered answer are stored as one.</summary>
    public WebAnswer Once(string token, string ticks, string method, Func<WebAnswer> carryOut)
    {
        var answer = new WebAnswer();
        string digest = Sessions.DigestOf(token);
        state.InTransaction(() =>
        {
            List<WebAnswer> given = state.Query(
                $"SELECT type, body FROM answer WHERE token = {digest} AND ticks = {ticks} AND method = {method}",
                static row => new WebAnswer { ContentType = row.GetString(0), Body = row.GetFieldValue<byte[]>(1) });
            if (given.Count > 0)
            {
                answer = given[0];
                return;
            }
            answer = carryOut();
            if (answer.Status == 200)
            {
                state.Execute($"INSERT INTO answer (token, ticks, method, type, body, given) VALUES ({digest}, {ticks}, {method}, {answer.ContentType}, {answer.Body.ToArray()}, {clock.GetUtcNow().ToUnixTimeSeconds()})");
            }
        });
        return answer;
    }
}
