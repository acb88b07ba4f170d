namespace Brindlemoor.Characters;

/// <summary>Looks and sounds of all characters.</summary>
public class CharactersConfig : DesignAsset
{
    public LeaderInfo[] _LeadersConfig = [];
    public CharacterInfo[] _CharactersConfig = [];

    /// <summary>Returns the character with this index. Leaders are searched first.</summary>
    public CharacterInfo? Find(int index) =>
        Array.Find(_LeadersConfig, leader => leader._Index == index) ?? Array.Find(_CharactersConfig, character => character._Index == index);
}
