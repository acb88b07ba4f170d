using Backend.State;

namespace Backend.Services;

/// <summary>
/// Remembers the answers to signed calls for as long as their session lasts. A game that heard no answer sends the same call
/// again; it gets the first answer then, and nothing happens twice.
/// </summary>
internal sealed class AnswerMemory
{
    private readonly StateStore state;

    public AnswerMemory(StateStore state)
    {
        this.state = state;
        state.Upgrade(
            "answers",
            $"CREATE TABLE answer (token TEXT, ticks TEXT, method TEXT, type TEXT NOT NULL, body BLOB NOT NULL, given INTEGER NOT NULL, PRIMARY KEY (token, ticks, method))",
            $"DROP TABLE answer",
            $"CREATE TABLE answer (token TEXT NOT NULL REFERENCES session ON DELETE CASCADE, ticks TEXT NOT NULL, signature TEXT NOT NULL, method TEXT NOT NULL, status INTEGER NOT NULL, type TEXT NOT NULL, body BLOB NOT NULL, PRIMARY KEY (token, ticks, signature)) WITHOUT ROWID");
    }

    /// <summary>
    /// The answer that a call was given before; none when it is to be carried out. Signatures don't cover the method's name,
    /// so ticks that one method has seen are refused for every other.
    /// </summary>
    public WebAnswer? Find(string token, string ticks, string signature, string method)
    {
        List<(string Method, string Signature, WebAnswer Answer)> seen = state.Query(
            $"SELECT method, signature, status, type, body FROM answer WHERE token = {Sessions.DigestOf(token)} AND ticks = {ticks}",
            static row => (row.GetString(0), row.GetString(1), new WebAnswer { Status = row.GetInt32(2), ContentType = row.GetString(3), Body = row.GetFieldValue<byte[]>(4) }));
        return seen.Exists(call => call.Method != method)
            ? new WebAnswer { Status = 409 }
            : seen.Find(call => call.Signature == signature && !call.Answer.IsRefusal).Answer;
    }

    /// <summary>Keeps an answer. One that refuses is kept for the sake of its ticks only: the call may be tried again.</summary>
    public void Keep(string token, string ticks, string signature, string method, WebAnswer answer) => state.Execute(
        $"INSERT OR REPLACE INTO answer VALUES ({Sessions.DigestOf(token)}, {ticks}, {signature}, {method}, {answer.Status}, {answer.ContentType}, {answer.Body.ToArray()})");
}
