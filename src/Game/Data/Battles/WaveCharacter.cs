namespace Brindlemoor.Battles;

/// <summary>A fighter and the place it stands in.</summary>
public class WaveCharacter
{
    public int _SlotId;
    [RunTime]
    public CharacterData? _CharacterData;

    public WaveCharacter()
    {
    }

    public WaveCharacter(int slotId, CharacterData characterData)
    {
        _SlotId = slotId;
        _CharacterData = characterData;
    }
}
