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

/// <summary>One event: a rotation of bosses, what a battle costs and who may join.</summary>
public class EventMap
{
    public BossEventType _EventType;
    public int _MinimumTokensAtEventStart;
    /// <summary>Seconds for each token.</summary>
    public int _TokenReplenishTime;
    public int _PlayTokensCost;
    public int _FriendTokensCost;
    public int _TokensCap;
    /// <summary>As in "24-12-2026 18:00".</summary>
    public string _EventStartDate = "";
    /// <summary>Hours for each boss.</summary>
    public int _EventDuration = 2;
    /// <summary>Minutes of pause before each boss.</summary>
    public int _EventGapDuration = 15;
    public LocaleString _EventDescription = new();
    public LocaleString _EventStoryText = new();
    public EntryCriteria _EntryCriteria = new();
    public List<BossData> _BossDataList = [];
    public List<BossEvent> _Events = [];
}

/// <summary>How far a player must be in the world.</summary>
public class EntryCriteria
{
    /// <summary>The land's index.</summary>
    public int _Land;
    public string _LandDisplayName = "";
    public int _Level;
}

public class BossData
{
    /// <summary>The boss is the first enemy of the first wave.</summary>
    public LevelData _LevelData = new();
    public List<BossEvent.EventReward> _RewardLadder = [];
    public List<BossEvent.EventAchievement> _EventAchievements = [];
    public string _LeaderboardBannerPath = "";
}
