using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.GameFlow;

// The services count the player's stars for the world's chest. Each star is reported by its name, so that it counts once
// however often it is reported.
public partial class PlayerProgress
{
    /// <summary>Whether the player has stars that the services, as far as they have told, don't know of.</summary>
    public static bool HasUncountedStars() =>
        GetPlayerProgress() is { } progress && progress.GetStarCollected() is > 0 and var stars
        && !(RedeemableAchievements.FindAchievementInfo(GameData.pInstance!._WorldStarsAchievementTaskGroupId) is { } counted && counted.pCounter >= stars);

    /// <summary>Reports all stars once more. The callback is called when that has ended in any way.</summary>
    public static void ReportStars(Action then)
    {
        AchievementTask[] stars = GetPlayerProgress() is not { } progress ? [] :
        [
            .. from land in Lands
               from difficulty in land._DifficultyLevels
               where progress.IsLandUnlocked(land) && progress.IsDifficultyLevelCompleted(land, difficulty)
               select new AchievementTask(GameData.pInstance!._WorldStarsAchievementTaskId, NameStar(land, difficulty), 0, 0, AchievementOwner.USER),
        ];
        int waiting = stars.Length;
        if (waiting == 0)
        {
            then();
            return;
        }
        UserAchievementTask.Set(
            stars,
            displayRewards: false,
            (_, _, _) =>
            {
                waiting--;
                if (waiting == 0)
                {
                    then();
                }
            },
            userdata: null);
    }

    private static string NameStar(LandData land, DifficultyLevel difficulty) => $"{IndexOf(land)}/{Array.IndexOf(land._DifficultyLevels, difficulty)}";
}
