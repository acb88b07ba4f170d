using Veltrix.Inputs;
using Veltrix.Scenery;

namespace Veltrix.Avatars;

// Whether figure and controls are seen, and what the figure is asked to do.
public static partial class AvAvatar
{
    /// <summary>What plays the clips that are asked for by name.</summary>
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
            // First of all: a new figure only now gets ready, and switches its mover off.
            pObject.IsActive = true;
            SetDisplayNameVisible(AvatarData.pDisplayYourName);
        }
        if (pObject.TryGet(out CapsuleMover? mover))
        {
            mover.Enabled = active;
        }
        // It is told while it can hear: before it goes, after it has come.
        Tell("OnActive", active);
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

    /// <summary>Lets the inputs on the screen and all that can be clicked in the scene work, or rest.</summary>
    public static void EnableAllInputs(bool inActive)
    {
        VlxInput.pInstance.ShowInputs(inActive);
        if (IsFlying())
        {
            Tell("DisableFlightControls", !inActive);
        }
        ObjectClickable.pGlobalActive = inActive;
        if (!inActive)
        {
            Tell("ResetVelocity");
        }
    }

    /// <summary>Shows the figure's name, unless the player keeps it hidden.</summary>
    public static void SetDisplayNameVisible(bool inVisible) => AvatarData.SetDisplayNameVisible(pObject, inVisible && AvatarData.pDisplayYourName);

    /// <summary>Lets the figure use one of its things, by its name.</summary>
    public static void UseProp(string name) => Tell("UseProp", name);

    public static void UseProp(PropStates prop) => Tell("UseProp", prop);

    public static void StopUseProp() => Tell("StopUseProp");

    /// <summary>Lets the figure's body play something that ends by itself.</summary>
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
