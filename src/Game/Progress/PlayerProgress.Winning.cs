using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.GameFlow;

public partial class PlayerProgress
{
    /// <summary>Seconds to wait for the server before a won level is announced anyway.</summary>
    private const float RESPONSE_TIMEOUT_SECONDS = 10f;

    /// <summary>Adds a won level to the progress in a land. Does nothing if the land is locked or completed.</summary>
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
        // Saved first, because the report of the star may fail or get no response.
        SavePlayerProgress(syncToServer);
        if (syncToServer)
        {
            // If the chest's data isn't loaded yet, the world map reports the star later.
            bool isChestKnown = RedeemableAchievements.FindAchievementInfo(GameData.pInstance!._WorldStarsAchievementTaskGroupId) is not null;
            AnnounceWhenSaved(isCompleted && isChestKnown && HasUncountedStars() ? GetStarName(land, difficulty) : null);
        }
        else
        {
            OnPlayerProgressUpdated?.Invoke();
        }
    }

    /// <summary>Sets the progress to a level of a land, with all earlier lands completed.</summary>
    public void UpdateLandProgress(int levelIndex, int landIndex)
    {
        _LandsProgress.Clear();
        for (int i = 0; i <= landIndex; i++)
        {
            _LandsProgress.Add(new LandProgress { _LandIndex = i, _CurrentLevelIndex = i == landIndex ? levelIndex : Lands[i].AllLevels.Count() });
        }
    }

    /// <summary>Unlocks the next land if the player has completed the first difficulty of the current one.</summary>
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
            AchievementManager.pInstance.SetAchievement(AchievementType.COMPLETE_LAND, GetStarName(land, difficulty));
            // Stored before the progress is saved, because a completed difficulty is never reported again.
            Outbox.Store(all: true);
        }
        int next = landIndex + 1;
        if (difficulty == land._DifficultyLevels[0] && next < Lands.Length && GetLandProgress(next) is null)
        {
            _LandsProgress.Add(new LandProgress { _LandIndex = next });
        }
    }

    /// <summary>Calls <see cref="OnPlayerProgressUpdated"/> when saving, and the report of a new star, have ended or timed out.</summary>
    private static void AnnounceWhenSaved(string? newStar)
    {
        int pendingResponses = newStar is null ? 1 : 2;
        PairData.SaveAll(_ => OnResponse());
        if (newStar is not null)
        {
            UserAchievementTask.Set(
                GameData.pInstance!._WorldStarsAchievementTaskId,
                newStar,
                displayRewards: false,
                achievementInfoID: 0,
                (_, _, _) => OnResponse(),
                userdata: null);
        }
        if (pendingResponses > 0)
        {
            CoroutineRunner.RunCoroutine(ContinueAfterTimeout());
        }

        void OnResponse()
        {
            pendingResponses--;
            if (pendingResponses == 0)
            {
                OnPlayerProgressUpdated?.Invoke();
            }
        }

        IEnumerator ContinueAfterTimeout()
        {
            yield return Wait.UnscaledSeconds(RESPONSE_TIMEOUT_SECONDS);
            if (pendingResponses > 0)
            {
                pendingResponses = 0;
                OnPlayerProgressUpdated?.Invoke();
            }
        }
    }
}
