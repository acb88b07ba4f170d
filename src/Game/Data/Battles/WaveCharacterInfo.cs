namespace Brindlemoor.Battles;

/// <summary>A fighter of a wave or of a fixed party, as the designers set it.</summary>
public class WaveCharacterInfo : WaveCharacter
{
    /// <summary>The character's index.</summary>
    public int _Id;
    public string _Name = "";
    public int _Level;
    public StarLevel _StarLevel;
    public int _AbilityLevel;
    public AIDifficulty _AIDifficulty;
    public bool _IsBoss;
    public bool _AutoUpgradeLevelData = true;
    /// <summary>Turns until the first special; -1 keeps the special's own start.</summary>
    public int _InitialSpecialAbilityCoolDown = -1;

    public WaveCharacterInfo()
    {
    }

    public WaveCharacterInfo(int id, int slotId, int level, StarLevel starLevel, AIDifficulty aiDifficulty, string name)
    {
        _Id = id;
        _SlotId = slotId;
        _Level = level;
        _StarLevel = starLevel;
        _AIDifficulty = aiDifficulty;
        _Name = name;
    }
}

/// <summary>How well a fighter that plays by itself chooses.</summary>
public enum AIDifficulty
{
    VERY_EASY,
    EASY,
    MEDIUM,
    HARD,
}
