using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.GameFlow;

// The server counts the player's stars for the world's chest. Each star is reported under its own name, so that repeated reports
// count once.
public partial class PlayerProgress
{
    /// <summary>Whether the player has more stars than the server has counted, according to the last loaded achievements.</summary>
    public static bool HasUncountedStars() =>
        GetPlayerProgress() is { } progress && progress.GetStarCollected() is > 0 and var stars
        && !(RedeemableAchievements.FindAchievementInfo(GameData.pInstance!._WorldStarsAchievementTaskGroupId) is { } counted && counted.pCounter >= stars);

    /// <summary>Reports all stars again. The callback is called when all reports have ended, successfully or not.</summary>
    public static void ReportStars(Action onCompleted)
    {
        AchievementTask[] stars = GetPlayerProgress() is not { } progress ? [] :
        [
            .. from land in Lands
               from difficulty in land._DifficultyLevels
               where progress.IsLandUnlocked(land) && progress.IsDifficultyLevelCompleted(land, difficulty)
               select new AchievementTask(GameData.pInstance!._WorldStarsAchievementTaskId, GetStarName(land, difficulty), 0, 0, AchievementOwner.USER),
        ];
        int pendingReports = stars.Length;
        if (pendingReports == 0)
        {
            onCompleted();
            return;
        }
        UserAchievementTask.Set(
            stars,
            displayRewards: false,
            (_, _, _) =>
            {
                pendingReports--;
                if (pendingReports == 0)
                {
                    onCompleted();
                }
            },
            userdata: null);
    }

    private static string GetStarName(LandData land, DifficultyLevel difficulty) => $"{IndexOf(land)}/{Array.IndexOf(land._DifficultyLevels, difficulty)}";
}
