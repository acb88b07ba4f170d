using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Lists the stats of a character, one per row.</summary>
public class UIStatsMenu : UIMenu
{
    private static readonly StatType[] Primary = [StatType.HEALTH, StatType.ARMOR, StatType.ATTACK];

    private static readonly StatType[] Secondary =
    [
        StatType.ARMORPIERCE, StatType.CRITICALCHANCE, StatType.CRITICALDAMAGE, StatType.ACCURACY,
        StatType.DODGE, StatType.LEECH, StatType.REGEN, StatType.SPEED,
    ];

    /// <summary>Returns the localized name of a stat.</summary>
    public static string GetStatName(StatType type) => DataManager.pInstance.GetStatConfig(type)?._Name.GetLocalizedString() ?? "";

    public void SetupStats(CharacterStats stats, StatFilter filter)
    {
        ClearChildren();
        StatType[] types = filter switch
        {
            StatFilter.ALL => [.. Primary, .. Secondary],
            StatFilter.PRIMARY => Primary,
            StatFilter.SECONDARY => Secondary,
            _ => [],
        };
        foreach (StatType type in types)
        {
            SetupStatWidget(type, stats);
        }
    }

    public void SetupStatWidget(StatType type, CharacterStats stats)
    {
        if (AddWidget("StatWidget") is CDPStatWidget row)
        {
            row.Setup(type, stats);
        }
    }
}

/// <summary>A stat with its icon, name and value, and the change that a battle has made.</summary>
public class CDPStatWidget : UIWidget
{
    public TextElement? _ValueText;
    public TextElement? _StatNameText;

    public void Setup(StatType type, CharacterStats stats)
    {
        if (DataManager.pInstance.GetStatConfig(type) is not { } config)
        {
            return;
        }
        pSprite = config._Icon;
        if (_StatNameText != null)
        {
            _StatNameText.Text = config._Name.GetLocalizedString();
        }
        if (_ValueText != null)
        {
            _ValueText.Text = Describe(type, stats.GetStat(config._type)!);
        }
    }

    private static string Describe(StatType type, Stat stat)
    {
        // A value that was limited by the game data must not look like a change made by the battle.
        float baseValue = MathF.Max(stat.pLimits.Min, MathF.Min(stat.pLimits.Max, stat.pTotalValue));
        string total = CharacterStrength.FormatNumber(Round(baseValue));
        float change = Round(stat.pCurrentValue - baseValue);
        return type == StatType.HEALTH ? $"{CharacterStrength.FormatNumber(Round(stat.pCurrentValue))}/{total}"
            : change == 0f ? total
            : $"{total}<color={(change > 0f ? "green" : "red")}>({change})</color>";
    }

    private static float Round(float value) => MathF.Round(value, MidpointRounding.ToEven);
}
