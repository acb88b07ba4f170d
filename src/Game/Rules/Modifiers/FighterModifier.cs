namespace Brindlemoor.Battles.Rules;

/// <summary>
/// A board modifier that affects a fighter: it acts when it is attached and again each turn, for a limited number of turns. Some
/// types do nothing by themselves; the battle checks whether a fighter has one.
/// </summary>
public class FighterModifier
{
    protected FighterModifier(Fighter fighter, ScoringModifierData data)
    {
        Fighter = fighter;
        Data = data;
        TurnsLeft = data._Turns;
    }

    /// <summary>Raised each time the modifier acts.</summary>
    public event Action? Acted;

    public event Action? Ended;

    public Fighter Fighter { get; }

    public ScoringModifierData Data { get; }

    public int TurnsLeft { get; protected set; }

    public static void Attach(Fighter fighter, ScoringModifierData data)
    {
        FighterModifier modifier = data._Type switch
        {
            ModifierType.HEALTH_POTION or ModifierType.BOMB_ATTACK => new HealthModifier(fighter, data),
            ModifierType.MARKED => new Mark(fighter, data),
            ModifierType.HEX => new Hex(fighter, data),
            _ => new FighterModifier(fighter, data),
        };
        fighter.Modifiers.Add(data);
        fighter.Battle.Modifiers.Add(modifier);
        fighter.View.ModifierAttached(modifier);
        modifier.Apply();
    }

    public virtual void Apply()
    {
        if (TurnsLeft < 1)
        {
            End();
            return;
        }
        TurnsLeft--;
        Acted?.Invoke();
    }

    protected void End()
    {
        Fighter.Modifiers.Remove(Data);
        Fighter.Battle.Modifiers.Remove(this);
        Ended?.Invoke();
    }
}

/// <summary>Heals the player's fighters and damages enemies.</summary>
internal sealed class HealthModifier(Fighter fighter, ScoringModifierData data) : FighterModifier(fighter, data)
{
    public override void Apply()
    {
        if (TurnsLeft > 0)
        {
            float amount = Data._BaseAmount + (Data._HealthIncrease * Fighter.Stats._Health.pTotalValue);
            Fighter.ChangeStat(StatType.HEALTH, Fighter.Team == Team.PLAYER ? amount : -amount, isDisplayed: true);
        }
        base.Apply();
    }
}

/// <summary>With a certain chance each time it acts, kills an enemy or damages a titan, and then ends.</summary>
internal sealed class Mark(Fighter fighter, ScoringModifierData data) : FighterModifier(fighter, data)
{
    public override void Apply()
    {
        if (Data._BaseAmount >= Fighter.Battle.Random.Range(0f, 1f))
        {
            if (Fighter.Team == Team.ENEMY)
            {
                Stat health = Fighter.Stats._Health;
                float amount = Fighter.Battle.Settings.IsTitanBattle ? Data._HealthIncrease * health.pTotalValue : health.pCurrentValue;
                Fighter.ChangeStat(StatType.HEALTH, -amount, isDisplayed: true);
            }
            TurnsLeft = 0;
        }
        base.Apply();
    }
}

/// <summary>Lowers an enemy's health and attack by a fraction, or raises an ally's, and reverts exactly that change at the end.</summary>
internal sealed class Hex(Fighter fighter, ScoringModifierData data) : FighterModifier(fighter, data)
{
    // The changes that were applied, to be reverted at the end.
    private float baseHealthChange;
    private float bonusHealthChange;
    private float healthChange;
    private float attackChange;
    private bool isApplied;

    public override void Apply()
    {
        if (!isApplied)
        {
            isApplied = true;
            ApplyChange();
        }
        if (TurnsLeft > 0)
        {
            base.Apply();
        }
        if (TurnsLeft < 1)
        {
            RevertChange();
            End();
        }
    }

    private void ApplyChange()
    {
        float factor = Data._BaseAmount * (Fighter.Team == Team.ENEMY ? -1f : 1f);
        Stat stat = Fighter.Stats._Health;
        // Rounded so that both parts together equal the change of a full health: a fighter with full health keeps it full.
        bonusHealthChange = MathF.Round(factor * stat.pItemBonus);
        baseHealthChange = MathF.Round(factor * stat.pTotalValue) - bonusHealthChange;
        stat.pBaseValue += baseHealthChange;
        stat.pItemBonus += bonusHealthChange;
        healthChange = Fighter.ChangeStat(StatType.HEALTH, factor * stat.pCurrentValue, isDisplayed: false);
        attackChange = Fighter.ChangeStat(StatType.ATTACK, factor * Fighter.Stats._Attack.pCurrentValue, isDisplayed: false);
    }

    private void RevertChange()
    {
        Stat stat = Fighter.Stats._Health;
        stat.pBaseValue -= baseHealthChange;
        stat.pItemBonus -= bonusHealthChange;
        Fighter.ChangeStat(StatType.ATTACK, -attackChange, isDisplayed: false);
        if (!Fighter.IsDead)
        {
            Fighter.ChangeStat(StatType.HEALTH, -healthChange, isDisplayed: false);
        }
    }
}
