using Brindlemoor.Creatures;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Marks tutorials as complete that the player can no longer reach. Each one is offered at one point only, and an incomplete one
/// would block what comes after it.
/// </summary>
internal static class PassedTutorials
{
    /// <summary>Keys of the tutorials, with the number of won levels after which they are no longer offered.</summary>
    private static readonly (int LevelsWon, Func<GameData, string> Key)[] Lessons =
    [
        (1, static data => data._LevelFTUEKey),
        (1, static data => data._LevelSelectTutorialKey),
        (2, static data => data._TrainingTutorialKey),
        (3, static data => data._EvolveTutorialKey),
        (4, static data => data._SummonsTutorialTutorialKey),
    ];

    public static void MarkCompleted()
    {
        GameData data = GameData.pInstance!;
        PlayerProgress? progress = PlayerProgress.GetPlayerProgress();
        bool isChanged = false;
        foreach ((int levelsWon, Func<GameData, string> key) in Lessons)
        {
            if (progress?.HasCompletedLevel(0, levelsWon) == true)
            {
                isChanged |= UserState.AddTutorial(key(data), updateServer: false);
            }
        }
        // The first creature hatches after the first battle, so a player who has one has completed that battle.
        if (LevelFUEManager.pIsWon || !CustomizationManager.pIsFirstCreationNext)
        {
            isChanged |= UserState.AddTutorial(data._LevelFTUEKey, updateServer: false);
        }
        if (isChanged)
        {
            UserState.Save();
        }
    }
}
