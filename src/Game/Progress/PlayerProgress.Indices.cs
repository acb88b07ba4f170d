namespace Brindlemoor.GameFlow;

public partial class PlayerProgress
{
    /// <summary>
    /// Returns the index of the farthest unlocked land, and the index of the current level in the first difficulty of the first land.
    /// -1 stands for none.
    /// </summary>
    public static (int Land, int Level) GetProgressIndices()
    {
        PlayerProgress? progress = GetPlayerProgress();
        LandData? land = progress?.GetCurrentLand();
        DifficultyLevel first = Lands[0]._DifficultyLevels[0];
        LevelData? level = progress?.GetCurrentLevel(Lands[0], first);
        return (
            land == null ? -1 : Array.FindIndex(Lands, entry => entry._Name == land._Name),
            Array.FindIndex(first._Levels, entry => entry._Name == level?._Name));
    }
}
