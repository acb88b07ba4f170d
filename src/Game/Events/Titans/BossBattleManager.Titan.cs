using Brindlemoor.Battles;

namespace Brindlemoor.Events;

// The titan of the event, which gains a level each time it is defeated.
public partial class BossBattleManager
{
    /// <summary>Gems and coins won in the last fight, for the analytics.</summary>
    public Dictionary<string, object> pAnalytic_dic { get; set; } = [];

    /// <summary>Key in the device's settings that is set once this player has read the story of the event.</summary>
    private static string StoryKey => BossEventType.SOLO_EVENT + UserInfo.pInstance?.UserID;

    /// <summary>Returns the titan that the player fights, as set in the design data.</summary>
    public WaveCharacterInfo? GetCurrentBoss() => GetBoss(pParticipatedBossBattleEvent?.pLevelData);

    public static WaveCharacterInfo? GetBoss(LevelData? level) => level?._Waves is [{ _Characters: [var boss, ..] }, ..] ? boss : null;

    /// <summary>Returns the titan at its current level.</summary>
    public CharacterData? GetBossBattleCharacterData() =>
        GetCurrentBoss() is { } boss
            ? CharacterData.GetDataForCharacterIndex(boss._Id, boss._Level + pBossEventProgress.KillCount, StarLevel.STAR_1, abilityLevel: 1)
            : null;

    /// <summary>Returns the path of the titan's large image, which is named after the titan and its element.</summary>
    public string GetBossBattleCoverImage()
    {
        if (GetBossBattleCharacterData() is not { } titan)
        {
            return "";
        }
        string name = (titan.pName.Replace(" ", "") + "cursed" + titan.pElementType + "battlepose").ToLowerInvariant();
        return $"RS_DATA/{name}/{name}";
    }

    public string? GetBossBattleTimeLeft() => pActiveBossBattleEvent?.pTimeLeft;

    public bool IsBossBattleEventStoryNotified() => pActiveBossBattleEvent is not null && Runtime.Current.Store.GetInt(StoryKey, 0) == 1;

    public void BossBattleEventStoryNotified() => Runtime.Current.Store.SetInt(StoryKey, 1);

    /// <summary>Reports a fight to the analytics. This also works after the battle, because the state's parameters are still available.</summary>
    public void SetBossBattleAnalytics(string result)
    {
        if (StateManager.FindParam<BattleConfig>() is not { } config)
        {
            return;
        }
        AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_COMPLETE, "BOSS_BATTLE", new Dictionary<string, object>
        {
            ["EVENT_ID"] = pActiveBossBattleEvent?._ID ?? -1,
            ["KILL_COUNT"] = pBossEventProgress.KillCount + (result == "WIN" ? 1 : 0),
            ["FRIENDS_POWER"] = config._AdditionalMember is null ? 0 : UICharacterInventory.mFriendPower,
            ["PARTY_POWER"] = UICharacterInventory.mPartyPower,
            ["SESSION_TIME"] = ServerTime.pCurrentTime - SoloTitanPreBattleState.pBattleStartTime,
            ["RESULT"] = result,
        });
    }
}
