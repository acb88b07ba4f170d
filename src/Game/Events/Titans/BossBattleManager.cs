using Brindlemoor.Battles;

namespace Brindlemoor.Events;

/// <summary>The hunt for a titan, which begins anew without end: one titan after another, each for some hours.</summary>
public partial class BossBattleManager : Singleton<BossBattleManager>
{
    /// <summary>Names the event's high scores.</summary>
    public int _GameID = 125;

    /// <summary>The running event; none where there is none.</summary>
    public BossBattleEvent? pActiveBossBattleEvent { get; set; }

    /// <summary>The event that the player has opened or joined last.</summary>
    public BossBattleEvent? pParticipatedBossBattleEvent { get; set; }

    public BossEventProgress pBossEventProgress { get; set; } = new();

    /// <summary>What the last fight brought, for the analytics.</summary>
    public Dictionary<string, object> pAnalytic_dic { get; set; } = [];

    public int pPlayTokensCost => 0;

    public int pEventFriendTokensCost => 0;

    public bool IsBossBattleEventActive() => false;

    /// <summary>The titan that the player fights.</summary>
    public WaveCharacterInfo? GetCurrentBoss() => null;

    /// <summary>The achievement that is reported for so many kills; -1 where there is none.</summary>
    public int GetEventAchievementID(int killCount) => -1;

    /// <summary>A titan was defeated.</summary>
    public void UpdateBossBattleKillCounts()
    {
    }

    public void SetBossBattleAnalytics(string result)
    {
    }

    /// <summary>The hub's way to the titan.</summary>
    public void OnMonsterButtonClicked()
    {
    }
}

/// <summary>How far the player is in an event.</summary>
public class BossEventProgress
{
    public int KillCount { get; set; }

    public int EventID { get; set; } = -1;

    public List<string> _TiersAttempted { get; set; } = [];
}

/// <summary>One titan's turn.</summary>
public partial class BossBattleEvent : BossEvent;
