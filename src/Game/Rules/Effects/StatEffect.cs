namespace Brindlemoor.Battles.Rules;

/// <summary>Calculates how much an effect changes a stat: a base amount plus a fraction of one of its creator's stats.</summary>
public sealed record StatChanger(StatType pAffectedStat, float _BaseAmount, StatType _InfluencingStat, float _InfluencingStatPercentage)
{
    /// <summary>Returns the change: positive for allies of the creator, negative for opponents.</summary>
    public float GetAmount(Fighter creator, Fighter owner)
    {
        float amount = _BaseAmount + ((creator.Stats.GetStat(_InfluencingStat)?.pCurrentValue ?? 0f) * _InfluencingStatPercentage);
        return creator.Team == owner.Team ? amount : -amount;
    }
}

/// <summary>Changes a stat until the effect ends.</summary>
public class StatEffect(
    int categoryId, int id, int priority, int duration, TickPhase tickPhase, Fighter? creator, StatChanger statChanger, float hitChance, TargetType targetType)
    : StatusEffect(categoryId, id, priority, hitChance, duration, tickPhase, creator, targetType)
{
    public StatChanger pStatChanger { get; } = statChanger;

    /// <summary>The change to the stat; for an <see cref="OverTimeEffect"/>, the change per turn.</summary>
    public float pAmount { get; protected set; }

    public override void Apply(Fighter owner)
    {
        base.Apply(owner);
        pAmount = owner.ChangeStat(pStatChanger.pAffectedStat, pStatChanger.GetAmount(pCreator!, owner), isDisplayed: true);
    }

    /// <summary>Reverts the change. A dead fighter gets no health back.</summary>
    public override void Remove()
    {
        if (pStatChanger.pAffectedStat != StatType.HEALTH || !pOwner!.IsDead)
        {
            pOwner!.ChangeStat(pStatChanger.pAffectedStat, -pAmount, isDisplayed: !pReplaced);
        }
    }
}

/// <summary>Changes a stat again every turn. When the effect ends, all changes except those to health are reverted.</summary>
public sealed class OverTimeEffect(
    int categoryId, int id, int priority, int duration, TickPhase tickPhase, Fighter? creator, StatChanger statChanger, float hitChance, TargetType targetType)
    : StatEffect(categoryId, id, priority, duration, tickPhase, creator, statChanger, hitChance, targetType)
{
    private float mCumulativeAmount;

    public override void Apply(Fighter owner)
    {
        SetOwner(owner);
        pAmount = pStatChanger.GetAmount(pCreator!, owner);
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
