namespace Brindlemoor.GameFlow;

/// <summary>A land of the world. Lands and levels are identified by name, difficulties by label.</summary>
public class LandData : DesignAsset
{
    public string _Name = "";
    /// <summary>Sorted from the easiest to the hardest.</summary>
    public DifficultyLevel[] _DifficultyLevels = [];
    public string _LandPreview = "";
    public int _ApplyRewardGameId;

    public IEnumerable<LevelData> AllLevels
    {
        get
        {
            foreach (DifficultyLevel difficulty in _DifficultyLevels)
            {
                foreach (LevelData level in difficulty._Levels)
                {
                    yield return level;
                }
            }
        }
    }
}

public class DifficultyLevel
{
    public string _Label = "";
    public Sprite? _DifficultyStars;
    public LevelData[] _Levels = [];
}
