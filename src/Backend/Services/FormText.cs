using System.Net;
using System.Text;
using Microsoft.AspNetCore.Http;

namespace Backend.Services;

/// <summary>Reads the fields of a posted form, in their order.</summary>
internal static class FormText
{
    /// <summary>Reads a form. Throws if it has too many or too long fields, before they take up memory.</summary>
    public static List<KeyValuePair<string, string>> Read(ReadOnlySpan<byte> body, int maxFields, int maxFieldLength)
    {
        if (body.Count((byte)'&') >= maxFields)
        {
            throw new BadHttpRequestException($"the form has more than {maxFields} fields", StatusCodes.Status413PayloadTooLarge);
        }
        var fields = new List<KeyValuePair<string, string>>();
        foreach (Range range in body.Split((byte)'&'))
        {
            ReadOnlySpan<byte> field = body[range];
            if (field.Length > maxFieldLength)
            {
                throw new BadHttpRequestException($"a field of the form is longer than {maxFieldLength} bytes", StatusCodes.Status413PayloadTooLarge);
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
