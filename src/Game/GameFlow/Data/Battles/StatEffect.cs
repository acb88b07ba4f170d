/*
 * Adds a StatChanger to the data of a StatusEffect and passes the rest to the base constructors.
 * The order of arguments differs between the levels: StatusEffect takes hitChance before duration,
 * StatEffect and OverTimeEffect take it after statChanger.
 */
using Brindlemoor.Characters;

namespace Brindlemoor.Battles;

/// <summary>Changes a stat while it lasts.</summary>
public partial class StatEffect(int categoryId, int id, int priority, int duration, TickPhase tickPhase, Character? creator, StatChanger statChanger, float hitChance, TargetType targetType)
    : StatusEffect(categoryId, id, priority, hitChance, duration, tickPhase, creator, targetType)
{
    public StatChanger pStatChanger { get; set; } = statChanger;
}

/// <summary>Changes a stat again every turn.</summary>
public partial class OverTimeEffect(int categoryId, int id, int priority, int duration, TickPhase tickPhase, Character? creator, StatChanger statChanger, float hitChance, TargetType targetType)
    : StatEffect(categoryId, id, priority, duration, tickPhase, creator, statChanger, hitChance, targetType);
