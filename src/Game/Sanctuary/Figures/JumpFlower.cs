/*
 * When the current player's figure enters the trigger, takes its record for the NORMAL state,
 * builds a timed override from that, and starts the timer and a cheer only if an override comes
 * back.
 */
namespace Brindlemoor.Sanctuary;

/// <summary>A flower whose nectar lets the player's figure jump higher for a while.</summary>
public class JumpFlower : Component, ITriggerHandler
{
    public float _JumpHeight = 4f;
    public float _Seconds = 20f;

    public void OnTriggerEntered(Collider other)
    {
        if (!AvAvatar.IsCurrentPlayer(other, out AvatarController? figure) || figure.GetStateDataFromSubState(AvatarSubState.NORMAL) is not { } record)
        {
            return;
        }
        // Gravity and air speed are passed on from the record, so that only the jump height is the
        // flower's own.
        AvatarStateOverride? change = AvatarStateOverride.SetOrCreate(
            other.Owner, AvatarSubState.NORMAL, true, _Seconds, record._Gravity, _JumpHeight, record._MaxAirSpeed);
        if (change != null)
        {
            change.OnStartTimer();
            AvAvatar.PlayCannedAnim("Cheer");
        }
    }
}
