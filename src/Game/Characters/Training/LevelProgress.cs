namespace Brindlemoor.Characters;

/// <summary>How much of a level some experience fills, as a bar shows it.</summary>
public readonly record struct LevelProgress(int Gained, int Needed)
{
    public string Text => $"{Gained}/{Needed}";

    public float Share => Needed > 0 ? (float)Gained / Needed : 1f;

    /// <param name="totalXP">All experience at this star level.</param>
    public static LevelProgress Get(int totalXP, int level, StarLevel star)
    {
        int before = level > 1 ? DataManager.pInstance.GetMaxXP(level - 1, star) : 0;
        return new LevelProgress(totalXP - before, DataManager.pInstance.GetMaxXP(level, star) - before);
    }
}
