using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.GameFlow;

public partial class PlayerProgress
{
    /// <summary>How long a won level waits for the services, which go on without it.</summary>
    private const float ANSWER_TIMEOUT = 10f;

    /// <summary>Records a won level of a land; a finished land stays as it is.</summary>
    public void UpdateLandProgress(LandData land, bool syncToServer)
    {
        if (GetLandProgress(land) is not { } progress || GetCurrentDifficulty(land) is not { } difficulty)
        {
            return;
        }
        progress._CurrentLevelIndex++;
        bool isCompleted = IsDifficultyLevelCompleted(land, difficulty);
        if (isCompleted)
        {
            OnDifficultyCompleted(land, difficulty, progress._LandIndex);
        }
        // Saved first: the report of the stars may fail or stay without an answer.
        SavePlayerProgress(syncToServer);
        if (syncToServer)
        {
            // While nothing is known of the chest, the map reports the star later.
            bool isChestKnown = RedeemableAchievements.FindAchievementInfo(GameData.pInstance!._WorldStarsAchievementTaskGroupId) is not null;
            AnnounceWhenKept(isCompleted && isChestKnown && HasUncountedStars() ? NameStar(land, difficulty) : null);
        }
        else
        {
            OnPlayerProgressUpdated?.Invoke();
        }
    }

    /// <summary>Puts the player at a level of a land, with all lands before it finished.</summary>
    public void UpdateLandProgress(int levelIndex, int landIndex)
    {
        _LandsProgress.Clear();
        for (int i = 0; i <= landIndex; i++)
        {
            _LandsProgress.Add(new LandProgress { _LandIndex = i, _CurrentLevelIndex = i == landIndex ? levelIndex : Lands[i].AllLevels.Count() });
        }
    }

    /// <summary>Unlocks the next land for a player who is past the first difficulty of the present one.</summary>
    private void UnlockNewLand()
    {
        LandData? land = GetCurrentLand();
        if (land == null || _LandsProgress.Count >= Lands.Length)
        {
            return;
        }
        DifficultyLevel? difficulty = GetCurrentDifficulty(land);
        if (difficulty is null || difficulty != land._DifficultyLevels[0])
        {
            _LandsProgress.Add(new LandProgress { _LandIndex = _LandsProgress.Count });
        }
    }

    private void OnDifficultyCompleted(LandData land, DifficultyLevel difficulty, int landIndex)
    {
        if (landIndex == 0 && AchievementManager.pInstance != null)
        {
            AchievementManager.pInstance.SetAchievement(AchievementType.COMPLETE_LAND);
        }
        int next = landIndex + 1;
        if (difficulty == land._DifficultyLevels[0] && next < Lands.Length && GetLandProgress(next) is null)
        {
            _LandsProgress.Add(new LandProgress { _LandIndex = next });
        }
    }

    /// <summary>Announces the won level when its saving, and the report of a new star, have ended in any way or taken too long.</summary>
    private static void AnnounceWhenKept(string? newStar)
    {
        int awaited = newStar is null ? 1 : 2;
        PairData.SaveAll(_ => OnAnswer());
        if (newStar is not null)
        {
            UserAchievementTask.Set(GameData.pInstance!._WorldStarsAchievementTaskId, newStar, displayRewards: false, achievementInfoID: 0, (_, _, _) => OnAnswer(), userdata: null);
        }
        if (awaited > 0)
        {
            CoroutineRunner.RunCoroutine(GoOnWithoutAnswer());
        }

        void OnAnswer()
        {
            awaited--;
            if (awaited == 0)
            {
                OnPlayerProgressUpdated?.Invoke();
            }
        }

        IEnumerator GoOnWithoutAnswer()
        {
            yield return Wait.UnscaledSeconds(ANSWER_TIMEOUT);
            if (awaited > 0)
            {
                awaited = 0;
                OnPlayerProgressUpdated?.Invoke();
            }
        }
    }
}
