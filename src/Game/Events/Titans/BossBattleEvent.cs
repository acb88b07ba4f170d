namespace Brindlemoor.Events;

/// <summary>The event of one titan. Its id is the titan's index in the list, so the same id is used again each time the titan returns.</summary>
public class BossBattleEvent : BossEvent
{
    private double? mFormattedTimeLeft;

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

    /// <summary>Seconds until the event ends.</summary>
    public double pBossBattleEventTimeLeft => ServerTime.GetSecondsLeft(pEndDate);

    /// <summary>The time left as text. It is formatted again only when it is read after a change.</summary>
    public string pTimeLeft
    {
        get
        {
            double secondsLeft = pBossBattleEventTimeLeft;
            if (mFormattedTimeLeft != secondsLeft)
            {
                mFormattedTimeLeft = secondsLeft;
                field = GameUtilities.GetTimerString(secondsLeft, useFullFormat: true, showDays: true);
            }
            return field;
        }
    } = "";
}

/// <summary>The player's progress in an event.</summary>
public class BossEventProgress
{
    public int KillCount { get; set; }

    public int EventID { get; set; } = -1;

    /// <summary>The tiers of the ladder that the player has begun.</summary>
    public List<string> _TiersAttempted { get; set; } = [];

    /// <summary>Start of the event; null in older records.</summary>
    public DateTime? StartDate { get; set; }
}

/// <summary>Start and end of the event in which the player last fought.</summary>
public class BossEventDates
{
    public DateTime _StartDate { get; set; } = DateTime.UnixEpoch;

    public DateTime _EndDate { get; set; } = DateTime.UnixEpoch;
}

public class BossEventTokenData
{
    public int Tokens { get; set; }

    public DateTime NextFillTime { get; set; } = DateTime.UnixEpoch;

    /// <summary>For each horn item, the number of units that were already turned into tokens.</summary>
    public Dictionary<int, int> CountedHorns { get; set; } = [];
}

/// <summary>Name and icon of a tier in the ladder.</summary>
public class TierCategoryData
{
    public BossBattleTiers _Type;
    public string _Name = "";
    public Sprite? _Icon;
}
