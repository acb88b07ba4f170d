using System.Globalization;

namespace Brindlemoor.Battles;

/// <summary>A cell of a grid: column from the left and row from the bottom. Content files write it as "3 4".</summary>
public record struct GridPosition(int x, int y) : IParsable<GridPosition>
{
    public readonly override int GetHashCode() => x ^ y;

    public static GridPosition Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out GridPosition position) ? position : throw new FormatException($"\"{s}\" is not a column and a row.");

    public static bool TryParse(string? s, IFormatProvider? provider, out GridPosition result)
    {
        string[] words = (s ?? "").Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        int y = 0;
        bool isPair = int.TryParse(words.Length == 2 ? words[0] : "", NumberStyles.Integer, CultureInfo.InvariantCulture, out int x)
            && int.TryParse(words[1], NumberStyles.Integer, CultureInfo.InvariantCulture, out y);
        result = new GridPosition(x, y);
        return isPair;
    }
}
