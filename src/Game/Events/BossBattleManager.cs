using Brindlemoor.Battles;

namespace Brindlemoor.Events;

/// <summary>The hunt for a titan. Until there are such events, none is active.</summary>
public class BossBattleManager : Singleton<BossBattleManager>
{
    /// <summary>Names the event's high scores.</summary>
    public int _GameID;

    /// <summary>The running event; none where there is none.</summary>
    public BossEvent? pActiveBossBattleEvent { get; set; }

    /// <summary>The titan that the player fights.</summary>
    public WaveCharacterInfo? pCurrentBoss { get; set; }

    /// <summary>What the last fight brought, for the analytics.</summary>
    public Dictionary<string, object> pAnalytic_dic { get; set; } = [];

    /// <summary>The titans that the player has defeated in the event.</summary>
    public int pKillCount { get; set; }
}
