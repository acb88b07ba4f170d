/*
 * Turns a short text into the anchors and offsets of an element's rectangle. Apply first collects
 * the values of all words in one Axis for each direction, so their order doesn't matter for the
 * margins, sizes and centres. KeepSize may then add the current size, and ApplyAxis checks that
 * the values determine the axis and solves for its two edges. The share of an edge becomes its
 * anchor and the units become its offset. The horizontal axis is written first, so a fault in the
 * vertical one leaves the horizontal change in place.
 */
namespace Engine;

/// <summary>Reads the short form of an element's rectangle, which gives the known values of each axis ("left 20, right 20, top 40, height 120").</summary>
internal static class RectNotation
{
    /// <summary>A length: a share of the parent's size, plus units.</summary>
    private readonly record struct Length(float Fraction, float Units)
    {
        public static Length operator +(Length a, Length b) => new(a.Fraction + b.Fraction, a.Units + b.Units);

        public static Length operator -(Length a, Length b) => new(a.Fraction - b.Fraction, a.Units - b.Units);

        public static Length operator /(Length a, float divisor) => new(a.Fraction / divisor, a.Units / divisor);
    }

    /// <summary>
    /// The known values of one axis: the distances from the parent's lower and upper edge, the size, and the distance from the
    /// parent's centre to the element's.
    /// </summary>
    private struct Axis
    {
        /// <summary>
        /// Null means that the text gave no value, which differs from a length of zero. Both
        /// margins count inwards from their own edge.
        /// </summary>
        public Length? LowMargin;
        public Length? HighMargin;
        public Length? Size;
        public Length? Centre;

        /// <summary>Whether the text has no values for the axis, which then stays as it is.</summary>
        public bool IsUnset;
    }

    /// <summary>
    /// Sets an element's rectangle. Returns what is wrong with the text, or null. If <paramref name="keepsSize"/> is true, the element
    /// keeps its current size where the text gives none.
    /// </summary>
    public static string? Apply(ElementRect rect, string text, bool keepsSize)
    {
        string[] words = text.Split([' ', ',', '\n', '\t'], StringSplitOptions.RemoveEmptyEntries);
        Axis x = default;
        Axis y = default;
        // The loop has no step of its own: the body consumes a keyword and then the lengths that
        // follow it.
        for (int i = 0; i < words.Length;)
        {
            string word = words[i++];
            List<Length> values = [];
            while (i < words.Length && TryParseLength(words[i], out Length value))
            {
                values.Add(value);
                i++;
            }
            // A size such as "300x100" stands alone. If lengths follow it, it falls through to the
            // switch and is refused there.
            if (TryParseSize(word, out Vector2 size) && values.Count == 0)
            {
                x.Size = new Length(0f, size.X);
                y.Size = new Length(0f, size.Y);
                continue;
            }
            switch (word, values.Count)
            {
                // No number means margins of zero, one sets all four, two set the horizontal and
                // the vertical pair, and four are left, bottom, right and top. "fill 10 20" gives
                // 10 at left and right, and 20 at bottom and top.
                case ("fill", 0 or 1 or 2 or 4):
                    Length left = values.Count > 0 ? values[0] : default;
                    Length bottom = values.Count > 1 ? values[1] : left;
                    (x.LowMargin, y.LowMargin) = (left, bottom);
                    (x.HighMargin, y.HighMargin) = values.Count == 4 ? (values[2], values[3]) : (left, bottom);
                    break;
                case ("left", 1):
                    x.LowMargin = values[0];
                    break;
                case ("right", 1):
                    x.HighMargin = values[0];
                    break;
                case ("bottom", 1):
                    y.LowMargin = values[0];
                    break;
                case ("top", 1):
                    y.HighMargin = values[0];
                    break;
                case ("width", 1):
                    x.Size = values[0];
                    break;
                case ("height", 1):
                    y.Size = values[0];
                    break;
                case ("x", 1):
                    x.Centre = values[0];
                    break;
                case ("y", 1):
                    y.Centre = values[0];
                    break;
                // The offsets are saved and written back, so that the edges stay in place whatever
                // setting the pivot does to them. Unlike the other words, this one takes effect at
                // once, even if a later word is refused. Only the units count; a percentage has no
                // effect.
                case ("pivot", 2):
                    (Vector2 min, Vector2 max) = (rect.OffsetMin, rect.OffsetMax);
                    rect.Pivot = new Vector2(values[0].Units, values[1].Units);
                    (rect.OffsetMin, rect.OffsetMax) = (min, max);
                    break;
                default:
                    return $"\"{word}\" with {values.Count} numbers is no part of a rect. "
                        + "Write for instance \"fill 20\", \"left 20, right 20, top 40, height 120\" or \"300x100, y -40\".";
            }
        }
        if (keepsSize)
        {
            Vector2 fraction = rect.AnchorMax - rect.AnchorMin;
            // The size is written as a length too: the span between the anchors is the share of
            // the parent, and SizeDelta is the units.
            KeepSize(ref x, new Length(fraction.X, rect.SizeDelta.X));
            KeepSize(ref y, new Length(fraction.Y, rect.SizeDelta.Y));
        }
        return ApplyAxis(rect, x, "left", "right", "width", static (v, value) => v with { X = value })
            ?? ApplyAxis(rect, y, "bottom", "top", "height", static (v, value) => v with { Y = value });
    }

