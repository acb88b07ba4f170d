namespace Brindlemoor.Battles;

/// <summary>What comes of a battle: a first victory is recorded, the loot is the player's, and the hub follows.</summary>
internal static class BattleResult
{
    public static void Apply(bool won, SelectedLevelInfo info, List<LootRarity> loot)
    {
        if (won)
        {
            CommonInventoryData inventory = CommonInventoryData.pInstance!;
            loot.ForEach(box => inventory.AddItem(box._ItemID, 1));
            inventory.Save();
            RecordVictory(info);
        }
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
        if (GameManager.pGameMode == GameMode.NORMAL && info._Land != null && info is { _Difficulty: { } difficulty, _Level: { } level }
            && PlayerProgress.GetPlayerProgress() is { } progress && !progress.IsLevelCompleted(info._Land, difficulty, level))
        {
            progress.UpdateLandProgress(info._Land, syncToServer: true);
        }
    }
}
