using Brindlemoor.Characters;

namespace Brindlemoor.Battles;

/// <summary>Something that an ability leaves on a fighter for some turns.</summary>
public abstract partial class StatusEffect(int categoryId, int id, int priority, float hitChance, int duration, TickPhase tickPhase, Character? creator, TargetType targetType)
{
    /// <summary>The condition it belongs to; a fighter has at most one effect of each.</summary>
    public int pCategoryId { get; set; } = categoryId;

    public int pId { get; set; } = id;

    /// <summary>Lower ones are applied first.</summary>
    public int pPriority { get; set; } = priority;

    /// <summary>In percent.</summary>
    public float pHitChance { get; set; } = hitChance;

    public int pDuration { get; set; } = duration;

    public TickPhase pTickPhase { get; set; } = tickPhase;

    public Character? pCreator { get; set; } = creator;

    public TargetType pTargetType { get; set; } = targetType;
}

/// <summary>When in a turn an effect counts down.</summary>
public enum TickPhase
{
    START,
    END,
}
