/*
 * Hashes a request's ticks, the secret, the token and the field values, joined in that order, and
 * compares the result with the signature field. Responses get a header with a hash of the key and
 * the body instead.
 */
using System.Security.Cryptography;
using System.Text;
using Veltrix.Util;

namespace Backend.Services;

/// <summary>Checks that a request was signed with the shared secret, and signs responses.</summary>
internal static class Signature
{
    public const string Ticks = "ticks";

    public const string Field = "signature";

    private const string ResponseHeader = "SIGNATURE";

    /// <summary>
    /// Skipped when no list of signed fields is given: ticks and token are already at the front of
    /// the text, and the signature can't cover itself.
    /// </summary>
    private static readonly string[] CommonFields = ["apiToken", "parentApiToken", "apiKey", Ticks, Field];

    public static bool IsValid(WebCall call, string secret, IReadOnlyList<string>? signedFields)
    {
        if (string.IsNullOrEmpty(call.Find(Ticks)))
        {
            return false;
        }
        var text = new StringBuilder(call.Find(Ticks)).Append(secret).Append(call.Token);
        if (signedFields is not null)
        {
            foreach (string name in signedFields)
            {
                text.Append(call.Find(name));
            }
        }
        else
        {
            foreach ((string name, string value) in call.Fields)
            {
                text.Append(CommonFields.Contains(name) ? "" : value);
            }
        }
        string expected = Utilities.GetMd5Hash(text.ToString());
        return CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(expected), Encoding.UTF8.GetBytes(call.Find(Field) ?? ""));
    }

    /// <summary>
    /// Hashes the body as it is now, so the body must be final before this call.
    /// </summary>
    public static ServiceResponse Add(ServiceResponse response, string key) =>
        response with { Headers = [.. response.Headers, (ResponseHeader, Utilities.GetMd5Hash(key + Encoding.UTF8.GetString(response.Body.Span)))] };
}
