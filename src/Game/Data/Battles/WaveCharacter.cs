namespace Brindlemoor.Battles;

/// <summary>A fighter and the slot in which it stands.</summary>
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
