using System.Linq;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Veltrix.Reward;

/// <summary>Lays out a labelled picture for each kind of reward and for each item.</summary>
public class RewardWidget : UIWidget
{
    private const string TEMPLATE = "RewardTemplate";
    private const string LABEL = "TxtReward";

    /// <summary>The layout for one reward, for two, and so on.</summary>
    public RewardPositionsData[] _RewardPositions = [];
    public SpriteSizeData[] _SpriteSizes = [];

    /// <summary>The labels of items carry their names.</summary>
    public bool _ShowItemNames = true;

    private readonly List<UIWidget> mWidgetsCreated = [];
    private int mNumResourceLoadCalls;
    private int mAddRewardCallIndex;

    public RewardItemCreated? _OnRewardItemCreated { get; set; }

    public SetRewardCallback? _OnSetRewardCallback { get; set; }

    /// <summary>Shows rewards in place of those before; amounts of one kind are added up. The callback hears when all pictures are there.</summary>
    public virtual void SetRewards(List<RewardData> rewardData, AchievementReward[]? inRewards, RewardItemCreated? inRewardItemCreated, SetRewardCallback? inSetRewardCallback)
    {
        ClearWidgetsCreated();
        if (inRewards is null or [] || _RewardPositions.Length == 0)
        {
            inSetRewardCallback?.Invoke(SetRewardStatus.COMPLETE);
            return;
        }
        _OnRewardItemCreated = inRewardItemCreated;
        _OnSetRewardCallback = inSetRewardCallback;
        AchievementReward[] merged = [.. inRewards
            .OrderBy(static reward => reward.PointTypeID)
            .GroupBy(static reward => (reward.PointTypeID, Item: reward.PointTypeID == RewardType.Item ? reward.ItemID : 0))
            .Select(static group => AddUp([.. group]))];
        RewardPositionsData layout = _RewardPositions[Math.Min(merged.Length, _RewardPositions.Length) - 1];
        // One more than there are pictures, so that all is laid out before the end is told.
        mNumResourceLoadCalls = 1;
        mAddRewardCallIndex = 0;
        _OnSetRewardCallback?.Invoke(SetRewardStatus.LOADING);
        Array.ForEach(merged, reward => AddRewardItem(rewardData, layout, reward));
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
        if (rewardData.Find(data => data._PointType == achievementReward.PointTypeID) is not { } look || template == null)
        {
            return;
        }
        UIWidget widget = template.Duplicate();
        widget.Name = "RewardWidget" + mAddRewardCallIndex;
        AddWidget(widget);
        mWidgetsCreated.Add(widget);
        widget.pLocalScale = Vector3.One;
        widget.pAnchoredPosition = new Vector3(PlaceOf(mAddRewardCallIndex, inRewardPositionData._Positions), 0f);
        widget.pVisible = true;
        UIWidget? label = widget.FindWidget(LABEL);
        int amount = achievementReward.Amount ?? 0;
        if (label != null)
        {
            label.pVisible = true;
            label.pText = $"{amount} {(amount == 1 ? look._DescriptionFor1 : look._Description).GetLocalizedString()}";
        }
        bool isItem = achievementReward.PointTypeID == RewardType.Item;
        UIWidget? icon = widget.FindWidget(isItem ? "IcoTexture" : "IcoSprite");
        if (icon != null)
        {
            ShowIcon(icon, isItem ? null : look._Sprite, look._PointType);
            if (isItem)
            {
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
        if (icon == null || !mWidgetsCreated.Exists(widget => widget != null && icon.pParentWidget == widget))
        {
            // Another layout has taken the place of this one.
            return;
        }
        if (dataItem is null || icon.pData is not RewardItemBundleData asked)
        {
            OnRewardItemResourceLoaded();
            return;
        }
        if (asked._TxtRewardWidget != null)
        {
            string name = asked._Quantity > 1 && dataItem.ItemNamePlural.Length > 0 ? dataItem.ItemNamePlural : dataItem.ItemName;
            asked._TxtRewardWidget.pText = _ShowItemNames ? $"{asked._Quantity} {name}" : $"{asked._Quantity}";
        }
        LoadPicture(icon, asked, dataItem.IconName);
    }

    private static AchievementReward AddUp(AchievementReward[] rewards)
    {
        AchievementReward first = rewards[0];
        return new AchievementReward { PointTypeID = first.PointTypeID, ItemID = first.ItemID, Amount = rewards.Sum(static reward => reward.Amount ?? 0) };
    }

    /// <summary>Rewards beyond the layout go on in its last step.</summary>
    private static Vector2 PlaceOf(int index, Vector2[] places)
    {
        if (index < places.Length)
        {
            return places[index];
        }
        Vector2 last = places.LastOrDefault();
        Vector2 step = places.Length > 1 ? last - places[^2] : new Vector2(200f, 0f);
        return last + (step * (index - Math.Max(places.Length - 1, 0)));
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

    /// <summary>Shows a picture that ships with the program, or fetches one out of a bundle.</summary>
    private void LoadPicture(UIWidget icon, RewardItemBundleData asked, string name)
    {
        if (name.Contains('/', StringComparison.Ordinal))
        {
            var picture = new RewardItemBundleData(name) { pWidget = icon, _TxtRewardWidget = asked._TxtRewardWidget, _Quantity = asked._Quantity, _OnResourceLoaded = OnRewardItemResourceLoaded };
            icon.pData = picture;
            picture.LoadResource();
            return;
        }
        if (name.Length > 0)
        {
            ShowIcon(icon, Runtime.Current.Assets.Load<Sprite>(name), RewardType.Item);
        }
        OnRewardItemResourceLoaded();
    }

    private void OnRewardItemResourceLoaded()
    {
        if (--mNumResourceLoadCalls == 0)
        {
            _OnSetRewardCallback?.Invoke(SetRewardStatus.COMPLETE);
        }
    }
}
