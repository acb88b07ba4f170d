using Veltrix.Ui;

namespace Veltrix.Reward;

public delegate void RewardItemCreated(UIWidget inRewardParentWidget, Achievement.AchievementReward inAchievementReward);

public delegate void SetRewardCallback(SetRewardStatus inRewardStatus);

public delegate void ResourceLoadCallback();

public enum SetRewardStatus
{
    LOADING,
    COMPLETE,
}

/// <summary>Picture and texts for one kind of reward.</summary>
public class RewardData
{
    /// <summary>One of <see cref="Achievement.RewardType"/>.</summary>
    public int _PointType;

    /// <summary>Used for all rewards except items.</summary>
    public Sprite? _Sprite;
    public LocaleString _Description = new();
    public LocaleString _DescriptionFor1 = new();
}

/// <summary>Positions of the rewards, in the order in which they are created.</summary>
public class RewardPositionsData
{
    public Vector2[] _Positions = [];
}

public class SpriteSizeData
{
    public int _PointType;
    public Vector2 _SpriteSize;
}

/// <summary>The picture of an item that the player has won.</summary>
public class RewardItemBundleData : BundleItemData
{
    public RewardItemBundleData()
    {
    }

    public RewardItemBundleData(string picture)
        : base(picture, null)
    {
    }

    public UIWidget? _TxtRewardWidget { get; set; }

    public int _Quantity { get; set; }

    public ResourceLoadCallback? _OnResourceLoaded { get; set; }

    protected override void OnAllDownloaded()
    {
        base.OnAllDownloaded();
        _OnResourceLoaded?.Invoke();
    }
}
