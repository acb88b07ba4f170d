/*
 * Combines one of the three ability slots of a character's stats row with the ability's own import
 * data. CharacterData creates one object per slot, sets the level and keeps it only if its id is
 * positive and not yet in the list.
 */
namespace Brindlemoor.Characters;

/// <summary>One special ability of a character.</summary>
public class AbilityData
{
    public const int ABILITY_COUNT = 3;

    /// <summary>
    /// Slots count from 0, and any number other than 0 or 1 reads the third slot.
    /// </summary>
    public AbilityData(CharacterStatsImportData row, int number)
    {
        (pID, LocaleString name, LocaleString description) = number switch
        {
            0 => (row._AbilityKey, row._AbilityLocaleName, row._AbilityLocaleDescription),
            1 => (row._AbilityKey2, row._AbilityLocaleName2, row._AbilityLocaleDescription2),
            _ => (row._AbilityKey3, row._AbilityLocaleName3, row._AbilityLocaleDescription3),
        };
        // Localized once here, so the text stays in the language that was current at construction.
        pName = name.GetLocalizedString();
        pDescription = description.GetLocalizedString();
        // Without import data the properties below keep their defaults: zero numbers and the first
        // value of each enum, such as HEAL.
        if (DataManager.pInstance.GetAbilityImportData(pID) is { } ability)
        {
            pStrength = ability._Strength;
            pType = ability._Type;
            pTargetType = ability._TargetType;
            pCoolDown = ability._Cooldown;
            pBaseValue = ability._BaseValue;
            pMultiplier = ability._Multiplier;
            pInfluencingStat = ability._InfluencingStat;
            pAffectedStat = ability._AffectedStat;
        }
    }

    public int pID { get; set; }

    public string pName { get; set; }

    public string pDescription { get; set; }

    public AbilityStrength pStrength { get; set; }

    public AbilityType pType { get; set; }

    public TargetType pTargetType { get; set; }

    /// <summary>Turns until it can be used again.</summary>
    public int pCoolDown { get; set; }

    public float pBaseValue { get; set; }

    /// <summary>
    /// Factor for the influencing stat: base value 10, stat total 200 and multiplier 0.5 give a
    /// power of 110 in GetSpecialAbilityPower.
    /// </summary>
    public float pMultiplier { get; set; }

    public StatType pInfluencingStat { get; set; }

    public StatType pAffectedStat { get; set; }

    /// <summary>
    /// Not set by the constructor; CharacterData assigns it right after.
    /// </summary>
    public int pCurrentLevel { get; set; }
}

public enum AbilityType
{
    HEAL,
    DAMAGE,
}

public enum AbilityStrength
{
    VERY_WEAK,
    WEAK,
    MEDIUM,
    STRONG,
    VERY_STRONG,
}

/// <summary>The targets of an ability, an effect or a modifier.</summary>
public enum TargetType
{
    FRIENDLY,
    ENEMY,
    FRIENDLY_AOE,
    ENEMY_AOE,
    SELF,
}
