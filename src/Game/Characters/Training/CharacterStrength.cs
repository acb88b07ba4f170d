using System.Globalization;
using System.Linq;

namespace Brindlemoor.Characters;

/// <summary>The stats and the power of a character, for comparisons.</summary>
public readonly record struct CharacterStrength(float Health, float Attack, float Armor, float Power)
{
    public static CharacterStrength Of(CharacterData character) =>
        new(character.pStats._Health.pCurrentValue, character.pStats._Attack.pCurrentValue, character.pStats._Armor.pCurrentValue, character.GetTotalPower());

    public static CharacterStrength Of(int itemID, int level, StarLevel star) =>
        CharacterData.GetDataForItemId(itemID, level, star) is { } character ? Of(character) : default;

    public static CharacterStrength operator -(CharacterStrength strength, CharacterStrength other) =>
        new(strength.Health - other.Health, strength.Attack - other.Attack, strength.Armor - other.Armor, strength.Power - other.Power);

    /// <summary>Formats a number with two decimals at most.</summary>
    public static string FormatNumber(float value) => value.ToString("#,0.##", CultureInfo.InvariantCulture);

    /// <summary>Returns the increased stats as text, such as "Health +12, Attack +3".</summary>
    public string FormatGains()
    {
        (StatType Type, float Gain)[] gains = [(StatType.HEALTH, Health), (StatType.ATTACK, Attack), (StatType.ARMOR, Armor)];
        return string.Join(", ", gains
            .Where(static gain => gain.Gain > 0f)
            .Select(static gain => $"{DataManager.pInstance.GetStatConfig(gain.Type)?._Name.GetLocalizedString()} +{FormatNumber(gain.Gain)}"));
    }
}
