namespace Engine;

/// <summary>
/// The short form for an element's rectangle: on each axis, what is known of it ("left 20, right 20, top 40, height 120").
/// </summary>
internal static class RectNotation
{
    /// <summary>A length as a share of the parent's and units on top of it.</summary>
    private readonly record struct Length(float Share, float Units)
    {
        public static Length operator +(Length a, Length b) => new(a.Share + b.Share, a.Units + b.Units);

        public static Length operator -(Length a, Length b) => new(a.Share - b.Share, a.Units - b.Units);

        public static Length operator /(Length a, float by) => new(a.Share / by, a.Units / by);
    }

    /// <summary>What is known of one axis: the distances from the parent's lower and upper edge, the size, the centre's distance from the parent's centre.</summary>
    private struct Axis
    {
        public Length? FromLow;
        public Length? FromHigh;
        public Length? Size;
        public Length? Centre;

        /// <summary>Nothing is said of an axis that is to stay as it is.</summary>
        public bool IsUnsaid;
    }

    /// <summary>
    /// Places an element; answers what is wrong with the text, or nothing. An element that has its size already keeps it
    /// where the text names none.
    /// </summary>
    public static string? Apply(ElementRect rect, string text, bool hasSize)
    {
        string[] words = text.Split([' ', ',', '\n', '\t'], StringSplitOptions.RemoveEmptyEntries);
        Axis x = default;
        Axis y = default;
        for (int i = 0; i < words.Length;)
        {
            string word = words[i++];
            List<Length> values = [];
            while (i < words.Length && TryLength(words[i], out Length value))
            {
                values.Add(value);
                i++;
            }
            if (TrySize(word, out Vector2 size) && values.Count == 0)
            {
                x.Size = new Length(0f, size.X);
                y.Size = new Length(0f, size.Y);
                continue;
            }
            switch (word, values.Count)
            {
                case ("fill", 0 or 1 or 2 or 4):
                    Length left = values.Count > 0 ? values[0] : default;
                    Length bottom = values.Count > 1 ? values[1] : left;
                    (x.FromLow, y.FromLow) = (left, bottom);
                    (x.FromHigh, y.FromHigh) = values.Count == 4 ? (values[2], values[3]) : (left, bottom);
                    break;
                case ("left", 1):
                    x.FromLow = values[0];
                    break;
                case ("right", 1):
                    x.FromHigh = values[0];
                    break;
                case ("bottom", 1):
                    y.FromLow = values[0];
                    break;
                case ("top", 1):
                    y.FromHigh = values[0];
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
                case ("pivot", 2):
                    (Vector2 min, Vector2 max) = (rect.OffsetMin, rect.OffsetMax);
                    rect.Pivot = new Vector2(values[0].Units, values[1].Units);
                    (rect.OffsetMin, rect.OffsetMax) = (min, max);
                    break;
                default:
                    return $"\"{word}\" with {values.Count} numbers is no part of a rect. Write for instance \"fill 20\", \"left 20, right 20, top 40, height 120\" or \"300x100, y -40\".";
            }
        }
        if (hasSize)
        {
            Vector2 share = rect.AnchorMax - rect.AnchorMin;
            Keep(ref x, new Length(share.X, rect.SizeDelta.X));
            Keep(ref y, new Length(share.Y, rect.SizeDelta.Y));
        }
        return Place(rect, x, "left", "right", "width", static (v, value) => v with { X = value })
            ?? Place(rect, y, "bottom", "top", "height", static (v, value) => v with { Y = value });
    }

    private static void Keep(ref Axis axis, Length size)
    {
        axis.IsUnsaid = axis is { FromLow: null, FromHigh: null, Size: null, Centre: null };
        if (axis.FromLow is null || axis.FromHigh is null)
        {
            axis.Size ??= size;
        }
    }

    private static string? Place(ElementRect rect, Axis axis, string low, string high, string size, Func<Vector2, float, Vector2> with)
    {
        if (axis.IsUnsaid)
        {
            return null;
        }
        int known = (axis.FromLow is null ? 0 : 1) + (axis.FromHigh is null ? 0 : 1) + (axis.Size is null ? 0 : 1) + (axis.Centre is null ? 0 : 1);
        if (known > 2 || (known == 2 && axis.Centre is not null && axis.Size is null) || (known == 1 && axis.Size is null) || known == 0)
        {
            return $"The rect needs, on this axis, either {low} and {high}, or {size} with at most one of {low}, {high} and {(size == "width" ? "x" : "y")}.";
        }
        Length lower;
        Length upper;
        if (axis.FromLow is { } fromLow)
        {
            lower = fromLow;
            upper = axis.FromHigh is { } both ? new Length(1f, 0f) - both : lower + axis.Size!.Value;
        }
        else if (axis.FromHigh is { } fromHigh)
        {
            upper = new Length(1f, 0f) - fromHigh;
            lower = upper - axis.Size!.Value;
        }
        else
        {
            Length centre = new Length(0.5f, 0f) + (axis.Centre ?? default);
            lower = centre - (axis.Size!.Value / 2f);
            upper = lower + axis.Size.Value;
        }
        rect.AnchorMin = with(rect.AnchorMin, lower.Share);
        rect.AnchorMax = with(rect.AnchorMax, upper.Share);
        rect.OffsetMin = with(rect.OffsetMin, lower.Units);
        rect.OffsetMax = with(rect.OffsetMax, upper.Units);
        return null;
    }

    /// <summary>Reads "300x100".</summary>
    private static bool TrySize(string word, out Vector2 size)
    {
        int cross = word.IndexOf('x', StringComparison.Ordinal);
        size = default;
        return cross > 0 && PlainText.TryNumber(word.AsSpan(0, cross), out size.X) && PlainText.TryNumber(word.AsSpan(cross + 1), out size.Y);
    }

    /// <summary>Reads "20", "50%", "50%+20" or "50%-20".</summary>
    private static bool TryLength(string word, out Length length)
    {
        int percent = word.IndexOf('%', StringComparison.Ordinal);
        float share = 0f;
        float units = 0f;
        bool isLength = percent < 0
            ? PlainText.TryNumber(word, out units)
            : PlainText.TryNumber(word.AsSpan(0, percent), out share) && (percent == word.Length - 1 || PlainText.TryNumber(word.AsSpan(percent + 1), out units));
        length = new Length(share / 100f, units);
        return isLength;
    }
}
