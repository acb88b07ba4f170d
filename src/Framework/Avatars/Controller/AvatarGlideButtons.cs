using Veltrix.Inputs;

namespace Veltrix.Avatars;

/// <summary>Starts a glide, or takes off the flight suit, when the player presses one of the buttons that the controller shows.</summary>
[Requires(typeof(AvatarController))]
public class AvatarGlideButtons : VlxBehaviour
{
    protected override void OnFrame()
    {
        if (!AvAvatar.IsCurrentPlayer(Owner) || !AvAvatar.pAcceptsInput)
        {
            return;
        }
        AvatarController figure = Get<AvatarController>()!;
        if (IsPressed(AvatarController.SOAR_BUTTON) || IsJumpHeldWhileFalling(figure))
        {
            if (!figure.IsFlightSuitEquipped() && figure.pLastEquippedFlightSuit is { } suit)
            {
                PutOn(suit);
            }
            figure.InitiateGliding();
        }
        else if (IsPressed(AvatarController.REMOVE_SUIT_BUTTON))
        {
            TakeOff();
        }
    }

    /// <summary>Whether the player holds the jump button while falling. This starts a glide too, because a fall is too short to find another button.</summary>
    private static bool IsJumpHeldWhileFalling(AvatarController figure) =>
        AvatarController.IsButtonShown(AvatarController.SOAR_BUTTON)
            && !figure.pPlayerMounted
            && figure.pVelocity.Y < 0f
            && VlxInput.GetButton(AvatarController.JUMP);

    private static bool IsPressed(string button) => AvatarController.IsButtonShown(button) && VlxInput.GetButtonDown(button);

    /// <summary>Puts on a suit for this glide; <see cref="TakeOff"/> restores the clothes.</summary>
    private static void PutOn(ItemData suit) => AvatarData.SetGroupPart(suit.ItemID, saveData: false);

    private static void TakeOff()
    {
        if (!AvatarData.pIsReady)
        {
            return;
        }
        if (AvatarData.IsDefaultSaved())
        {
            AvatarData.RestoreDefault();
            return;
        }
        // The suit was put on permanently, so the default clothes replace it.
        AvatarData.InstanceInfo figure = AvatarData.pInstanceInfo;
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        foreach (string type in (ReadOnlySpan<string>)[types.AVATAR_PART_HAND, types.AVATAR_PART_TOP, types.AVATAR_PART_LEGS])
        {
            figure.RemovePartData(type);
        }
        AvatarData.Merge(figure.mInstance!, AvatarData.CreateDefault(AvatarData.GetGender()));
        figure.LoadBundlesAndUpdateAvatar();
    }
}
