using System.Linq;
using System.Text.Json;

namespace Brindlemoor.GameFlow;

/// <summary>
/// The player's way through the world. Everyone who asks gets a copy of their own, read from the saved state; who changes
/// it saves it.
/// </summary>
public partial class PlayerProgress
{
    private static readonly JsonSerializerOptions Format = new() { IncludeFields = true, RespectNullableAnnotations = true };

    /// <summary>Called when a won level was recorded.</summary>
    public static Action? OnPlayerProgressUpdated;

    /// <summary>The unlocked lands, in the order in which they were unlocked.</summary>
    public List<LandProgress> _LandsProgress = [];

    private static LandData[] Lands => GameData.pInstance!._LandData;

    /// <summary>The saved progress, or that of a new player; none while it isn't known. What can't be read is set aside.</summary>
    public static PlayerProgress? GetPlayerProgress()
    {
        if (!GamePairData.pIsReady)
        {
            return null;
        }
        if (GamePairData.pPairData!.FindByKey(DataManager.PLAYER_PROGRESS) is not { } saved || Read(saved.PairValue) is not { } progress)
        {
            return new PlayerProgress { _LandsProgress = [new LandProgress()] };
        }
        progress.UnlockNewLand();
        return progress;
    }

    /// <summary>Keeps the progress, and sends it at once where asked.</summary>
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

    /// <summary>The land's record; none while it is locked.</summary>
    public LandProgress? GetLandProgress(LandData land) => GetLandProgress(IndexOf(land));

    public LandProgress? GetLandProgress(int landIndex) => _LandsProgress.Find(progress => progress._LandIndex == landIndex);

    public bool IsLandUnlocked(LandData land) => GetLandProgress(land) is not null;

    /// <summary>The farthest unlocked land.</summary>
    public LandData? GetCurrentLand() =>
        _LandsProgress.Count == 0 ? null : Lands.ElementAtOrDefault(_LandsProgress.Max(progress => progress._LandIndex));

    /// <summary>The difficulty that the player is in; none when the land is finished.</summary>
    public DifficultyLevel? GetCurrentDifficulty(LandData land) =>
        Array.Find(land._DifficultyLevels, difficulty => LevelsWon(land) < LevelsThrough(land, difficulty));

    public bool IsLandCompleted(LandData land) => GetCurrentDifficulty(land) is null;

    public bool IsDifficultyLevelCompleted(LandData land, DifficultyLevel? difficulty)
    {
        if (difficulty is null)
        {
            VlxDebug.LogError("Invalid Difficulty");
            return false;
        }
        return LevelsWon(land) >= LevelsThrough(land, difficulty);
    }

    /// <summary>The level of a difficulty that the player is at: the last one when all are won, none before the difficulty is reached.</summary>
    public LevelData? GetCurrentLevel(LandData land, DifficultyLevel difficulty)
    {
        int index = LevelsWon(land) - (LevelsThrough(land, difficulty) - difficulty._Levels.Length);
        return index < 0 || !IsLandUnlocked(land) ? null : difficulty._Levels.ElementAtOrDefault(Math.Min(index, difficulty._Levels.Length - 1));
    }

    /// <summary>Whether a level was won.</summary>
    public bool IsLevelCompleted(LandData land, DifficultyLevel difficulty, LevelData level) =>
        IsDifficultyLevelCompleted(land, difficulty)
        || (GetCurrentLevel(land, difficulty) is { } current && IndexOf(difficulty, level) < IndexOf(difficulty, current));

    /// <summary>Whether a level, counted through the land, was reached.</summary>
    public bool HasCompletedLevel(int landIndex, int levelIndex) => GetLandProgress(landIndex) is { } progress && progress._CurrentLevelIndex >= levelIndex;

    /// <summary>Whether the selected level was won before. All difficulties of a land are taken to be as long as its first.</summary>
    public bool IsLevelAlreadyPlayed(SelectedLevelInfo selected) =>
        selected._Land != null && selected.pLevelIndex + (selected.pDifficultyIndex * selected._Land._DifficultyLevels[0]._Levels.Length) < LevelsWon(selected._Land);

    /// <summary>The player's stars: one for every completed difficulty.</summary>
    public int GetStarCollected() =>
        Lands.Where(IsLandUnlocked).Sum(land => land._DifficultyLevels.Count(difficulty => IsDifficultyLevelCompleted(land, difficulty)));

    private static PlayerProgress? Read(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<PlayerProgress>(text, Format);
        }
        catch (JsonException failure)
        {
            VlxDebug.LogError("The player's progress can't be read and was set aside: " + failure.Message);
            GamePairData.pPairData!.RemoveByKey(DataManager.PLAYER_PROGRESS);
            GamePairData.pPairData.SetValueAndSave(DataManager.PLAYER_PROGRESS + "_Unreadable", text);
            return null;
        }
    }

    private static int IndexOf(LandData land) => Array.FindIndex(Lands, candidate => candidate._Name == land._Name);

    private static int IndexOf(DifficultyLevel difficulty, LevelData level) => Array.FindIndex(difficulty._Levels, candidate => candidate._Name == level._Name);

    private int LevelsWon(LandData land) => GetLandProgress(land)?._CurrentLevelIndex ?? 0;

    /// <summary>The number of levels up to the end of a difficulty; 0 for one that the land doesn't have.</summary>
    private static int LevelsThrough(LandData land, DifficultyLevel difficulty)
    {
        int index = Array.FindIndex(land._DifficultyLevels, candidate => candidate._Label == difficulty._Label);
        return land._DifficultyLevels.Take(index + 1).Sum(candidate => candidate._Levels.Length);
    }
}
