/*
 * Fills a row of reward widgets, each copied from one template. The two public set-up methods
 * choose the rewards and the points for the large box, and SetUpUI replaces the old widgets with
 * new ones. Points and currencies are added at once, while items are added by ShowItem when their
 * data has been loaded. A null reward list hides the whole widget, but an empty one leaves it
 * visible.
 */
using Brindlemoor.Items;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the rewards of a mission, a challenge or an achievement.</summary>
public class UIRewardsPreview : UIWidget
{
    public UIWidget _RewardItemsParent;

    /// <summary>Parent of the rewards with category <see cref="ItemCategory.WUMBLES_REWARD"/>; if it is null, they are shown with the others.</summary>
    public UIWidget? _RewardWumbleParent;
    public UIWidget _RewardItemTemplate;
    public Sprite? _CoinIcon;
    public Sprite? _GemsIcon;
    public Sprite? _LootBoxIcon;

    /// <summary>Icon of the points for the large box.</summary>
    public Sprite? _BadgeIcon;

    /// <summary>
    /// Also true for an empty list. UITaskPreview reads it when it shows a mission again, so that a
    /// preview without rewards stays hidden.
    /// </summary>
    public bool pHasRewards { get; private set; }

    public void SetUpDailyTask(DailyMissionTask mission)
    {
        // A mission without task data has no info, and so the preview is hidden.
        AchievementTaskInfo? info = mission._TaskData is { } row ? RedeemableAchievements.FindAchievementInfo(row._AchievementTaskGroupId) : null;
        SetUpUI(
            info is null ? null : info.pRewards ?? GetClaimableReward(info.pAchievementTaskGroupID) ?? [],
            mission._TaskData?._AchievementPoints ?? 0);
    }

    public void SetUpAchievement(AchievementTitleInfo entry)
    {
        AchievementTaskInfo? info = RedeemableAchievements.FindAchievementInfo(entry._ID);
        // The claimable reward goes first here, whereas a mission prefers the rewards of its info.
        // If both are null, the preview is hidden, because there is no empty list to fall back on.
        SetUpUI(info is null ? null : GetClaimableReward(entry._ID) ?? info.pRewards, entry._LootBoxXp);
    }

    /// <summary>Returns the unclaimed reward that would be claimed next, or null.</summary>
    private static AchievementTaskReward[]? GetClaimableReward(int group) =>
        RedeemableAchievements.FindClaimableReward(group)?._AchievementRewards;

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
        // Comes after the null check, so points alone don't make the preview visible.
        if (points > 0)
        {
            Add(_RewardItemsParent, _BadgeIcon, points);
        }
        foreach (AchievementTaskReward reward in rewards)
        {
            if (reward.ItemID is { } item)
            {
                // The callback may run later, so an item can appear behind rewards that follow it
                // in the list.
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
        // Comparing this with null covers a widget that was destroyed before its item was loaded.
        if (this == null || item is null)
        {
            return;
        }
        bool isWumbleReward = item.HasCategory(ItemCategory.WUMBLES_REWARD);
        // Without a parent of its own, such a reward joins the others but still gets its own image
        // below. Other items keep the box icon.
        UIWidget widget = Add(isWumbleReward && _RewardWumbleParent != null ? _RewardWumbleParent : _RewardItemsParent, _LootBoxIcon, reward.RewardQuantity);
        if (isWumbleReward)
        {
            CharacterInfo.SetImage(widget, item.IconName);
        }
    }

    private UIWidget Add(UIWidget parent, Sprite? icon, int quantity)
    {
        UIWidget widget = _RewardItemTemplate.Duplicate();
        // The copy is activated explicitly, so the template itself can stay inactive.
        widget.Owner.IsActive = true;
        parent.AddWidget(widget);
        widget.pLocalScale = Vector3.One;
        widget.pVisible = true;
        widget.pSprite = icon;
        widget.pText = GameUtilities.FormatNumber(quantity);
        return widget;
    }
}
