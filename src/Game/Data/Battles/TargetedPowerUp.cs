namespace Brindlemoor.Battles;

/// <summary>A power-up that is used on fighters of the player's team.</summary>
public abstract partial class TargetedPowerUp : PowerUp
{
    public TargetType _TargetType;
    public bool _TargetsLivingCharacters = true;
    public bool _TargetsDeadCharacters;
}
