using Brindlemoor.Creatures;

namespace Brindlemoor.GameFlow;

/// <summary>Each lesson is offered at one time only. Whoever is past it counts as through with it, or would be kept from what comes after.</summary>
internal static class PastLessons
{
    /// <summary>The lessons by the number of levels that somebody has won who is past them.</summary>
    private static readonly (int LevelsWon, Func<GameData, string> Key)[] Lessons =
    [
        (1, static data => data._LevelFTUEKey),
        (1, static data => data._LevelSelectTutorialKey),
        (2, static data => data._TrainingTutorialKey),
        (3, static data => data._EvolveTutorialKey),
        (4, static data => data._SummonsTutorialTutorialKey),
    ];

    /// <summary>Notes what the player is past.</summary>
    public static void Settle()
    {
        GameData data = GameData.pInstance!;
        PlayerProgress? progress = PlayerProgress.GetPlayerProgress();
        bool isNew = false;
        foreach ((int levelsWon, Func<GameData, string> key) in Lessons)
        {
            if (progress?.HasCompletedLevel(0, levelsWon) == true)
            {
                isNew |= UserState.AddTutorial(key(data), updateServer: false);
            }
        }
        // The first creature hatches after the first battle.
        if (LevelFUEManager.pIsWon || !CustomizationManager.pIsFirstCreationNext)
        {
            isNew |= UserState.AddTutorial(data._LevelFTUEKey, updateServer: false);
        }
        if (isNew)
        {
            UserState.Save();
        }
    }
}
