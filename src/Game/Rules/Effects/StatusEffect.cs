namespace Brindlemoor.Battles.Rules;

/// <summary>An effect of an ability that stays on a fighter for some turns.</summary>
public abstract class StatusEffect(
    int categoryId, int id, int priority, float hitChance, int duration, TickPhase tickPhase, Fighter? creator, TargetType targetType)
{
    /// <summary>ID of the effect's condition; a fighter has at most one effect of each condition.</summary>
    public int pCategoryId { get; } = categoryId;

    public int pId { get; } = id;

    /// <summary>Effects with a lower priority value are applied first.</summary>
    public int pPriority { get; } = priority;

    /// <summary>Chance that the effect is applied, in percent.</summary>
    public float pHitChance { get; } = hitChance;

    /// <summary>Number of turns left.</summary>
    public int pDuration { get; private set; } = duration;

    public TickPhase pTickPhase { get; } = tickPhase;

    /// <summary>Whether a newer effect of the same condition has replaced this one.</summary>
    public bool pReplaced { get; set; }

    public Fighter? pCreator { get; } = creator;

    public Fighter? pOwner { get; private set; }

    public TargetType pTargetType { get; } = targetType;

    /// <summary>Creates a copy, because each affected fighter needs its own.</summary>
    public StatusEffect Clone() => (StatusEffect)MemberwiseClone();

    public virtual void Apply(Fighter owner) => SetOwner(owner);

    public virtual void Tick(TickPhase tickPhase)
    {
        if (tickPhase == pTickPhase)
        {
            pDuration--;
        }
    }

    protected void SetOwner(Fighter owner) => pOwner = owner;

    public virtual void Remove()
    {
    }

    public List<Fighter> GetValidTargets() => pTargetType switch
    {
        TargetType.SELF => [pCreator!],
        TargetType.FRIENDLY or TargetType.FRIENDLY_AOE => Targeting.GetLiving(pCreator!.Allies),
        TargetType.ENEMY or TargetType.ENEMY_AOE => Targeting.GetHarmable(pCreator!.Opponents),
        _ => [],
    };
}

/// <summary>Whether an effect counts down before or after the attacks of the affected fighter's team.</summary>
public enum TickPhase
{
    START,
    END,
}
