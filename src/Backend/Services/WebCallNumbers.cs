using System.Globalization;

namespace Backend.Services;

internal static class WebCallNumbers
{
    /// <summary>A field that holds a whole number.</summary>
    public static int GetNumber(this WebCall call, string name) =>
        int.TryParse(call.Get(name), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number)
            ? number
            : throw new BadCallException($"the field \"{name}\" is not a number");
}