    private static void KeepSize(ref Axis axis, Length size)
    {
        // This has to be determined before the size is filled in below, after which the axis would
        // no longer look empty. Without keepsSize the flag stays false, so an axis without values
        // is then refused.
        axis.IsUnset = axis is { LowMargin: null, HighMargin: null, Size: null, Centre: null };
        // Two margins already determine the size, and a third value would make ApplyAxis refuse
        // the axis. With "left 20" alone, the current width is added and the element moves without
        // being resized.
        if (axis.LowMargin is null || axis.HighMargin is null)
        {
            axis.Size ??= size;
        }
    }

    /// <summary>
    /// Solves one axis for its lower and upper edge, both measured from the parent's lower edge.
    /// The delegate replaces one coordinate and keeps the other, so that the same code serves both
    /// axes.
    /// </summary>
    private static string? ApplyAxis(ElementRect rect, Axis axis, string low, string high, string size, Func<Vector2, float, Vector2> replaceCoordinate)
    {
        if (axis.IsUnset)
        {
            return null;
        }
        int valueCount = (axis.LowMargin is null ? 0 : 1) + (axis.HighMargin is null ? 0 : 1) + (axis.Size is null ? 0 : 1) + (axis.Centre is null ? 0 : 1);
        // What remains is both margins, a size alone, or a size with one margin or the centre.
        // Each of these determines two edges without contradiction.
        if (valueCount > 2 || (valueCount == 2 && axis.Centre is not null && axis.Size is null) || (valueCount == 1 && axis.Size is null) || valueCount == 0)
        {
            return $"The rect needs, on this axis, either {low} and {high}, or {size} with at most one of {low}, {high} and {(size == "width" ? "x" : "y")}.";
        }
        Length lower;
        Length upper;
        if (axis.LowMargin is { } fromLow)
        {
            lower = fromLow;
            // A high margin is subtracted from the whole parent size. "left 20, right 20" gives a
            // lower edge of 0% + 20 and an upper one of 100% - 20, so the anchors are 0 and 1 and
            // the offsets 20 and -20.
            upper = axis.HighMargin is { } upperDistance ? new Length(1f, 0f) - upperDistance : lower + axis.Size!.Value;
        }
        else if (axis.HighMargin is { } fromHigh)
        {
            // "top 40, height 120" gives an upper edge of 100% - 40 and a lower one of 100% - 160.
            upper = new Length(1f, 0f) - fromHigh;
            lower = upper - axis.Size!.Value;
        }
        else
        {
            // Without a centre value the element is centred in its parent. For "300x100, y -40"
            // the vertical centre is 50% - 40, so the edges are 50% - 90 and 50% + 10.
            Length centre = new Length(0.5f, 0f) + (axis.Centre ?? default);
            lower = centre - (axis.Size!.Value / 2f);
            upper = lower + axis.Size.Value;
        }
        rect.AnchorMin = replaceCoordinate(rect.AnchorMin, lower.Fraction);
        rect.AnchorMax = replaceCoordinate(rect.AnchorMax, upper.Fraction);
        rect.OffsetMin = replaceCoordinate(rect.OffsetMin, lower.Units);
        rect.OffsetMax = replaceCoordinate(rect.OffsetMax, upper.Units);
        return null;
    }

    /// <summary>Reads "300x100".</summary>
    private static bool TryParseSize(string word, out Vector2 size)
    {
        int separator = word.IndexOf('x', StringComparison.Ordinal);
        size = default;
        // The separator can't come first, so the keyword "x" isn't taken for a size.
        return separator > 0
            && ValueParser.TryParseNumber(word.AsSpan(0, separator), out size.X)
            && ValueParser.TryParseNumber(word.AsSpan(separator + 1), out size.Y);
    }

    /// <summary>Reads "20", "50%", "50%+20" or "50%-20".</summary>
    private static bool TryParseLength(string word, out Length length)
    {
        int percent = word.IndexOf('%', StringComparison.Ordinal);
        float fraction = 0f;
        float units = 0f;
        // The sign after the percentage belongs to the second number: "50%-20" is read as 50 and
        // -20, which gives a fraction of 0.5 and -20 units.
        bool isLength = percent < 0
            ? ValueParser.TryParseNumber(word, out units)
            : ValueParser.TryParseNumber(word.AsSpan(0, percent), out fraction)
                && (percent == word.Length - 1 || ValueParser.TryParseNumber(word.AsSpan(percent + 1), out units));
        length = new Length(fraction / 100f, units);
        return isLength;
    }
}
