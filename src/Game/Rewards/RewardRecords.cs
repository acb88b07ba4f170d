using Veltrix.Achievement;

namespace Brindlemoor.Screens;

/// <summary>The kind of a reward. It decides how the reward is claimed and what its card shows.</summary>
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

/// <summary>The set of pictures for a loot box, with one for each rarity.</summary>
public enum RewardLootBoxType
{
    GAMEPLAY,
    DAILY_REWARD,
    PARENT,
    ACHIEVEMENT,
}

/// <summary>A reward that is still to be claimed.</summary>
public class Reward
{
    public RewardCategory pType;

    /// <summary>ID of an item or an achievement.</summary>
    public int? pItemID;

    /// <summary>ID of the inventory entry that the item has become; 0 if unknown.</summary>
    public int pInventoryID;

    /// <summary>Name of the mini-game that pays the reward.</summary>
    public string? pModuleName;

    /// <summary>Number of coins, gems, units or points.</summary>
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

/// <summary>The content of a card that shows a reward to the player.</summary>
public class RewardData
{
    public RewardCategory pType;

    /// <summary>The inventory entry of an item, or null.</summary>
    public object? pItemData;

    /// <summary>Number of coins, gems or units; 0 also stands for a single item.</summary>
    public int pQuantity;

    /// <summary>The inventory entries that the card stands for; several if equal items share a card.</summary>
    internal List<UserItemData> pEntries { get; } = [];
}
