namespace Brindlemoor.GameFlow;

/// <summary>Table row of a character: its kind, its stats at level 1 and its special abilities.</summary>
public class CharacterStatsImportData
{
    public int _ItemID;
    /// <summary>Number by which waves, allies and looks refer to the character.</summary>
    public int _Index;
    public ElementType _ElementType;
    public RarityType _RarityType;
    public string _Name = "";
    public bool _IsLeader;
    public bool _EnableCodex;
    public CharacterType _CharacterType;
    public CharacterSubType _CharacterSubType;
    public int _CharacterSize;
    public int _MaxStarLevel;
    public float _Health;
    public float _Attack;
    public float _Armour;
    public float _ArmourPenetration;
    public float _Dodge;
    public float _Accuracy;
    public float _CritMultiplier;
    public float _CritChance;
    public float _Speed;
    public int _AbilityKey;
    public LocaleString _AbilityLocaleName = new();
    public LocaleString _AbilityLocaleDescription = new();
    public int _AbilityKey2;
    public LocaleString _AbilityLocaleName2 = new();
    public LocaleString _AbilityLocaleDescription2 = new();
    public int _AbilityKey3;
    public LocaleString _AbilityLocaleName3 = new();
    public LocaleString _AbilityLocaleDescription3 = new();

    /// <summary>Returns a stat at level 1; 0 for stats that the table doesn't have.</summary>
    public float GetBaseValue(StatType type) => type switch
    {
        StatType.ACCURACY => _Accuracy,
        StatType.ARMOR => _Armour,
        StatType.ARMORPIERCE => _ArmourPenetration,
        StatType.ATTACK => _Attack,
        StatType.CRITICALCHANCE => _CritChance,
        StatType.CRITICALDAMAGE => _CritMultiplier,
        StatType.DODGE => _Dodge,
        StatType.HEALTH => _Health,
        _ => 0f,
    };
}
