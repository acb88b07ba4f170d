namespace Brindlemoor.Battles;

public abstract partial class PowerUp
{
    /// <summary>It can't start at present.</summary>
    public static event Action<PowerUp>? Invalid;

    public static event Action<PowerUp>? Initiated;

    public static event Action<PowerUp>? Used;

    public static event Action<PowerUp>? Cancelled;

    /// <summary>Raised with whether it could be confirmed now.</summary>
    public static event Action<bool>? UpdateReady;
}

public abstract partial class TargetedPowerUp
{
    /// <summary>Raised with those who may be chosen.</summary>
    public static event Action<List<Character>>? TargetsSet;

    public static event Action<Character?>? TargetSelected;
}
