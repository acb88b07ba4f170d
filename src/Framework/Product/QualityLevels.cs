namespace Veltrix.Product;

/// <summary>The graphics quality levels of the game, lowest first.</summary>
public static class QualityLevels
{
    private static readonly string[] Names = ["Low", "Medium", "High"];

    public static int pCurrent { get; set; } = Names.Length - 1;

    public static int pCount => Names.Length;

    public static string NameOf(int level) => Names[level];

    public static int IndexOf(string? name) => Array.IndexOf(Names, name);
}
