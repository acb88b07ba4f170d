/*
 * Shows one ability of a character on a screen that destroys itself when the back button is
 * clicked. SetUpSpecialAbilityDetails is the entry point: it writes the plain fields, builds the
 * details line with Describe, and ends with ListStatusEffects for the rows. Both kinds of text are
 * templates whose placeholders are replaced, and both use ReplaceAmounts for the numbers, so a
 * change there affects both.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Explains a special of a character and the status effects that it causes.</summary>
public partial class UiSpecialAbilityDetails : UI
{
    public UIWidget? _NameWidget;
    public UIWidget? _IconWidget;
    public UIWidget? _DescriptionWidget;
    public UIWidget? _CooldownWidget;
    public UIWidget? _AbilityDetailsWidget;

    /// <summary>Lists the status effects, one per row. The text of the row template contains the placeholders.</summary>
    public UIMenu? _AbilityDetailsMenu;
    /// <summary>
    /// Each placeholder must match the template text exactly, including case, because the search is
    /// ordinal. One that does not occur in a text has no effect.
    /// </summary>
    public string _TargetTypeReplaceString = "{targetType}";
    public string _TotalAmountReplaceString = "{totalAmount}";
    public string _BaseAmountReplaceString = "{baseAmount}";
    public string _MultiplierAmountReplaceString = "{multiplierAmount}";
    public string _InfluencingStatReplaceString = "{influencingStat}";
    public string _HitChanceReplaceString = "{hitChance}";
    public string _ImpactTypeReplaceString = "{impactType}";
    public string _AffectedStatReplaceString = "{affectedStat}";
    public string _TickTypeReplaceString = "{tickType}";
    public string _DurationReplaceString = "{duration}";
    public string _NameReplaceString = "{name}";
    public LocaleString _PositiveImpactText = new("increase");
    public LocaleString _NegativeImpactText = new("decrease");
    public LocaleString _TickText = new("for each");
    /// <summary>
    /// Whole phrases for the details line, chosen by target in Describe. The _StatusEffect texts
    /// are fragments for the effect rows.
    /// </summary>
    public LocaleString _EnemyText = new("Damage target enemy");
    public LocaleString _EnemyAOEText = new("Damage all enemies");
    public LocaleString _AllyText = new("Heal target ally");
    public LocaleString _AllyAOEText = new("Heal all allies");
    public LocaleString _SelfText = new("Heal self");
    public LocaleString _StatusEffectEnemyText = new("an enemy");
    public LocaleString _StatusEffectEnemyAOEText = new("all enemies");
    public LocaleString _StatusEffectAllyText = new("an ally");
    public LocaleString _StatusEffectAllyAOEText = new("all allies");
    public LocaleString _StatusEffectSelfText = new("self");

    /// <summary>Text of the details line, with placeholders.</summary>
    public string _DefaultAbilityWidgetText = "";

    /// <summary>
    /// The number selects both the ability and its icon. It must be valid for pAbilityData, but the
    /// icon list may be missing or shorter, and then the icon stays as it is.
    /// </summary>
    public void SetUpSpecialAbilityDetails(CharacterData characterData, int abilityNumber)
    {
        AbilityData ability = characterData.pAbilityData[abilityNumber];
        SetText(_NameWidget, ability.pName);
        SetText(_DescriptionWidget, ability.pDescription);
        SetText(_CooldownWidget, $"{ability.pCoolDown}");
        string[] icons = characterData.pInfo?._AbilityIconNameList ?? [];
        if (_IconWidget != null && abilityNumber < icons.Length)
        {
            CharacterInfo.SetImage(_IconWidget, icons[abilityNumber]);
        }
        if (_AbilityDetailsWidget != null)
        {
            _AbilityDetailsWidget.pText = Describe(ability, characterData.pStats);
            if (_AbilityDetailsWidget._Background != null)
            {
                // Any type other than DAMAGE gets the health icon.
                _AbilityDetailsWidget.pSprite =
                    DataManager.pInstance.GetStatConfig(ability.pType == AbilityType.DAMAGE ? StatType.ATTACK : StatType.HEALTH)?._Icon;
            }
        }
        ListStatusEffects(characterData, ability);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Destroy(Owner);
        }
    }

    private string Describe(AbilityData ability, CharacterStats stats)
    {
        // A target type that is not listed gives null, and its placeholder is then removed from
        // the text.
        LocaleString? target = ability.pTargetType switch
        {
            TargetType.FRIENDLY => _AllyText,
            TargetType.ENEMY => _EnemyText,
            TargetType.FRIENDLY_AOE => _AllyAOEText,
            TargetType.ENEMY_AOE => _EnemyAOEText,
            TargetType.SELF => _SelfText,
            _ => null,
        };
        // A base of 50, a multiplier of 1.5 and a stat of 200 give 350; a stat that is not found
        // counts as 0. This reads pTotalValue, whereas the effect rows read pCurrentValue.
        float total = ability.pBaseValue + (ability.pMultiplier * (stats.GetStat(ability.pInfluencingStat)?.pTotalValue ?? 0f));
        return ReplaceAmounts(_DefaultAbilityWidgetText, total, ability.pBaseValue, ability.pMultiplier, ability.pInfluencingStat)
            .Replace(_TargetTypeReplaceString, target?.GetLocalizedString() ?? "", StringComparison.Ordinal);
    }

    /// <summary>
    /// Rounds only the total, with halves going to the even number, and groups its digits
    /// independently of the player's culture: 1234.5 becomes 1,234. The multiplier is a factor
    /// shown as a percentage, so 1.25 becomes 125%.
    /// </summary>
    private string ReplaceAmounts(string text, float total, float baseAmount, float multiplier, StatType influencing) => text
        .Replace(_TotalAmountReplaceString, MathF.Round(total, MidpointRounding.ToEven).ToString("N0", CultureInfo.InvariantCulture), StringComparison.Ordinal)
        .Replace(_BaseAmountReplaceString, $"{baseAmount}", StringComparison.Ordinal)
        .Replace(_MultiplierAmountReplaceString, $"{multiplier * 100f:0.##}%", StringComparison.Ordinal)
        .Replace(_InfluencingStatReplaceString, UIStatsMenu.GetStatName(influencing), StringComparison.Ordinal);
}
