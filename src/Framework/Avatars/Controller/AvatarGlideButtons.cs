using Veltrix.Inputs;

namespace Veltrix.Avatars;

/// <summary>Lets the player's figure glide, and take its suit off, when the buttons for it are pressed that the controller offers.</summary>
[Requires(typeof(AvatarController))]
public partial class AvatarGlideButtons : VlxBehaviour
{
    protected override void OnFrame()
    {
        if (!AvAvatar.IsCurrentPlayer(Owner) || !AvAvatar.pInputEnabled)
        {
            return;
        }
        if (IsPressed(AvatarController.SOAR))
        {
            AvatarController figure = Get<AvatarController>()!;
            if (!figure.IsFlightSuitEquipped() && figure.pLastEquippedFlightSuit is { } suit)
            {
                PutOn(suit);
            }
            figure.InitiateGliding();
        }
        else if (IsPressed(AvatarController.REMOVE))
        {
            TakeOff();
        }
    }

    private static bool IsPressed(string button) => AvatarController.IsShown(button) && VlxInput.GetButtonDown(button);

    static partial void PutOn(ItemData suit);

    static partial void TakeOff();
}
