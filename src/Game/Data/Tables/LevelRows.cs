namespace Brindlemoor.GameFlow;

/// <summary>Table row with what each level adds to the stats of a kind of character.</summary>
public class LevelUpStatsImportData
{
    public CharacterType _CharacterType;
    public CharacterSubType _CharacterSubType;
    public float _HealthPerLevel;
    public float _AttackPerLevel;
    public float _ArmorPerLevel;
}

/// <summary>Table row with the total experience that completes a level, by star level; -1 if the star level doesn't have this level.</summary>
public class LevelXPImportData
{
    public string _Level = "";
    public int _Star1XP;
    public int _Star2XP;
    public int _Star3XP;
    public int _Star4XP;
    public int _Star5XP;
    public int _Star6XP;

    public int? GetXP(StarLevel starLevel) => starLevel switch
    {
        StarLevel.STAR_1 => _Star1XP,
        StarLevel.STAR_2 => _Star2XP,
        StarLevel.STAR_3 => _Star3XP,
        StarLevel.STAR_4 => _Star4XP,
        StarLevel.STAR_5 => _Star5XP,
        StarLevel.STAR_6 => _Star6XP,
        _ => null,
    };
}

/// <summary>The bonuses of a rune at level 1. Each further level adds <see cref="_PrimaryStatScale"/> to the primary stat only.</summary>
public class RuneStatsImportData
{
    public int _ItemId;
    public StatType _PrimaryStat;
    public float _Attack;
    public float _Armor;
    public float _Health;
    public float _PrimaryStatScale;

    /// <summary>Not used.</summary>
    public float _SecondaryStatScale;
}
