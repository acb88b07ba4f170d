namespace Brindlemoor.Characters;

/// <summary>The looks of all characters.</summary>
public class CharactersConfig : DesignAsset
{
    public LeaderInfo[] _LeadersConfig = [];
    public CharacterInfo[] _CharactersConfig = [];

    /// <summary>The character of an index; leaders come first.</summary>
    public CharacterInfo? Find(int index) =>
        Array.Find(_LeadersConfig, leader => leader._Index == index) ?? Array.Find(_CharactersConfig, character => character._Index == index);
}
