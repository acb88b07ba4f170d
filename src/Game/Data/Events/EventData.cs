namespace Brindlemoor.Events;

/// <summary>The events in which players hunt bosses.</summary>
public class EventData : DesignAsset
{
    public List<EventMap> _EventList = [];
}

public enum BossEventType
{
    SOLO_EVENT,
}

/// <summary>One event: its sequence of bosses, the cost of a battle and the requirements for joining.</summary>
public class EventMap
{
    public BossEventType _EventType;
    public int _MinimumTokensAtEventStart;
    /// <summary>Seconds until the player gets another token.</summary>
    public int _TokenReplenishTime;
    public int _PlayTokensCost;
    public int _FriendTokensCost;
    public int _TokensCap;
    /// <summary>For example "24-12-2026 18:00".</summary>
    public string _EventStartDate = "";
    /// <summary>Hours for which each boss can be fought.</summary>
    public int _EventDuration = 2;
    /// <summary>Minutes of pause before each boss.</summary>
    public int _EventGapDuration = 15;
    public LocaleString _EventDescription = new();
    public LocaleString _EventStoryText = new();
    public EntryCriteria _EntryCriteria = new();
    public List<BossData> _BossDataList = [];
    public List<BossEvent> _Events = [];
}

/// <summary>The progress that a player needs to join.</summary>
public class EntryCriteria
{
    /// <summary>Index of the land.</summary>
    public int _Land;
    public string _LandDisplayName = "";
    public int _Level;
}

public class BossData
{
    /// <summary>Level in which the boss is fought; the boss is the first enemy of the first wave.</summary>
    public LevelData _LevelData = new();
    public List<BossEvent.EventReward> _RewardLadder = [];
    public List<BossEvent.EventAchievement> _EventAchievements = [];
    public string _LeaderboardBannerPath = "";
}
