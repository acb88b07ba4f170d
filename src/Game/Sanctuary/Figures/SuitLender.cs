namespace Brindlemoor.Sanctuary;

/// <summary>Lends a wing suit to a player's figure that passes without one. Taking the suit off brings back the previous clothes.</summary>
public class SuitLender : Component, ITriggerHandler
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
