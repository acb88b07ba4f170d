/*
 * Checks the helpers that turn times, ranks, colours, dates and plain text into strings or back.
 * The tests call static methods and compare results, mostly without a running game. The exact text
 * matters, including separators, leading zeros and final line breaks.
 */
using System.Globalization;

namespace Framework.Tests.Util;

public sealed class TextFormattingTests
{
    /// <summary>
    /// Leading parts that are zero are left out. 93600 seconds are 26 hours, and without days the
    /// full day is dropped, leaving 02h.
    /// </summary>
    [Theory]
    [InlineData(59, "59s")]
    [InlineData(125, "02m:05s")]
    [InlineData(3725, "01h:02m:05s")]
    [InlineData(93600, "02h:00m:00s")]
    public void A_countdown_shows_the_parts_that_matter(double seconds, string expected) =>
        Assert.Equal(expected, GameUtilities.GetTimerString(seconds));

    [Fact]
    public void A_countdown_shows_days_on_request() =>
        Assert.Equal("01D:02h", GameUtilities.GetTimerString(93600, useFullFormat: false, showDays: true));

    /// <summary>
    /// 90000 seconds are 25 hours, or one day and one hour. Below a day both forms agree: 45240 is
    /// 12 * 3600 + 34 * 60.
    /// </summary>
    [Theory]
    [InlineData(45240, "12:34", "12:34")]
    [InlineData(90000, "25:00", "01:01")]
    public void A_duration_is_formatted_in_hours_or_in_days(int seconds, string hours, string days) =>
        Assert.Equal((hours, days), (GameUtilities.FormatTimeHHMM(seconds), GameUtilities.FormatTimeDDHHMM(seconds)));

    /// <summary>
    /// The last two digits decide before the last one: 12 and 111 take th, while 22 and 103 follow
    /// their last digit.
    /// </summary>
    [Theory]
    [InlineData(1, "1st")]
    [InlineData(12, "12th")]
    [InlineData(22, "22nd")]
    [InlineData(111, "111th")]
    [InlineData(103, "103rd")]
    public void Ranks_are_written_as_ordinal_numbers(int rank, string expected) => Assert.Equal(expected, GameUtilities.FormatPosition(rank));

    /// <summary>
    /// Text that fits is returned unchanged, but wrapped text ends with a line break. A word longer
    /// than the limit is cut.
    /// </summary>
    [Theory]
    [InlineData("the quick brown fox", 9, "the quick\nbrown fox\n")]
    [InlineData("the quick brown fox", 30, "the quick brown fox")]
    [InlineData("abcdefgh", 3, "abc\ndef\ngh\n")]
    public void Lines_break_at_spaces(string text, int length, string expected) => Assert.Equal(expected, StringUtil.Wordwrap(text, length));

    [Fact]
    public void Unreadable_text_is_parsed_as_the_default()
    {
        // The type of the default selects how the text is read, so 4.2 is unreadable as an int but
        // fine as a float. A number too large for a float also gives the default.
        Assert.Equal(42, StringUtil.Parse(" 42 ", 7));
        Assert.Equal(7, StringUtil.Parse("4.2", 7));
        Assert.Equal(4.2f, StringUtil.Parse("4.2", 0f));
        Assert.Equal(7f, StringUtil.Parse("1e50", 7f));
        Assert.True(StringUtil.Parse("TRUE", false));
        Assert.True(StringUtil.Parse("yes", true));
        Assert.Equal(new DateTime(2021, 3, 9), StringUtil.Parse("3/9/2021", DateTime.MinValue));
    }

    [Fact]
    public void Numbers_and_colours_have_the_same_form_in_any_culture()
    {
        CultureInfo originalCulture = CultureInfo.CurrentCulture;
        // German writes a decimal comma, so any conversion that used the current culture would
        // fail here.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
        try
        {
            var color = new Color(0.25f, 0.5f, 0.75f, 0.1f);
            Assert.True(Utilities.GetColorFromString(Utilities.GetStringRepresentation(color), out Color parsedColor));
            Assert.Equal(color, parsedColor);
            Assert.Equal(4.2f, GameUtilities.ExtractFloatFromString("about 4.2 seconds"));
            Assert.Equal(new DateTime(2021, 3, 9, 17, 4, 3), Utilities.ParseDateTime("2021-03-09T17:04:03.25"));
        }
        finally
        {
            // Restored even after a failed assertion, so that later code doesn't run with German
            // formats.
            CultureInfo.CurrentCulture = originalCulture;
        }
    }

    [Fact]
    public void Colours_keep_their_hexadecimal_form()
    {
        Assert.True(HexUtil.HexToColor("FF000080", out Color color));
        Assert.Equal("FF000080", HexUtil.ColorToHex(color));
        // Eight digits are required, with alpha last. Only ColorStringToHex fills in a missing
        // alpha, as FF.
        Assert.False(HexUtil.HexToColor("FF0000", out _));
        Assert.Equal("FF0080FF", HexUtil.ColorStringToHex("255, 0, 128"));
    }

    [Fact]
    public void A_packed_date_can_be_unpacked()
    {
        var date = new DateTime(2021, 12, 31);
        // The packed form of this date is negative, so unpacking has to cope with the sign bit.
        Assert.True(Utilities.DateToInt(date) < 0);
        Assert.Equal(date, Utilities.IntToDate(Utilities.DateToInt(date)));
    }

    /// <summary>
    /// 0xCBF43926 is the well-known check value of CRC-32 for these nine digits.
    /// </summary>
    [Fact]
    public void A_key_is_the_standard_checksum_of_its_name() => Assert.Equal(0xCBF43926u, Key.Get("123456789"));

    [Theory]
    [InlineData("", "a b-c")]
    [InlineData(" -", "abc")]
    public void Only_the_given_characters_are_removed(string characters, string expected) =>
        Assert.Equal(expected, Utilities.RemoveCharFromStr("a b-c", characters.ToCharArray()));

    [Fact]
    public void Nothing_is_found_under_a_key_that_was_never_set()
    {
        Assert.False(DataCache.Get("never set", out int number));
        Assert.Equal(0, number);
    }
}
