using System.Linq;

namespace Engine;

/// <summary>Suggests an existing name for one that doesn't exist.</summary>
internal static class NearestName
{
    /// <summary>Returns " Did you mean ...?" with the most similar name; empty if none is similar.</summary>
    public static string Suggest(string wrong, IEnumerable<string> names)
    {
        (string Name, int Distance) nearest = names
            .Select(name => (name, CountEdits(wrong.ToUpperInvariant(), name.ToUpperInvariant())))
            .OrderBy(static candidate => candidate.Item2)
            .FirstOrDefault(("", int.MaxValue));
        return nearest.Distance <= Math.Max(2, wrong.Length / 3) ? $" Did you mean \"{nearest.Name}\"?" : "";
    }

    /// <summary>Returns how many letters must be added, removed or replaced to turn one name into the other; a leading "_" is ignored.</summary>
    private static int CountEdits(string a, string b)
    {
        a = a.TrimStart('_');
        b = b.TrimStart('_');
        int[] row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (int i = 1; i <= a.Length; i++)
        {
            int diagonal = row[0];
            row[0] = i;
            for (int j = 1; j <= b.Length; j++)
            {
                int above = row[j];
                row[j] = Math.Min(Math.Min(above, row[j - 1]) + 1, diagonal + (a[i - 1] == b[j - 1] ? 0 : 1));
                diagonal = above;
            }
        }
        return row[^1];
    }
}
