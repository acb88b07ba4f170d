using System.Net;
using System.Text;
using Microsoft.AspNetCore.Http;

namespace Backend.Services;

/// <summary>Reads the fields of a posted form, in their order.</summary>
internal static class FormText
{
    /// <summary>Reads a form that keeps within the limits; any other is refused before it takes up memory.</summary>
    public static List<KeyValuePair<string, string>> Read(ReadOnlySpan<byte> body, int mostFields, int longestField)
    {
        if (body.Count((byte)'&') >= mostFields)
        {
            throw new BadHttpRequestException($"the form has more than {mostFields} fields", StatusCodes.Status413PayloadTooLarge);
        }
        var fields = new List<KeyValuePair<string, string>>();
        foreach (Range range in body.Split((byte)'&'))
        {
            ReadOnlySpan<byte> field = body[range];
            if (field.Length > longestField)
            {
                throw new BadHttpRequestException($"a field of the form is longer than {longestField} bytes", StatusCodes.Status413PayloadTooLarge);
            }
            if (field.Length > 0)
            {
                int equals = field.IndexOf((byte)'=');
                fields.Add(new KeyValuePair<string, string>(Decode(equals < 0 ? field : field[..equals]), equals < 0 ? "" : Decode(field[(equals + 1)..])));
            }
        }
        return fields;
    }

    private static string Decode(ReadOnlySpan<byte> text) => WebUtility.UrlDecode(Encoding.UTF8.GetString(text));
}
