/*
 * Turns the status effects that an ability lists into the objects that act on fighters in battle.
 * GetCharacterStatusEffects reads the ability's pairs of condition and effect ID, and
 * GetStatusEffect builds one object per pair: the type of the condition picks the class, while the
 * imported row for the pair supplies numbers and targets. Failed lookups come back as null, which
 * callers must handle. Effects are built anew on each call, because they count down their own
 * duration.
 */
using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

public partial class DataManager
{
    public StatStatusEffectsImportData? GetStatStatusEffectImportData(int conditionId, int effectId) =>
        Find(_StatStatusEffectsImport, row => row._ConditionID == conditionId && row._EffectID == effectId);

    public StatusConditionData? GetStatusConditionData(int conditionId) =>
        _StatusConditionsDataConfig == null ? null : _StatusConditionsDataConfig.GetConditionData(conditionId);

    public ControlConditionData? GetControlEffectData(int categoryId) =>
        _StatusConditionsDataConfig == null ? null : _StatusConditionsDataConfig.GetControlEffectData(categoryId);

    public RemovalConditionData? GetCleanseEffectData(int categoryId) =>
        _StatusConditionsDataConfig == null ? null : _StatusConditionsDataConfig.GetCleanseEffectData(categoryId);

    /// <summary>Returns the conditions and effects that an ability causes, three at most; null for an unknown ability.</summary>
    public (int ConditionId, int EffectId)[]? GetCharacterStatusEffectsIds(CharacterData character, int abilityId)
    {
        if (GetAbilityImportData(abilityId) is not { } ability)
        {
            return null;
        }
        List<(int, int)> ids = [];
        int[][] slots = [ability._StatusEffect1, ability._StatusEffect2, ability._StatusEffect3];
        for (int i = 0; i < slots.Length; i++)
        {
            // An empty slot is skipped silently, and a slot with one number is logged and skipped.
            // For example, [12, 3] gives condition 12 with effect 3, and [12] gives an error.
            if (slots[i].Length >= 2)
            {
                ids.Add((slots[i][0], slots[i][1]));
            }
            else if (slots[i].Length > 0)
            {
                VlxDebug.LogError($"abilityImportData._StatusEffect{i + 1} NOT found for {character.pName}");
            }
        }
        return [.. ids];
    }

    /// <summary>Creates the effects for one use of an ability.</summary>
    public List<StatusEffect>? GetCharacterStatusEffects(Fighter character, AbilityData ability)
    {
        // Null means that the config or the ability is missing; an ability without effects gives
        // an empty list instead.
        if (_StatusConditionsDataConfig == null || GetCharacterStatusEffectsIds(character.Data, ability.pID) is not { } ids)
        {
            return null;
        }
        List<StatusEffect> effects = [];
        foreach ((int conditionId, int effectId) in ids)
        {
            // A pair that can't be built is left out, so the ability's other effects still work.
            if (GetStatusEffect(conditionId, effectId, character) is { } effect)
            {
                effects.Add(effect);
            }
        }
        return effects;
    }

    /// <summary>
    /// The creator is only stored here. Stat effects read its stats and team when they are applied,
    /// so they need one by then.
    /// </summary>
    public StatusEffect? GetStatusEffect(int conditionId, int effectId, Fighter? creator)
    {
        StatusConditionData? condition = GetStatusConditionData(conditionId);
        if (condition is null)
        {
            VlxDebug.LogError("No status condition data for id: " + conditionId);
            return null;
        }
        if (GetStatStatusEffectImportData(conditionId, effectId) is not { } row)
        {
            return null;
        }
        TickPhase phase = GetStatusEffectTickPhase(row._TargetType, row._IsTick);
        switch (condition)
        {
            case StatConditionData { _Stat: var stat }:
                // With a base amount of 10, a multiplier of 0.5 and an influencing stat of 40, the
                // change is 30 for allies and -30 for opponents.
                var changer = new StatChanger(stat, row._BaseAmount, row._InfluencingStat, row._Multiplier);
                // An OverTimeEffect changes nothing when applied, but adds its amount at each tick
                // of its phase: 30 over 3 turns makes 90. A StatEffect makes its change once, on
                // being applied.
                return row._IsTick
                    ? new OverTimeEffect(
                        row._ConditionID, row._EffectID, condition._Priority, row._Duration, phase, creator, changer, row._HitChance, row._TargetType)
                    : new StatEffect(
                        row._ConditionID, row._EffectID, condition._Priority, row._Duration, phase, creator, changer, row._HitChance, row._TargetType);
            case ControlConditionData control:
                return new ControlEffect(
                    row._ConditionID,
                    row._EffectID,
                    condition._Priority,
                    row._Duration,
                    phase,
                    creator,
                    row._TargetType,
                    row._HitChance,
                    control._DisablesAbility,
                    control._AbilityImmunity,
                    control._ForceTargeting);
            // These category IDs are matched against the condition IDs of the fighter's active
            // effects.
            case RemovalConditionData removal:
                return new CleanseEffect(
                    row._ConditionID,
                    row._EffectID,
                    condition._Priority,
                    row._Duration,
                    phase,
                    creator,
                    row._TargetType,
                    row._HitChance,
                    removal._RemovedCategoriesIds);
            // A new type of condition needs its own case above, or its effects are logged and
            // dropped.
            default:
                VlxDebug.LogError($"Unknown type of status condition: {condition.GetType().Name}");
                return null;
        }
    }

    /// <summary>
    /// Returns when an effect counts down. An effect on opponents that doesn't act every turn does so after their attacks; otherwise
    /// it would lose a turn before their first attack.
    /// </summary>
    public TickPhase GetStatusEffectTickPhase(TargetType targetType, bool ticks) =>
        !ticks && targetType is (TargetType.ENEMY or TargetType.ENEMY_AOE) ? TickPhase.END : TickPhase.START;
}
