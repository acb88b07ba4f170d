namespace Veltrix.Product;

/// <summary>The graphics quality levels of the game, lowest first. A lower level draws fewer particles.</summary>
public static class QualityLevels
{
    private static readonly (string Name, float ParticleShare)[] Levels = [("Fastest", 0.25f), ("Fast", 0.6f), ("Good", 1f)];

    private static int mCurrent = Levels.Length - 1;

    public static int pCurrent
    {
        get => mCurrent;
        set
        {
            mCurrent = value;
            Runtime.Current.ParticleDensity = Levels[value].ParticleShare;
        }
    }

    public static int pCount => Levels.Length;

    public static string GetName(int level) => Levels[level].Name;

    public static int IndexOf(string? name) => Array.FindIndex(Levels, level => level.Name == name);
}
