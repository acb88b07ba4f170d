/*
 * Parses a field as a 32-bit number in the invariant culture: "-5" is read, but "1,000", " 5" or a
 * missing field throws BadRequestException.
 */
using System.Globalization;

namespace Backend.Services;

internal static class WebCallNumbers
{
    /// <summary>Reads a whole number from a field.</summary>
    public static int GetNumber(this WebCall call, string name) =>
        int.TryParse(call.Get(name), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number)
            ? number
            : throw new BadRequestException($"the field \"{name}\" is not a number");
}
