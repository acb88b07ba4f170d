using Veltrix.Inputs;

namespace Veltrix.Avatars;

/// <summary>Lets the player's figure glide, and take its suit off, when the buttons for it are pressed that the controller offers.</summary>
[Requires(typeof(AvatarController))]
public class AvatarGlideButtons : VlxBehaviour
{
    protected override void OnFrame()
    {
        if (!AvAvatar.IsCurrentPlayer(Owner) || !AvAvatar.pTakesKeys)
        {
            return;
        }
        AvatarController figure = Get<AvatarController>()!;
        if (IsPressed(AvatarController.SOAR) || IsFallHeld(figure))
        {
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

    /// <summary>A fall is short, and whoever jumps off a cliff has a finger on that button already: held on, it opens the wings.</summary>
    private static bool IsFallHeld(AvatarController figure) =>
        AvatarController.IsShown(AvatarController.SOAR) && !figure.pPlayerMounted && figure.pVelocity.Y < 0f && VlxInput.GetButton(AvatarController.JUMP);

    private static bool IsPressed(string button) => AvatarController.IsShown(button) && VlxInput.GetButtonDown(button);

    /// <summary>What the figure wears comes back with <see cref="TakeOff"/>.</summary>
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
        // It was put on for good: below it are the clothes with which everybody begins.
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
