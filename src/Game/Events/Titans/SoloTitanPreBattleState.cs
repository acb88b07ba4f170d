namespace Brindlemoor.Events;

/// <summary>The last look at the party before a titan.</summary>
public class SoloTitanPreBattleState : BaseStateLogic
{
    /// <summary>When the last fight against a titan began.</summary>
    public static DateTime pBattleStartTime { get; private set; }
}
