/*
 * Turns a list of rewards into copies of a template widget, each with a label, an icon and a
 * position from a layout. SetRewards merges the rewards and builds the widgets at once, while the
 * names and pictures of items arrive later through OnLoadItemDataReady and LoadPicture. A shared
 * counter of pending loads decides when COMPLETE is reported. Since SetRewards and
 * ClearWidgetsCreated can remove widgets during a load, late answers are checked with IsShown and
 * dropped without touching the counter.
 */
using System.Linq;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Veltrix.Reward;

/// <summary>Shows a picture with a label for each kind of reward and for each item.</summary>
public class RewardWidget : UIWidget
{
    private const string TEMPLATE = "RewardTemplate";
    private const string LABEL = "TxtReward";

    /// <summary>The layouts by the number of rewards; the first one is for a single reward.</summary>
    public RewardPositionsData[] _RewardPositions = [];
    /// <summary>
    /// Icon sizes by kind of reward; a kind without an entry keeps the size from the template.
    /// </summary>
    public SpriteSizeData[] _SpriteSizes = [];

    /// <summary>Whether the labels of items contain their names.</summary>
    public bool _ShowItemNames = true;

    private readonly List<UIWidget> mWidgetsCreated = [];
    /// <summary>
    /// Loads that are pending for the current rewards, plus one that SetRewards holds while it adds
    /// them.
    /// </summary>
    private int mNumResourceLoadCalls;
    private int mAddRewardCallIndex;

    public RewardItemCreated? _OnRewardItemCreated { get; set; }

    public SetRewardCallback? _OnSetRewardCallback { get; set; }

    /// <summary>
    /// Shows rewards in place of the previous ones; amounts of the same kind are added up. The callback is called when all pictures
    /// have been loaded.
    /// </summary>
    public virtual void SetRewards(
        List<RewardData> rewardData, AchievementReward[]? inRewards, RewardItemCreated? inRewardItemCreated, SetRewardCallback? inSetRewardCallback)
    {
        ClearWidgetsCreated();
        if (inRewards is null or [] || _RewardPositions.Length == 0)
        {
            // Calls the parameter and not the property, which isn't set on this path and may still
            // hold the callback of an earlier call.
            inSetRewardCallback?.Invoke(SetRewardStatus.COMPLETE);
            return;
        }
        _OnRewardItemCreated = inRewardItemCreated;
        _OnSetRewardCallback = inSetRewardCallback;
        // The item ID is part of the key for items only. Coins 5, item 7, coins 3 and item 8
        // become coins 8 and two separate items.
        AchievementReward[] merged = [.. inRewards
            .OrderBy(static reward => reward.PointTypeID)
            .GroupBy(static reward => (reward.PointTypeID, Item: reward.PointTypeID == RewardType.Item ? reward.ItemID : 0))
            .Select(static group => Merge([.. group]))];
        // With three layouts, five merged rewards use index Min(5, 3) - 1 = 2, which is the last
        // layout.
        RewardPositionsData layout = _RewardPositions[Math.Min(merged.Length, _RewardPositions.Length) - 1];
        // Starts at 1, so that the end isn't reported before all rewards have been added.
        mNumResourceLoadCalls = 1;
        mAddRewardCallIndex = 0;
        _OnSetRewardCallback?.Invoke(SetRewardStatus.LOADING);
        Array.ForEach(merged, reward => AddRewardItem(rewardData, layout, reward));
        // Releases the initial count. Without items it goes from 1 to 0 and COMPLETE follows at
        // once; with two items still loading it goes from 3 to 2, and the last of them completes
        // it.
        OnRewardItemResourceLoaded();
    }

    public void ClearWidgetsCreated()
    {
        foreach (UIWidget widget in mWidgetsCreated)
        {
            if (widget != null)
            {
                RemoveWidget(widget);
            }
        }
        mWidgetsCreated.Clear();
    }

    protected virtual void AddRewardItem(List<RewardData> rewardData, RewardPositionsData inRewardPositionData, AchievementReward achievementReward)
    {
        UIWidget? template = FindWidget(TEMPLATE);
        // A kind without display data gets no widget. The index stays the same, so the next reward
        // takes the position and no gap appears.
        if (rewardData.Find(data => data._PointType == achievementReward.PointTypeID) is not { } display || template == null)
        {
            return;
        }
        UIWidget widget = template.Duplicate();
        widget.Name = "RewardWidget" + mAddRewardCallIndex;
        AddWidget(widget);
        mWidgetsCreated.Add(widget);
        widget.pLocalScale = Vector3.One;
        widget.pAnchoredPosition = new Vector3(GetRewardPosition(mAddRewardCallIndex, inRewardPositionData._Positions), 0f);
        widget.pVisible = true;
        UIWidget? label = widget.FindWidget(LABEL);
        int amount = achievementReward.Amount ?? 0;
        if (label != null)
        {
            label.pVisible = true;
            label.pText = $"{amount} {(amount == 1 ? display._DescriptionFor1 : display._Description).GetLocalizedString()}";
        }
        bool isItem = achievementReward.PointTypeID == RewardType.Item;
        UIWidget? icon = widget.FindWidget(isItem ? "IcoTexture" : "IcoSprite");
        if (icon != null)
        {
            // For an item this only sets the size and visibility, as its picture is known only
            // after the item data has been loaded.
            ShowIcon(icon, isItem ? null : display._Sprite, display._PointType);
            if (isItem)
            {
                // The data and the count must be in place before Load, because OnLoadItemDataReady
                // reads the one and leads to a decrease of the other, even if it is called at
                // once.
                icon.pData = new RewardItemBundleData { _TxtRewardWidget = label, _Quantity = amount };
                mNumResourceLoadCalls++;
                ItemData.Load(achievementReward.ItemID, OnLoadItemDataReady, icon);
            }
        }
        _OnRewardItemCreated?.Invoke(widget, achievementReward);
        mAddRewardCallIndex++;
    }

