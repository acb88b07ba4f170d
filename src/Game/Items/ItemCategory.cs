namespace Brindlemoor.Items;

/// <summary>The categories by which the game knows what an item is.</summary>
public static partial class ItemCategory
{
    /// <summary>A character card, leaders among them.</summary>
    public const int CHARACTER_CATEGORYID = 603;

    /// <summary>A character that can lead a party.</summary>
    public const int WUMBLE_LEADER = 624;

    /// <summary>Creates a creature.</summary>
    public const int CREATION_TOKEN = 623;

    public const int COMMON_SUMMON_TOKEN = 625;
}
