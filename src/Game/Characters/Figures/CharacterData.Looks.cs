using Brindlemoor.Creatures;

namespace Brindlemoor.Characters;

// Leaders are known by the paint that they wear; without any they look as they were born.
public partial class CharacterData
{
    /// <summary>The portrait. Another player's creature may wear what this player doesn't have: then its record tells.</summary>
    public string? GetIconName() => (pIsLeader ? CustomizationManager.GetCustomizedIconName(this) : null) ?? GetIconName(WumbleData.Of(pCharacterItemData));

    /// <summary>The portrait of a leader by a record, which may be another player's.</summary>
    public string? GetIconName(WumbleData? wumbleData) => (pIsLeader ? CustomizationManager.GetCustomizedIconName(wumbleData) : null) ?? pInfo?._IconName;

    /// <summary>The picture for the battle card.</summary>
    public string? GetCardIconName() => (pIsLeader ? CustomizationManager.GetCustomizedCardIconName(pCharacterItemData) : null) ?? pInfo?._CardIconName;
}
