using Brindlemoor.Characters;

namespace Brindlemoor.Battles;

/// <summary>A fighter in a battle.</summary>
public partial class Character : VlxBehaviour
{
    public CharacterData? pCharacterData { get; set; }
}
