/*
 * Counts a special's cooldown down to 0 and turns its power into hits. The owner ticks it and
 * calls Use, which doesn't check pIsAvailable, passes each target through TakeHit and then
 * restarts the cooldown.
 */
namespace Brindlemoor.Battles.Rules;

/// <summary>A fighter's special and its cooldown in turns.</summary>
public sealed class SpecialAbility(Fighter owner, AbilityData data)
{
    public AbilityData pData { get; } = data;

    public Fighter pOwner { get; } = owner;

    public int pCurrentCooldown { get; private set; } = data.pCoolDown;

    public bool pIsAvailable => pCurrentCooldown == 0;

    public void Tick() => SetCooldown(pCurrentCooldown - 1);

    /// <summary>
    /// Stops at 0, so ticking a ready special keeps it ready: pIsAvailable tests for exactly 0.
    /// </summary>
    public void SetCooldown(int turns) => pCurrentCooldown = Math.Max(0, turns);

    public List<Fighter> GetValidTargets() => pData.pTargetType switch
    {
        TargetType.FRIENDLY or TargetType.FRIENDLY_AOE => Targeting.GetLiving(pOwner.Allies),
        TargetType.ENEMY or TargetType.ENEMY_AOE => Targeting.GetHarmable(pOwner.Opponents),
        TargetType.SELF => [pOwner],
        _ => [],
    };

    /// <summary>Heals or damages the targets and restarts the cooldown.</summary>
    public void Use(Fighter? target)
    {
        float power = pOwner.Data.GetSpecialAbilityPower(pData.pID);
        bool isDamage = pData.pType == AbilityType.DAMAGE;
        // Damage with FRIENDLY_AOE, for example, doesn't count as an area special and goes to the
        // single target.
        bool isForAll = pData.pTargetType == (isDamage ? TargetType.ENEMY_AOE : TargetType.FRIENDLY_AOE);
        if (isDamage)
        {
            UpdateMission(TaskSubType.ABILITY_DAMAGE);
        }
        if (isForAll)
        {
            UpdateMission(isDamage ? TaskSubType.ABILITY_AOE_DAMAGE : TaskSubType.ABILITY_AOE_HEAL);
        }
        else if (!isDamage && target == pOwner)
        {
            UpdateMission(TaskSubType.ABILITY_SELF_HEAL);
        }
        // Without a target, a single-target special hits nobody but still restarts its cooldown.
        foreach (Fighter affected in isForAll ? GetValidTargets() : target is null ? [] : [target])
        {
            // Damage is negative and reduced by armor: power 50 against 100 unpierced armor gives
            // -25. Healing skips armor.
            affected.TakeHit(isDamage ? -power : power, pOwner, isDamage ? HitKind.DAMAGE_SPECIAL : HitKind.HEALING_SPECIAL);
        }
        pCurrentCooldown = pData.pCoolDown;
    }

    private void UpdateMission(TaskSubType task)
    {
        if (pOwner.Team == Team.PLAYER)
        {
            pOwner.Battle.UpdateMission(task);
        }
    }
}