    protected virtual void OnLoadItemDataReady(int itemID, ItemData? dataItem, object? inUserData)
    {
        var icon = (UIWidget)inUserData!;
        // The counter now belongs to newer rewards, so counting this answer would report their end
        // too early.
        if (!IsShown(icon))
        {
            return;
        }
        // An item without data still counts as finished, otherwise COMPLETE would not be reported.
        if (dataItem is null || icon.pData is not RewardItemBundleData itemData)
        {
            OnRewardItemResourceLoaded();
            return;
        }
        if (itemData._TxtRewardWidget != null)
        {
            // A quantity of 3 takes the plural name if there is one; a quantity of 1 takes the
            // singular. The result replaces the description that AddRewardItem has put in the
            // label.
            string name = itemData._Quantity > 1 && dataItem.ItemNamePlural.Length > 0 ? dataItem.ItemNamePlural : dataItem.ItemName;
            itemData._TxtRewardWidget.pText = _ShowItemNames ? $"{itemData._Quantity} {name}" : $"{itemData._Quantity}";
        }
        LoadPicture(icon, itemData, dataItem.IconName);
    }

    private static AchievementReward Merge(AchievementReward[] rewards)
    {
        AchievementReward first = rewards[0];
        return new AchievementReward { PointTypeID = first.PointTypeID, ItemID = first.ItemID, Amount = rewards.Sum(static reward => reward.Amount ?? 0) };
    }

    /// <summary>Returns the position of a reward. Rewards beyond the layout continue at the distance between its last two positions.</summary>
    private static Vector2 GetRewardPosition(int index, Vector2[] positions)
    {
        if (index < positions.Length)
        {
            return positions[index];
        }
        Vector2 last = positions.LastOrDefault();
        // With positions (0, 0) and (100, 0), index 3 gives (100, 0) + (100, 0) * 2 = (300, 0). A
        // layout with fewer than two positions has no distance of its own and uses 200 to the
        // right; an empty one starts at zero.
        Vector2 step = positions.Length > 1 ? last - positions[^2] : new Vector2(200f, 0f);
        return last + (step * (index - Math.Max(positions.Length - 1, 0)));
    }

    private void ShowIcon(UIWidget icon, Sprite? sprite, int pointType)
    {
        if (sprite != null)
        {
            icon.pSprite = sprite;
        }
        if (Array.Find(_SpriteSizes, size => size._PointType == pointType) is { } size)
        {
            icon.pSize = size._SpriteSize;
        }
        icon.pVisible = true;
    }

    /// <summary>Shows a picture that is part of the program, or loads one from a bundle.</summary>
    private void LoadPicture(UIWidget icon, RewardItemBundleData itemData, string name)
    {
        // A slash in the name selects the bundle, and the pending load is then counted down in
        // OnPictureLoaded. Other names are loaded immediately and counted down below, as is an
        // empty name, which leaves the icon unchanged.
        if (name.Contains('/', StringComparison.Ordinal))
        {
            var picture = new RewardItemBundleData(name)
            {
                pWidget = icon,
                _TxtRewardWidget = itemData._TxtRewardWidget,
                _Quantity = itemData._Quantity,
                _OnResourceLoaded = () => OnPictureLoaded(icon),
            };
            icon.pData = picture;
            picture.LoadResource();
            return;
        }
        if (name.Length > 0)
        {
            ShowIcon(icon, Runtime.Current.Assets.LoadBuiltIn<Sprite>(name), RewardType.Item);
        }
        OnRewardItemResourceLoaded();
    }

    private void OnPictureLoaded(UIWidget icon)
    {
        if (IsShown(icon))
        {
            OnRewardItemResourceLoaded();
        }
    }

    /// <summary>Whether an icon belongs to the current rewards. They may have been replaced while something was loading for it.</summary>
    private bool IsShown(UIWidget icon) => icon != null && mWidgetsCreated.Exists(widget => widget != null && icon.pParentWidget == widget);

    private void OnRewardItemResourceLoaded()
    {
        if (--mNumResourceLoadCalls == 0)
        {
            _OnSetRewardCallback?.Invoke(SetRewardStatus.COMPLETE);
        }
    }
}
