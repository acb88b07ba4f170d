using System.Linq;
using System.Text.Json;

namespace Brindlemoor.GameFlow;

/// <summary>
/// The player's progress through the world. <see cref="GetPlayerProgress"/> returns a new copy of the saved state each time, so
/// changes have to be saved.
/// </summary>
public partial class PlayerProgress
{
    private static readonly JsonSerializerOptions Format = new() { IncludeFields = true, RespectNullableAnnotations = true };

    /// <summary>Called when a won level was recorded.</summary>
    public static Action? OnPlayerProgressUpdated;

    /// <summary>The unlocked lands, in the order in which they were unlocked.</summary>
    public List<LandProgress> _LandsProgress = [];

    private static LandData[] Lands => GameData.pInstance!._LandData;

    /// <summary>
    /// Returns the saved progress, or that of a new player if there is none; null while the player's data isn't loaded. Unreadable
    /// progress is kept under another key.
    /// </summary>
    public static PlayerProgress? GetPlayerProgress()
    {
        if (!GamePairData.pIsReady)
        {
            return null;
        }
        if (GamePairData.pPairData!.FindByKey(DataManager.PLAYER_PROGRESS) is not { } saved || Parse(saved.PairValue) is not { } progress)
        {
            return new PlayerProgress { _LandsProgress = [new LandProgress()] };
        }
        progress.UnlockNewLand();
        return progress;
    }

    /// <summary>Stores the progress and, if <paramref name="syncToServer"/> is true, sends it to the server at once.</summary>
    public void SavePlayerProgress(bool syncToServer)
    {
        string text = JsonSerializer.Serialize(this, Format);
        if (syncToServer)
        {
            GamePairData.pPairData!.SetValueAndSave(DataManager.PLAYER_PROGRESS, text);
        }
        else
        {
            GamePairData.pPairData!.SetValue(DataManager.PLAYER_PROGRESS, text);
        }
    }

    /// <summary>Returns the progress in a land, or null if the land is locked.</summary>
    public LandProgress? GetLandProgress(LandData land) => GetLandProgress(IndexOf(land));

    public LandProgress? GetLandProgress(int landIndex) => _LandsProgress.Find(progress => progress._LandIndex == landIndex);

    public bool IsLandUnlocked(LandData land) => GetLandProgress(land) is not null;

    /// <summary>Returns the farthest unlocked land.</summary>
    public LandData? GetCurrentLand() =>
        _LandsProgress.Count == 0 ? null : Lands.ElementAtOrDefault(_LandsProgress.Max(progress => progress._LandIndex));

    /// <summary>Returns the first difficulty that isn't completed, or null if the land is completed.</summary>
    public DifficultyLevel? GetCurrentDifficulty(LandData land) =>
        Array.Find(land._DifficultyLevels, difficulty => CountWonLevels(land) < CountLevelsUpTo(land, difficulty));

    public bool IsLandCompleted(LandData land) => GetCurrentDifficulty(land) is null;

    public bool IsDifficultyLevelCompleted(LandData land, DifficultyLevel? difficulty)
    {
        if (difficulty is null)
        {
            VlxDebug.LogError("Invalid Difficulty");
            return false;
        }
        return CountWonLevels(land) >= CountLevelsUpTo(land, difficulty);
    }

    /// <summary>Returns the next level to win in a difficulty, or its last level if all are won; null if the difficulty isn't reached yet.</summary>
    public LevelData? GetCurrentLevel(LandData land, DifficultyLevel difficulty)
    {
        int index = CountWonLevels(land) - (CountLevelsUpTo(land, difficulty) - difficulty._Levels.Length);
        return index < 0 || !IsLandUnlocked(land) ? null : difficulty._Levels.ElementAtOrDefault(Math.Min(index, difficulty._Levels.Length - 1));
    }

    public bool IsLevelCompleted(LandData land, DifficultyLevel difficulty, LevelData level) =>
        IsDifficultyLevelCompleted(land, difficulty)
        || (GetCurrentLevel(land, difficulty) is { } current && IndexOf(difficulty, level) < IndexOf(difficulty, current));

    /// <summary>
    /// Whether the player has won at least <paramref name="levelIndex"/> levels of a land, counted through all its difficulties, and
    /// so has reached the level with that index.
    /// </summary>
    public bool HasCompletedLevel(int landIndex, int levelIndex) => GetLandProgress(landIndex) is { } progress && progress._CurrentLevelIndex >= levelIndex;

    /// <summary>Whether the selected level was won before. Assumes that all difficulties of a land have as many levels as the first.</summary>
    public bool IsLevelAlreadyPlayed(SelectedLevelInfo selected) =>
        selected._Land != null
            && selected.pLevelIndex + (selected.pDifficultyIndex * selected._Land._DifficultyLevels[0]._Levels.Length) < CountWonLevels(selected._Land);

    /// <summary>Returns the number of the player's stars: one for each completed difficulty.</summary>
    public int GetStarCollected() =>
        Lands.Where(IsLandUnlocked).Sum(land => land._DifficultyLevels.Count(difficulty => IsDifficultyLevelCompleted(land, difficulty)));

    private static PlayerProgress? Parse(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<PlayerProgress>(text, Format);
        }
        catch (JsonException failure)
        {
            VlxDebug.LogError("The player's progress can't be read. It is reset, and the old text is kept in a copy: " + failure.Message);
            GamePairData.pPairData!.RemoveByKey(DataManager.PLAYER_PROGRESS);
            GamePairData.pPairData.SetValueAndSave(DataManager.PLAYER_PROGRESS + "_Unreadable", text);
            return null;
        }
    }

    private static int IndexOf(LandData land) => Array.FindIndex(Lands, candidate => candidate._Name == land._Name);

    private static int IndexOf(DifficultyLevel difficulty, LevelData level) => Array.FindIndex(difficulty._Levels, candidate => candidate._Name == level._Name);

    private int CountWonLevels(LandData land) => GetLandProgress(land)?._CurrentLevelIndex ?? 0;

    /// <summary>Returns the number of levels up to the end of a difficulty; 0 if the land doesn't have it.</summary>
    private static int CountLevelsUpTo(LandData land, DifficultyLevel difficulty)
    {
        int index = Array.FindIndex(land._DifficultyLevels, candidate => candidate._Label == difficulty._Label);
        return land._DifficultyLevels.Take(index + 1).Sum(candidate => candidate._Levels.Length);
    }
}
