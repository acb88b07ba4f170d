namespace Brindlemoor.Battles;

public abstract partial class PowerUp
{
    /// <summary>Raised when a power-up cannot start.</summary>
    public static event Action<PowerUp>? Invalid;

    public static event Action<PowerUp>? Initiated;

    public static event Action<PowerUp>? Used;

    public static event Action<PowerUp>? Cancelled;

    /// <summary>Raised with whether the player can confirm the power-up.</summary>
    public static event Action<bool>? UpdateReady;
}

public abstract partial class TargetedPowerUp
{
    /// <summary>Raised with the characters that can be chosen.</summary>
    public static event Action<List<Character>>? TargetsSet;

    public static event Action<Character?>? TargetSelected;
}
