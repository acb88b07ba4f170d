using System.Linq;

namespace Brindlemoor.Events;

// The ladder of rewards. Each of its tiers needs some more kills after the previous one.
public partial class BossBattleManager
{
    public List<TierCategoryData> _Tiers = [];

    /// <summary>Achievement task groups with the rewards for the top ranks in the leaderboard, in order of rank.</summary>
    public List<int> _LBTaskGroupIDs = [];

    /// <summary>Colours of the top ranks.</summary>
    public List<Color> _RankColor = [];
    public Color _MyRankColor = new(0f, 1f, 0f);
    public Color _DefaultColor = new(0f, 0f, 0f, 0f);

    private List<BossEvent.EventReward> pLadder => pParticipatedBossBattleEvent?.pRewardLadder ?? [];

    /// <summary>Returns the index of the highest complete tier; -1 before the first.</summary>
    public int GetEventClaimTierIndex() => CountCompleteTiers() - 1;

    /// <summary>Returns the index of the tier that the player is working on; the last one if all are complete.</summary>
    public int GetEventNextTierReachedIndex() => Math.Max(Math.Min(CountCompleteTiers(), pLadder.Count - 1), 0);

    public int GetKillsRequiredForNextTier(int currentTierIndex) => GetTotalKillsRequired(currentTierIndex) - pBossEventProgress.KillCount;

    public int GetEventTotalKills() => GetTotalKillsRequired(pLadder.Count - 1);

    public bool IsMaxKillsReached() => pBossEventProgress.KillCount >= GetEventTotalKills();

    /// <summary>Returns the achievement for this number of kills; -1 if there is none.</summary>
    public int GetEventAchievementID(int killCount) =>
        pParticipatedBossBattleEvent?.pEventAchievements.FindLast(entry => entry.KillCount <= killCount)?.AchievementID ?? -1;

    public Sprite? GetEventTierCategoryIcon(BossBattleTiers tier) => _Tiers.Find(data => data._Type == tier)?._Icon;

    public string GetEventTierCategoryName(BossBattleTiers tier) => _Tiers.Find(data => data._Type == tier)?._Name ?? "";

    /// <summary>Returns the colour of a rank; ranks count from 1.</summary>
    public Color GetRankColor(int inRank) => inRank >= 1 && inRank <= _RankColor.Count ? _RankColor[inRank - 1] : _DefaultColor;

    private int CountCompleteTiers() => Enumerable.Range(0, pLadder.Count).Count(tierIndex => GetTotalKillsRequired(tierIndex) <= pBossEventProgress.KillCount);

    private int GetTotalKillsRequired(int tierIndex) => pLadder.Take(tierIndex + 1).Sum(static reward => reward._KillRequired);
}
