using Veltrix.Achievement;

namespace Brindlemoor.Screens;

/// <summary>What a reward is, and what its card shows.</summary>
public enum RewardCategory
{
    PAYOUT,
    LOOT_BOX,

    /// <summary>Coins.</summary>
    CASH,

    /// <summary>Gems.</summary>
    VCASH,
    ITEM,
    ACHIEVEMENT,
    REDEEMABLE_ACHIEVEMENT,
}

/// <summary>The families of pictures for a loot box.</summary>
public enum RewardLootBoxType
{
    GAMEPLAY,
    DAILY_REWARD,
    PARENT,
    ACHIEVEMENT,
}

/// <summary>A reward that waits to be redeemed.</summary>
public class Reward
{
    public RewardCategory pType;

    /// <summary>An item, or an achievement.</summary>
    public int? pItemID;

    /// <summary>The entry of the inventory that an item has become; 0 where nobody tells.</summary>
    public int pInventoryID;

    /// <summary>The mini-game that pays.</summary>
    public string? pModuleName;

    /// <summary>Coins, gems, units or points.</summary>
    public int? pQuantity;

    public UserAchievementTask? pUserAchievmentTask;

    public Reward()
    {
    }

    public Reward(RewardCategory type, int? itemID, string? moduleName, int? quantity)
    {
        pType = type;
        pItemID = itemID;
        pModuleName = moduleName;
        pQuantity = quantity;
    }

    public Reward(RewardCategory type, UserAchievementTask task)
    {
        pType = type;
        pUserAchievmentTask = task;
    }
}

/// <summary>A card that the player gets to see.</summary>
public class RewardData
{
    public RewardCategory pType;

    /// <summary>The entry of the inventory that an item's card shows.</summary>
    public object? pItemData;

    /// <summary>Coins, gems or units; 0 is a single item, too.</summary>
    public int pQuantity;

    /// <summary>The entries for which the card stands, when equal ones lie on one card.</summary>
    internal List<UserItemData> pEntries { get; } = [];
}
