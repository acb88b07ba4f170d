using Veltrix.Inputs;
using Veltrix.Scenery;

namespace Veltrix.Avatars;

// Shows and hides the figure and its controls, and makes the figure perform actions.
public static partial class AvAvatar
{
    /// <summary>Plays single clips by name.</summary>
    public static ClipPlayer? pAnimation => pObject == null ? null : pObject.GetBelow<ClipPlayer>();

    /// <summary>Shows or hides the figure, its controls and its camera.</summary>
    public static void SetActive(bool inActive)
    {
        SetOnlyAvatarActive(inActive);
        SetUIActive(inActive);
        if (mAvatarCam != null)
        {
            mAvatarCam.IsActive = inActive;
        }
    }

    public static void SetOnlyAvatarActive(bool active)
    {
        if (pObject == null)
        {
            return;
        }
        if (active)
        {
            // Must come first: activating a new figure runs its OnCreated, which disables the mover.
            pObject.IsActive = true;
            SetDisplayNameVisible(AvatarData.pDisplayYourName);
        }
        if (pObject.TryGet(out CapsuleMover? mover))
        {
            mover.Enabled = active;
        }
        // An inactive object receives no messages, so the figure is notified while it is active: before deactivating it, or after
        // activating it.
        SendToFigure("OnActive", active);
        if (!active && pObject != null)
        {
            pObject.IsActive = false;
        }
    }

    /// <summary>Shows or hides the controls with which the player moves the figure.</summary>
    public static void SetUIActive(bool inActive)
    {
        if (pToolbar != null)
        {
            pToolbar.IsActive = inActive;
        }
        EnableAllInputs(inActive);
    }

    public static bool GetUIActive() => pToolbar != null && pToolbar.IsActive;

    /// <summary>Enables or disables the inputs on the screen and all clickable objects in the scene.</summary>
    public static void EnableAllInputs(bool inActive)
    {
        VlxInput.pInstance.ShowInputs(inActive);
        if (IsFlying())
        {
            SendToFigure("DisableFlightControls", !inActive);
        }
        ObjectClickable.pGlobalActive = inActive;
        if (!inActive)
        {
            SendToFigure("ResetVelocity");
        }
    }

    /// <summary>Has no effect, because no names are shown above figures.</summary>
    public static void SetDisplayNameVisible(bool inVisible) => AvatarData.SetDisplayNameVisible(pObject, inVisible && AvatarData.pDisplayYourName);

    /// <summary>Makes the figure use one of its props, by name.</summary>
    public static void UseProp(string name) => SendToFigure("UseProp", name);

    public static void UseProp(PropStates prop) => SendToFigure("UseProp", prop);

    public static void StopUseProp() => SendToFigure("StopUseProp");

    /// <summary>Plays an animation on the figure's body that ends by itself.</summary>
    public static void PlayCannedAnim(string animName)
    {
        Transform? body = pObject == null ? null : pObject.Transform.Find(AvatarSettings.pInstance._AvatarName);
        if (body != null)
        {
            body.Owner.Send("PlayCannedAnim", animName);
        }
    }

    public static void PlayAnim(string inName) => PlayAnim(pObject, inName);

    public static void PlayAnim(string inName, ClipWrap inWrapMode) => PlayAnim(pObject, inName, inWrapMode);

    public static void PlayAnim(string inName, float inOffset, float inFadeLength, ClipWrap inWrapMode, float inSpeed) =>
        PlayAnim(pObject, inName, inOffset, inFadeLength, inWrapMode, inSpeed);

    public static void PlayAnim(SceneObject? inObject, string inName) => Animate("Animate", inObject, new AvatarAnimation(inName));

    public static void PlayAnim(SceneObject? inObject, string inName, ClipWrap inWrapMode) =>
        Animate("Animate", inObject, new AvatarAnimation(inName) { mWrapMode = inWrapMode });

    public static void PlayAnim(SceneObject? inObject, string inName, float inOffset, float inFadeLength, ClipWrap inWrapMode, float inSpeed) =>
        Animate("Animate", inObject, new AvatarAnimation(inName, inOffset, inFadeLength, inWrapMode, inSpeed));

    public static void PlayAnimInstant(string inName) => PlayAnimInstant(pObject, inName);

    public static void PlayAnimInstant(string inName, ClipWrap inWrapMode) => PlayAnimInstant(pObject, inName, inWrapMode);

    public static void PlayAnimInstant(string inName, float inOffset, float inFadeLength, ClipWrap inWrapMode, float inSpeed) =>
        PlayAnimInstant(pObject, inName, inOffset, inFadeLength, inWrapMode, inSpeed);

    public static void PlayAnimInstant(SceneObject? inObject, string inName) => Animate("ApplyAnim", inObject, new AvatarAnimation(inName));

    public static void PlayAnimInstant(SceneObject? inObject, string inName, ClipWrap inWrapMode) =>
        Animate("ApplyAnim", inObject, new AvatarAnimation(inName) { mWrapMode = inWrapMode });

    public static void PlayAnimInstant(SceneObject? inObject, string inName, float inOffset, float inFadeLength, ClipWrap inWrapMode, float inSpeed) =>
        Animate("ApplyAnim", inObject, new AvatarAnimation(inName, inOffset, inFadeLength, inWrapMode, inSpeed));

    private static void Animate(string message, SceneObject? target, AvatarAnimation animation)
    {
        if (target == null)
        {
            return;
        }
        target.SendBelow(message, animation);
        VlxDebug.Log($"Playing Animation {animation.mName} of gameobject {target.Name}", LOG_MASK);
    }
}
