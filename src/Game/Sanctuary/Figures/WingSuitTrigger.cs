namespace Brindlemoor.Sanctuary;

/// <summary>Puts a wing suit on a player's figure that passes without one. When the player takes it off, the previous clothes come back.</summary>
public class WingSuitTrigger : Component, ITriggerHandler
{
    public void OnTriggerEntered(Collider other)
    {
        if (!AvAvatar.IsCurrentPlayer(other, out AvatarController? figure) || figure.pPlayerMounted || figure.IsFlightSuitEquipped())
        {
            return;
        }
        figure.SetLastEquippedFlightSuit(null);
        if (figure.pLastEquippedFlightSuit is { } suit)
        {
            AvatarData.SetGroupPart(suit.ItemID, saveData: false);
        }
    }
}
