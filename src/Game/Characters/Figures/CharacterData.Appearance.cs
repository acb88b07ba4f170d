using Brindlemoor.Creatures;

namespace Brindlemoor.Characters;

// The pictures of a leader depend on the paint that it wears. Without paint, the default pictures are used.
public partial class CharacterData
{
    /// <summary>Returns the name of the portrait. If this player does not own what the character wears, its saved look is used.</summary>
    public string? GetIconName() => (pIsLeader ? CustomizationManager.GetCustomizedIconName(this) : null) ?? GetIconName(WumbleData.Of(pCharacterItemData));

    /// <summary>Returns the name of the portrait for a saved look, which may be another player's.</summary>
    public string? GetIconName(WumbleData? wumbleData) => (pIsLeader ? CustomizationManager.GetCustomizedIconName(wumbleData) : null) ?? pInfo?._IconName;

    /// <summary>Returns the name of the picture for the battle card.</summary>
    public string? GetCardIconName() => (pIsLeader ? CustomizationManager.GetCustomizedCardIconName(pCharacterItemData) : null) ?? pInfo?._CardIconName;
}
