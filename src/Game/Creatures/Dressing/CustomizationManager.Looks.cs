namespace Brindlemoor.Creatures;

// What leaders wear, for whoever shows them.
public partial class CustomizationManager
{
    /// <summary>What a creature of the player wears; none for no creature.</summary>
    public static List<ItemData>? GetEquippedItems(UserItemData? character) => character is null ? null : [];

    /// <summary>The portrait of a leader in the colour that it wears; none without paint.</summary>
    public static string? GetCustomizedIconName(CharacterData characterData) => null;

    /// <summary>The portrait of a creature that may be another player's.</summary>
    public static string? GetCustomizedIconName(WumbleData? wumbleData) => null;

    /// <summary>The picture for the battle card.</summary>
    public static string? GetCustomizedCardIconName(UserItemData? userItemData) => null;
}
