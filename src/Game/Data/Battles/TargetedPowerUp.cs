namespace Brindlemoor.Battles;

/// <summary>A help that is given to fighters of the player's team.</summary>
public abstract partial class TargetedPowerUp : PowerUp
{
    public TargetType _TargetType;
    public bool _TargetsLivingCharacters = true;
    public bool _TargetsDeadCharacters;
}
