/*
 * Leaves a finished battle: Apply takes the loot, records a victory, and passes GoToHub to the
 * opening of the boxes as the step that follows it.
 */
using Brindlemoor.Screens;

namespace Brindlemoor.Battles;

/// <summary>What comes of a battle: a first victory is recorded, the loot is the player's and is opened, and the hub follows.</summary>
internal static class BattleResult
{
    public static void Apply(bool won, SelectedLevelInfo info, List<LootRarity> loot)
    {
        // A defeat passes an empty list, so both outcomes reach the hub by the same path.
        LootOpening boxes = LootOpening.Take(won ? loot : []);
        if (won)
        {
            RecordVictory(info);
        }
        boxes.Open(() => GoToHub(info));
    }

    private static void GoToHub(SelectedLevelInfo info)
    {
        StateManager hub = StateManager.pInstance!;
        if (info._Land == null)
        {
            hub.SetState(HubState.MAIN);
        }
        else
        {
            hub.SetState(HubState.LEVEL_SELECTION, info._Land);
        }
    }

    private static void RecordVictory(SelectedLevelInfo info)
    {
        // UpdateLandProgress is given the land but not the level, so levels completed earlier have
        // to be excluded here.
        if (GameManager.pGameMode == GameMode.NORMAL && info._Land != null && info is { _Difficulty: { } difficulty, _Level: { } level }
            && PlayerProgress.GetPlayerProgress() is { } progress && !progress.IsLevelCompleted(info._Land, difficulty, level))
        {
            progress.UpdateLandProgress(info._Land, syncToServer: true);
        }
    }
}
