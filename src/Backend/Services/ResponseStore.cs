using Backend.State;

namespace Backend.Services;

/// <summary>
/// Stores the responses to signed requests as long as their session exists. If a response is lost, the game repeats the request and
/// gets the stored response, so that nothing is executed twice.
/// </summary>
internal sealed class ResponseStore
{
    private readonly StateStore state;

    public ResponseStore(StateStore state)
    {
        this.state = state;
        state.Upgrade(
            "answers",
            $"""
            CREATE TABLE answer (
                token TEXT, ticks TEXT, method TEXT, type TEXT NOT NULL, body BLOB NOT NULL, given INTEGER NOT NULL,
                PRIMARY KEY (token, ticks, method))
            """,
            $"DROP TABLE answer",
            $"""
            CREATE TABLE answer (
                token TEXT NOT NULL REFERENCES session ON DELETE CASCADE, ticks TEXT NOT NULL, signature TEXT NOT NULL, method TEXT NOT NULL,
                status INTEGER NOT NULL, type TEXT NOT NULL, body BLOB NOT NULL,
                PRIMARY KEY (token, ticks, signature)) WITHOUT ROWID
            """);
    }

    /// <summary>
    /// Returns the response that a request got before, or null if the request must be executed. Signatures don't cover the method's
    /// name, so ticks that were used for one method are refused for every other.
    /// </summary>
    public ServiceResponse? Find(string token, string ticks, string signature, string method)
    {
        List<(string Method, string Signature, ServiceResponse Response)> storedCalls = state.Query(
            $"SELECT method, signature, status, type, body FROM answer WHERE token = {Sessions.HashToken(token)} AND ticks = {ticks}",
            static row =>
            {
                var response = new ServiceResponse { Status = row.GetInt32(2), ContentType = row.GetString(3), Body = row.GetFieldValue<byte[]>(4) };
                return (row.GetString(0), row.GetString(1), response);
            });
        return storedCalls.Exists(call => call.Method != method)
            ? new ServiceResponse { Status = 409 }
            : storedCalls.Find(call => call.Signature == signature && !call.Response.IsError).Response;
    }

    /// <summary>Stores a response. An error response is only stored to block its ticks for other methods: the request itself may be repeated.</summary>
    public void Save(string token, string ticks, string signature, string method, ServiceResponse response) => state.Execute(
        $"""
        INSERT OR REPLACE INTO answer VALUES (
            {Sessions.HashToken(token)}, {ticks}, {signature}, {method}, {response.Status}, {response.ContentType}, {response.Body.ToArray()})
        """);
}
