/*
 * Measures the contrast of each text colour against each panel colour of its row, and lists all
 * pairs below 4.5 together. A runtime is started before the palette is read.
 */
namespace Game.Tests.Content;

public sealed class TextColorTests
{
    [Theory]
    [InlineData("Ink, InkSoft, Positive, Negative", "Parchment, ParchmentDark")]
    [InlineData("Cream, GoldLight, LeafLight, #FF9A8F", "Night")]
    public void Small_texts_stand_out_from_their_panels(string texts, string panels)
    {
        using var game = new Runtime(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn });
        string[] faint =
        [
            .. from text in texts.Split(", ")
            from panel in panels.Split(", ")
            let contrast = GetContrast(text, panel)
            where contrast < 4.5
            select FormattableString.Invariant($"{text} on {panel}: {contrast:0.0}"),
        ];
        Assert.Empty(faint);
    }

    /// <summary>Returns the ratio of two colours' luminances as defined by the Web Content Accessibility Guidelines.</summary>
    private static double GetContrast(string name, string otherName)
    {
        // Sorting puts the darker colour first, so the order of the arguments doesn't matter and
        // the ratio is at least 1. Black and white give 1.05 / 0.05 = 21.
        double[] luminances = [.. new[] { name, otherName }.Select(GetLuminance).Order()];
        return (luminances[1] + 0.05) / (luminances[0] + 0.05);
    }

    private static double GetLuminance(string name)
    {
        // An unknown colour name fails the test here, naming itself, rather than being measured as
        // some default colour.
        Assert.True(Palette.TryParse(name, out Color color), name);
        return (0.2126 * ToLinear(color.R)) + (0.7152 * ToLinear(color.G)) + (0.0722 * ToLinear(color.B));
    }

    private static double ToLinear(double part) => part <= 0.04045 ? part / 12.92 : Math.Pow((part + 0.055) / 1.055, 2.4);
}
