/*
 * Builds the rows that explain the status effects of one ability. ListStatusEffects clears the
 * menu, looks up the effects for the character and the ability, and adds a row per condition;
 * Describe then fills the placeholders in that row's text. The placeholder names and
 * ReplaceAmounts are shared with the details line of the ability.
 */
using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

public partial class UiSpecialAbilityDetails
{
    private void ListStatusEffects(CharacterData character, AbilityData ability)
    {
        if (_AbilityDetailsMenu == null)
        {
            return;
        }
        _AbilityDetailsMenu.ClearChildren();
        DataManager data = DataManager.pInstance!;
        // A missing id list counts as empty, and OfType drops ids without data. DistinctBy keeps
        // the first effect of each condition, so the conditions 7, 7 and 9 give at most two rows.
        IEnumerable<StatStatusEffectsImportData> effects = (data.GetCharacterStatusEffectsIds(character, ability.pID) ?? [])
            .Select(ids => data.GetStatStatusEffectImportData(ids.ConditionId, ids.EffectId))
            .OfType<StatStatusEffectsImportData>()
            .DistinctBy(static effect => effect._ConditionID);
        foreach (StatStatusEffectsImportData effect in effects)
        {
            StatusConditionData? condition = data.GetStatusConditionData(effect._ConditionID);
            UIWidget? row = condition is null ? null : _AbilityDetailsMenu.AddWidget(condition._Name._Text);
            if (row != null)
            {
                row.pSprite = condition!._Icon;
                // The new row still holds the template text, so it is read as input before the
                // result replaces it.
                row.pText = Describe(row.pText, effect, condition, character.pStats);
            }
        }
    }

    private string Describe(string text, StatStatusEffectsImportData effect, StatusConditionData condition, CharacterStats stats)
    {
        // The wording follows the side that is targeted, not the sign of the amount.
        bool isPositive = effect._TargetType is TargetType.FRIENDLY or TargetType.FRIENDLY_AOE or TargetType.SELF;
        LocaleString target = effect._TargetType switch
        {
            TargetType.FRIENDLY => _StatusEffectAllyText,
            TargetType.ENEMY => _StatusEffectEnemyText,
            TargetType.FRIENDLY_AOE => _StatusEffectAllyAOEText,
            TargetType.ENEMY_AOE => _StatusEffectEnemyAOEText,
            _ => _StatusEffectSelfText,
        };
        // A base of 10, a multiplier of 0.5 and a stat of 200 give 110. A stat that is not found
        // counts as 0.
        float total = effect._BaseAmount + (effect._Multiplier * (stats.GetStat(effect._InfluencingStat)?.pCurrentValue ?? 0f));
        string description = condition is StatConditionData stat
            ? text.Replace(_AffectedStatReplaceString, UIStatsMenu.GetStatName(stat._Stat), StringComparison.Ordinal)
            : text;
        description = description.Replace(_NameReplaceString, condition._Name.GetLocalizedString(), StringComparison.Ordinal);
        // The hit chance is printed as stored, so 25 becomes 25%, while ReplaceAmounts scales the
        // multiplier by 100.
        return ReplaceAmounts(description, total, effect._BaseAmount, effect._Multiplier, effect._InfluencingStat)
            .Replace(_HitChanceReplaceString, $"{effect._HitChance}%", StringComparison.Ordinal)
            .Replace(_ImpactTypeReplaceString, (isPositive ? _PositiveImpactText : _NegativeImpactText).GetLocalizedString(), StringComparison.Ordinal)
            .Replace(_TargetTypeReplaceString, target.GetLocalizedString(), StringComparison.Ordinal)
            .Replace(_TickTypeReplaceString, effect._IsTick ? _TickText._Text : "", StringComparison.Ordinal)
            .Replace(_DurationReplaceString, $"{effect._Duration}", StringComparison.Ordinal);
    }
}
