namespace Brindlemoor.Battles;

/// <summary>A fighter of a wave or a fixed party, as set in the design data.</summary>
public class WaveCharacterInfo : WaveCharacter
{
    /// <summary>Index of the character in the stats table.</summary>
    public int _Id;
    public string _Name = "";
    public int _Level;
    public StarLevel _StarLevel;
    public int _AbilityLevel;
    public AIDifficulty _AIDifficulty;
    public bool _IsBoss;
    public bool _AutoUpgradeLevelData = true;
    /// <summary>Turns until the first special ability; -1 uses the ability's own value.</summary>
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

/// <summary>How well a fighter chooses its moves when the game controls it.</summary>
public enum AIDifficulty
{
    VERY_EASY,
    EASY,
    MEDIUM,
    HARD,
}
