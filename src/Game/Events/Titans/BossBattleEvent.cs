namespace Brindlemoor.Events;

/// <summary>One titan's turn. It bears the titan's place in the list as its number, so it comes back with the titan.</summary>
public class BossBattleEvent : BossEvent
{
    private double? mTold;

    public BossBattleEvent(int id, DateTime start, DateTime end)
    {
        (_ID, pStartDate, pEndDate) = (id, start, end);
        BossData? data = BossBattleManager.pInstance == null ? null : BossBattleManager.pInstance.GetBossData(id);
        pLevelData = data?._LevelData;
        pRewardLadder = data?._RewardLadder ?? [];
        pEventAchievements = data?._EventAchievements ?? [];
    }

    public LevelData? pLevelData { get; }

    public List<EventReward> pRewardLadder { get; }

    public List<EventAchievement> pEventAchievements { get; }

    /// <summary>The seconds until its end.</summary>
    public double pBossBattleEventTimeLeft { get; set; }

    /// <summary>The same in words, which are only found where somebody wants to read them.</summary>
    public string pTimeLeft
    {
        get
        {
            if (mTold != pBossBattleEventTimeLeft)
            {
                mTold = pBossBattleEventTimeLeft;
                field = GameUtilities.GetTimerString(Math.Max(pBossBattleEventTimeLeft, 0), useFullFormat: true, showDays: true);
            }
            return field;
        }
    } = "";
}

/// <summary>How far the player is in an event.</summary>
public class BossEventProgress
{
    public int KillCount { get; set; }

    public int EventID { get; set; } = -1;

    /// <summary>The tiers that the player has begun.</summary>
    public List<string> _TiersAttempted { get; set; } = [];

    /// <summary>When the event began. Older records lack it.</summary>
    public DateTime? StartDate { get; set; }
}

/// <summary>When the event in which the player fought last began and ends.</summary>
public class BossEventDates
{
    public DateTime _StartDate { get; set; } = DateTime.UnixEpoch;

    public DateTime _EndDate { get; set; } = DateTime.UnixEpoch;
}

public class BossEventTokenData
{
    public int Tokens { get; set; }

    public DateTime NextFillTime { get; set; } = DateTime.UnixEpoch;

    /// <summary>How many units of each horn in the inventory have become tokens.</summary>
    public Dictionary<int, int> CountedHorns { get; set; } = [];
}

/// <summary>How a tier of the ladder is shown.</summary>
public class TierCategoryData
{
    public BossBattleTiers _Type;
    public string _Name = "";
    public Sprite? _Icon;
}
