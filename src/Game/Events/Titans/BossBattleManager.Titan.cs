using Brindlemoor.Battles;

namespace Brindlemoor.Events;

// The titan of the event: it grows by a level each time it is defeated.
public partial class BossBattleManager
{
    /// <summary>Kept on the device once the player has read how it all began.</summary>
    private const string SOLO_EVENT = nameof(BossEventType.SOLO_EVENT);

    /// <summary>What the last fight brought, for the analytics.</summary>
    public Dictionary<string, object> pAnalytic_dic { get; set; } = [];

    /// <summary>The titan that the player fights, as the tables have it.</summary>
    public WaveCharacterInfo? GetCurrentBoss() => GetBoss(pParticipatedBossBattleEvent?.pLevelData);

    public static WaveCharacterInfo? GetBoss(LevelData? level) => level?._Waves is [{ _Characters: [var boss, ..] }, ..] ? boss : null;

    /// <summary>The titan as strong as it is by now.</summary>
    public CharacterData? GetBossBattleCharacterData() =>
        GetCurrentBoss() is { } boss ? CharacterData.GetDataForCharacterIndex(boss._Id, boss._Level + pBossEventProgress.KillCount, StarLevel.STAR_1, abilityLevel: 1) : null;

    /// <summary>The path of the titan's large picture, which is named after the titan and its element.</summary>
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

    public bool IsBossBattleEventStoryNotified() => pActiveBossBattleEvent is not null && Runtime.Current.Store.GetInt(SOLO_EVENT, 0) == 1;

    public void BossBattleEventStoryNotified() => Runtime.Current.Store.SetInt(SOLO_EVENT, 1);

    /// <summary>Reports a fight. It can still be told after the battle: the way there keeps its parameters.</summary>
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
