namespace Brindlemoor.Sanctuary;

/// <summary>Lends a wing suit to whoever comes by without one. Taking it off brings back what was worn before.</summary>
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
