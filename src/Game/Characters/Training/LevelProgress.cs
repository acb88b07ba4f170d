namespace Brindlemoor.Characters;

/// <summary>Experience gained within a level and needed to complete it, for progress bars.</summary>
public readonly record struct LevelProgress(int Gained, int Needed)
{
    public string Text => $"{GameUtilities.FormatNumber(Gained)}/{GameUtilities.FormatNumber(Needed)}";

    public float Share => Needed > 0 ? (float)Gained / Needed : 1f;

    /// <param name="totalXP">Total experience at this star level.</param>
    public static LevelProgress Get(int totalXP, int level, StarLevel star)
    {
        int previousLevelXP = level > 1 ? DataManager.pInstance.GetMaxXP(level - 1, star) : 0;
        return new LevelProgress(totalXP - previousLevelXP, DataManager.pInstance.GetMaxXP(level, star) - previousLevelXP);
    }
}
