using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>One tier of the ladder, with the kills it needs and its rewards.</summary>
public class UISoloTitanRewardTier : UIWidget
{
    private const string PUMP = "Pump";

    public UIWidget _TierCategoryIcon;
    public UIWidget _TierCategoryName;
    public UIWidget _TierKillsRequired;
    public List<UISoloTitanEventRewardItem> _TierReward = [];

    /// <summary>Parent of the ladder's parts, one for each kill.</summary>
    public UIWidget _Ladder;
    public UIWidget _LadderPart;
    public Color _LadderProgressColor = new(0f, 1f, 0f);
    public GraphPlayer? _TierAnimator;

    /// <summary>Number of rewards shown so far.</summary>
    private int countItems;

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    public void SetUpTierWidget(BossEvent.EventReward reward)
    {
        _TierCategoryIcon.pSprite = pEvents.GetEventTierCategoryIcon(reward.Tier);
        _TierCategoryName.pText = pEvents.GetEventTierCategoryName(reward.Tier);
        _TierKillsRequired.pText = $"{reward._KillRequired}";
        countItems = 0;
        ItemData.Load(reward._RewardBundleID, (id, bundle, _) =>
        {
            if (bundle is null)
            {
                VlxDebug.LogError($"Bundle {id}, the reward of tier {reward.Tier}, doesn't exist.");
                return;
            }
            foreach (int item in bundle.GetBundledItems() ?? [])
            {
                ItemData.Load(item, (_, content, _) => ShowReward(item, content, bundle));
            }
        });
    }

    /// <summary>
    /// Creates a part for each kill of the tier. <paramref name="ladderCount"/> counts the parts from the top of the ladder, so the
    /// lowest ones are coloured first.
    /// </summary>
    public void ShowLadder(int count, ref int ladderCount)
    {
        int missing = pEvents.GetEventTotalKills() - pEvents.pBossEventProgress.KillCount;
        for (int i = 0; i < count; i++)
        {
            UIWidget part = _LadderPart.Duplicate();
            _Ladder.AddWidget(part);
            part.pLocalScale = Vector3.One;
            part.Owner.IsActive = true;
            if (++ladderCount > missing)
            {
                part.pColor = _LadderProgressColor;
            }
        }
    }

    /// <summary>Starts or ends the highlight of a tier that was just reached.</summary>
    public void Highlight(bool on, Color color)
    {
        pColor = color;
        if (_TierAnimator != null)
        {
            _TierAnimator.SetBool(PUMP, on);
        }
    }

    private void ShowReward(int id, ItemData? item, ItemData bundle)
    {
        if (item is null)
        {
            VlxDebug.LogError($"Item {id} in bundle {bundle.ItemID} doesn't exist.");
        }
        else if (this != null && countItems < _TierReward.Count)
        {
            _TierReward[countItems++].Show(item, bundle);
        }
    }
}
