using Brindlemoor.Items;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Lists what a mission, a challenge or an achievement brings.</summary>
public class UIRewardsPreview : UIWidget
{
    public UIWidget _RewardItemsParent;

    /// <summary>Has the rewards from other games of the house, where they stand apart.</summary>
    public UIWidget? _RewardWumbleParent;
    public UIWidget _RewardItemTemplate;
    public Sprite? _CoinIcon;
    public Sprite? _GemsIcon;
    public Sprite? _LootBoxIcon;

    /// <summary>Points for the large box.</summary>
    public Sprite? _BadgeIcon;

    public bool pHasRewards { get; private set; }

    public void SetUpDailyTask(DailyMissionTask mission)
    {
        AchievementTaskInfo? info = mission._TaskData is { } row ? RedeemableAchievements.FindAchievementInfo(row._AchievementTaskGroupId) : null;
        SetUpUI(
            info is null ? null : info.pRewards ?? GetWaiting(info.pAchievementTaskGroupID) ?? [],
            mission._TaskData?._AchievementPoints ?? 0);
    }

    public void SetUpAchievement(AchievementTitleInfo entry)
    {
        AchievementTaskInfo? info = RedeemableAchievements.FindAchievementInfo(entry._ID);
        SetUpUI(info is null ? null : GetWaiting(entry._ID) ?? info.pRewards, entry._LootBoxXp);
    }

    /// <summary>The reward that waits and would be fetched next.</summary>
    private static AchievementTaskReward[]? GetWaiting(int group) =>
        RedeemableAchievements.FindWaitingReward(group)?._AchievementRewards;

    private void SetUpUI(AchievementTaskReward[]? rewards, int points)
    {
        _RewardItemsParent.ClearChildren();
        if (_RewardWumbleParent != null)
        {
            _RewardWumbleParent.ClearChildren();
        }
        pHasRewards = rewards is not null;
        pVisible = pHasRewards;
        if (rewards is null)
        {
            return;
        }
        if (points > 0)
        {
            Add(_RewardItemsParent, _BadgeIcon, points);
        }
        foreach (AchievementTaskReward reward in rewards)
        {
            if (reward.ItemID is { } item)
            {
                ItemData.Load(item, (_, data, _) => ShowItem(reward, data));
            }
            else
            {
                Add(_RewardItemsParent, reward.PointTypeID switch
                {
                    RewardType.Coins => _CoinIcon,
                    RewardType.VCash => _GemsIcon,
                    RewardType.Item => _LootBoxIcon,
                    _ => _BadgeIcon,
                }, reward.RewardQuantity);
            }
        }
    }

    private void ShowItem(AchievementTaskReward reward, ItemData? item)
    {
        if (item is null)
        {
            VlxDebug.LogWarning("GetItems call failed!");
        }
        if (this == null || item is null)
        {
            return;
        }
        bool isApart = item.HasCategory(ItemCategory.WUMBLES_REWARD);
        UIWidget widget = Add(isApart && _RewardWumbleParent != null ? _RewardWumbleParent : _RewardItemsParent, _LootBoxIcon, reward.RewardQuantity);
        if (isApart)
        {
            CharacterInfo.SetImage(widget, item.IconName);
        }
    }

    private UIWidget Add(UIWidget parent, Sprite? icon, int quantity)
    {
        UIWidget widget = _RewardItemTemplate.Duplicate();
        widget.Owner.IsActive = true;
        parent.AddWidget(widget);
        widget.pLocalScale = Vector3.One;
        widget.pVisible = true;
        widget.pSprite = icon;
        widget.pText = GameUtilities.FormatNumber(quantity);
        return widget;
    }
}
