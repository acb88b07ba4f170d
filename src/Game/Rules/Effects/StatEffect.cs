namespace Brindlemoor.Battles.Rules;

/// <summary>How an effect reckons its change: a base amount and a share of a stat of its creator.</summary>
public sealed record StatChanger(StatType pAffectedStat, float _BaseAmount, StatType _InfluencingStat, float _InfluencingStatPercentage)
{
    /// <summary>The same effect helps allies and harms opponents.</summary>
    public float Amount(Fighter creator, Fighter owner)
    {
        float amount = _BaseAmount + ((creator.Stats.GetStat(_InfluencingStat)?.pCurrentValue ?? 0f) * _InfluencingStatPercentage);
        return creator.Team == owner.Team ? amount : -amount;
    }
}

/// <summary>Changes a stat while it lasts.</summary>
public class StatEffect(int categoryId, int id, int priority, int duration, TickPhase tickPhase, Fighter? creator, StatChanger statChanger, float hitChance, TargetType targetType)
    : StatusEffect(categoryId, id, priority, hitChance, duration, tickPhase, creator, targetType)
{
    public StatChanger pStatChanger { get; } = statChanger;

    /// <summary>The change; of a stat that changes again every turn, that of one turn.</summary>
    public float pAmount { get; protected set; }

    public override void Apply(Fighter owner)
    {
        base.Apply(owner);
        pAmount = owner.ChangeStat(pStatChanger.pAffectedStat, pStatChanger.Amount(pCreator!, owner), isDisplayed: true);
    }

    /// <summary>Gives back what it changed; health that comes back doesn't raise the fallen.</summary>
    public override void Remove()
    {
        if (pStatChanger.pAffectedStat != StatType.HEALTH || !pOwner!.IsDead)
        {
            pOwner!.ChangeStat(pStatChanger.pAffectedStat, -pAmount, isDisplayed: !pReplaced);
        }
    }
}

/// <summary>Changes a stat again every turn. What it did to the health stays.</summary>
public sealed class OverTimeEffect(int categoryId, int id, int priority, int duration, TickPhase tickPhase, Fighter? creator, StatChanger statChanger, float hitChance, TargetType targetType)
    : StatEffect(categoryId, id, priority, duration, tickPhase, creator, statChanger, hitChance, targetType)
{
    private float mCumulativeAmount;

    public override void Apply(Fighter owner)
    {
        SetOwner(owner);
        pAmount = pStatChanger.Amount(pCreator!, owner);
    }

    public override void Tick(TickPhase tickPhase)
    {
        base.Tick(tickPhase);
        if (tickPhase == pTickPhase)
        {
            mCumulativeAmount += pAmount;
            pOwner!.ChangeStat(pStatChanger.pAffectedStat, pAmount, isDisplayed: true);
        }
    }

    public override void Remove()
    {
        if (pStatChanger.pAffectedStat != StatType.HEALTH)
        {
            pOwner!.ChangeStat(pStatChanger.pAffectedStat, -mCumulativeAmount, isDisplayed: true);
        }
    }
}
