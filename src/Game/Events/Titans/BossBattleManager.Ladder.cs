using System.Linq;

namespace Brindlemoor.Events;

// The ladder of rewards: every rung takes some more kills than those before it.
public partial class BossBattleManager
{
    public List<TierCategoryData> _Tiers = [];

    /// <summary>The task groups with the rewards for the best in the list of scores, in order of rank.</summary>
    public List<int> _LBTaskGroupIDs = [];

    /// <summary>The colours of the first ranks.</summary>
    public List<Color> _RankColor = [];
    public Color _MyRankColor = new(0f, 1f, 0f);
    public Color _DefaultColor = new(0f, 0f, 0f, 0f);

    private List<BossEvent.EventReward> pLadder => pParticipatedBossBattleEvent?.pRewardLadder ?? [];

    /// <summary>The highest rung that is complete; -1 before the first.</summary>
    public int GetEventClaimTierIndex() => CountCompleteTiers() - 1;

    /// <summary>The rung at which the player is; the last one when all are complete.</summary>
    public int GetEventNextTierReachedIndex() => Math.Max(Math.Min(CountCompleteTiers(), pLadder.Count - 1), 0);

    public int GetKillsRequiredForNextTier(int currentTierIndex) => KillsThrough(currentTierIndex) - pBossEventProgress.KillCount;

    public int GetEventTotalKills() => KillsThrough(pLadder.Count - 1);

    public bool IsMaxKillsReached() => pBossEventProgress.KillCount >= GetEventTotalKills();

    /// <summary>The achievement that is reported for so many kills; -1 where there is none.</summary>
    public int GetEventAchievementID(int killCount) =>
        pParticipatedBossBattleEvent?.pEventAchievements.FindLast(entry => entry.KillCount <= killCount)?.AchievementID ?? -1;

    public Sprite? GetEventTierCategoryIcon(BossBattleTiers tier) => _Tiers.Find(data => data._Type == tier)?._Icon;

    public string GetEventTierCategoryName(BossBattleTiers tier) => _Tiers.Find(data => data._Type == tier)?._Name ?? "";

    /// <summary>The colour of a rank, counted from 1.</summary>
    public Color GetRankColor(int inRank) => inRank >= 1 && inRank <= _RankColor.Count ? _RankColor[inRank - 1] : _DefaultColor;

    private int CountCompleteTiers() => Enumerable.Range(0, pLadder.Count).Count(rung => KillsThrough(rung) <= pBossEventProgress.KillCount);

    private int KillsThrough(int rung) => pLadder.Take(rung + 1).Sum(static reward => reward._KillRequired);
}
