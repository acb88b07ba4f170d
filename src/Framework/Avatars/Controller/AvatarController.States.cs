/*
 * Carries out the switch from one state or sub-state to another, with its effects on the camera,
 * pet, animator, sounds and carried things. A value set on the player's own figure goes to
 * AvAvatar first and comes back through OnSetState or OnSetSubState, while other figures store it
 * and call the same handler directly. By the time a handler undoes the old value with Leave, the
 * field already holds the new one; states then also go through Enter. Movement data is kept twice:
 * mModifiedStateData has the entries of the sub-states, and pCurrentStateData is a copy of the one
 * in use.
 */
using System.Diagnostics.CodeAnalysis;
using Veltrix.Sounds;

namespace Veltrix.Avatars;

// The figure's state and sub-state, and what happens when they change.
public partial class AvatarController
{
    private const string UNDERWATER_WALK = "bUnderwaterWalk";
    private const float LAUNCHED_CAMERA_SPEED = 100f;

    private AvatarState mState;
    /// <summary>
    /// For figures other than the player's, setting the same state twice makes this equal to
    /// mState, so that state is left and entered again.
    /// </summary>
    private AvatarState mPrevState;
    private AvatarSubState mSubState;

    /// <summary>The movement data with the effects of clothes; created on first use.</summary>
    private AvatarStateData[]? mModifiedStateData;

    /// <summary>
    /// Looked up at the first real change of sub-state and tried again at later ones while it is
    /// null, so every use checks for null.
    /// </summary>
    private GraphPlayer? mAnimator;

    /// <summary>What the figure is doing. Setting the same value again restarts the state.</summary>
    public AvatarState pState
    {
        get => mState;
        set
        {
            if (pIsCurrentPlayer)
            {
                // Sends OnSetState to this figure, which takes over the value.
                AvAvatar.pState = value;
                return;
            }
            mPrevState = mState;
            mState = value;
            OnSetState();
        }
    }

    /// <summary>How the figure moves. Setting the same value again only renews its copy of the movement data.</summary>
    public AvatarSubState pSubState
    {
        get => mSubState;
        set
        {
            if (pIsCurrentPlayer)
            {
                // Sends OnSetSubState to this figure, which takes over the value.
                AvAvatar.pSubState = value;
                return;
            }
            // The handler needs the value from before the assignment to know what to leave, and
            // whether anything has changed.
            AvatarSubState old = mSubState;
            mSubState = value;
            OnSetSubState(old);
        }
    }

    private bool pIsCurrentPlayer => AvAvatar.IsCurrentPlayer(Owner);

    /// <summary>Returns a copy of the movement data for a sub-state, with the effects of clothes, or null if there is none.</summary>
    public AvatarStateData? GetStateDataFromSubState(AvatarSubState sub)
    {
        if (mModifiedStateData is null)
        {
            InitializeModifiedStateData();
        }
        // The caller gets a clone of its own, so changing it doesn't reach the stored entry;
        // ChangeStateData does.
        return Array.Find(mModifiedStateData!, stateData => stateData._State == sub)?.Clone();
    }

    /// <summary>Message handler: the state was set.</summary>
    public void OnSetState()
    {
        if (pIsCurrentPlayer)
        {
            mState = AvAvatar.pState;
            mPrevState = AvAvatar.pPrevState;
            // Listeners run before the old state is left: after a zipline they see the new state,
            // but the figure is still on its carrier.
            OnAvatarStateChange?.Invoke();
        }
        NotifyPetOfStateEnd();
        Leave(mPrevState);
        Enter(mState);
    }

    /// <summary>Message handler: the sub-state was set.</summary>
    public void OnSetSubState(AvatarSubState old)
    {
        if (pIsCurrentPlayer)
        {
            mSubState = AvAvatar.pSubState;
        }
        if (GetStateDataFromSubState(mSubState) is not { } stateData)
        {
            if (pIsCurrentPlayer)
            {
                VlxDebug.LogError("Missing avatar substate " + mSubState);
            }
            return;
        }
        pCurrentStateData = stateData;
        // The rest is for a real change. Setting GLIDING during a glide, for example, would
        // otherwise run Leave and end that glide.
        if (old == mSubState)
        {
            return;
        }
        if (FindCamera(out AvatarCamera? camera))
        {
            camera.SetAvatarCamParams(stateData._AvatarCameraParams, mSubState);
        }
        // With no gravity to work against it, vertical speed left from a jump or fall could last,
        // so it is dropped.
        if (stateData._Gravity == 0f)
        {
            pVelocity = pVelocity with { Y = 0f };
        }
        // Must come before Leave, which resets values in the animator.
        if (mAnimator == null)
        {
            mAnimator = GetBelow<GraphPlayer>();
        }
        Leave(old);
        // Entering any sub-state but NORMAL ends carrying. With false, the thing itself is
        // dropped, while a duplicate is destroyed.
        if (mSubState != AvatarSubState.NORMAL)
        {
            RemoveCarriedObject(false);
        }
        if (mSubState == AvatarSubState.DIVESUIT && mAnimator != null)
        {
            mAnimator.SetBool(UNDERWATER_WALK, true);
        }
    }

    /// <summary>Changes the movement data of a sub-state, even if the figure is in that sub-state now.</summary>
    internal void ChangeStateData(AvatarSubState sub, Action<AvatarStateData> change)
    {
        if (mModifiedStateData is null)
        {
            InitializeModifiedStateData();
        }
        if (Array.Find(mModifiedStateData!, stateData => stateData._State == sub) is { } storedData)
        {
            change(storedData);
        }
        // The data in use is a clone, so it needs the change too. The callback runs once on each
        // copy: doubling a speed of 4 gives 8 in both, not 16. The stored entry keeps the change
        // for the next time the sub-state is set.
        if (pCurrentStateData?._State == sub)
        {
            change(pCurrentStateData);
        }
    }

    /// <summary>
    /// Clones the entries so that changes don't reach _StateData. Running this again would discard
    /// the changes made so far, hence the null checks before the calls.
    /// </summary>
    private void InitializeModifiedStateData() => mModifiedStateData = Array.ConvertAll(_StateData, static stateData => stateData.Clone());

    /// <summary>
    /// Relies on mPrevState being up to date, and runs before Leave, so a slide's end position is
    /// read before the ride is cleaned up.
    /// </summary>
    private void NotifyPetOfStateEnd()
    {
        if (pPetObject == null)
        {
            return;
        }
        switch (mPrevState)
        {
            case AvatarState.SPRINGBOARD:
                pPetObject.OnAvatarSpringBoardStateEnded();
                break;
            case AvatarState.SLIDING:
                pPetObject.OnAvatarSlidingStateEnded(transform.Position);
                break;
            case AvatarState.ZIPLINE:
                pPetObject.OnAvatarZiplineStateEnded();
                break;
        }
    }

    /// <summary>
    /// Here mState is already the new state, which the first case uses: going from NONE to IDLE
    /// clears pCurrentAnim, while setting NONE again keeps it.
    /// </summary>
    private void Leave(AvatarState state)
    {
        switch (state)
        {
            case AvatarState.NONE when mState != AvatarState.NONE:
                pCurrentAnim = "";
                break;
            case AvatarState.ZIPLINE or AvatarState.SLIDING or AvatarState.SPRINGBOARD:
                EndSplineRide(state, mEndReached);
                break;
            case AvatarState.CANNON:
                EndLaunch();
                break;
            case AvatarState.ONSPLINE:
                ClearSpline();
                mEndReached = false;
                CurrentPos = Speed = 0f;
                break;
        }
    }

    private void EndSplineRide(AvatarState ride, bool isAtEnd)
    {
        ClearSpline();
        if (pIsCurrentPlayer)
        {
            AvAvatar.SetUIActive(true);
            AvAvatar.pInputEnabled = true;
        }
        if (FindCamera(out AvatarCamera? camera))
        {
            camera._IgnoreCollision = false;
        }
        Transform? carrier = transform.Parent;
        // The figure is detached first, so that it is no longer below the carrier when that is
        // destroyed.
        if (ride == AvatarState.ZIPLINE && carrier != null)
        {
            SetParent(null);
            Destroy(carrier.Owner);
        }
        // Must come after leaving the carrier, which tilts with its rope.
        transform.LocalEulerAngles = new Vector3(0f, transform.LocalEulerAngles.Y, 0f);
        if (ride == AvatarState.SPRINGBOARD)
        {
            EndLaunch();
        }
        else if (!isAtEnd)
        {
            // A zipline or slide that is left early stops the music; one that reached its end lets
            // it play on.
            SoundChannel.StopPool("Music_Pool");
        }
    }

    /// <summary>
    /// Counterpart of Enter for SPRINGBOARD and CANNON, which set the camera to
    /// LAUNCHED_CAMERA_SPEED.
    /// </summary>
    private void EndLaunch()
    {
        ClearSpline();
        SendToCamera("ResetSpeed");
        SoundChannel.StopPool("SFX_Pool");
    }

    private void Enter(AvatarState state)
    {
        switch (state)
        {
            case AvatarState.NONE or AvatarState.IDLE or AvatarState.PAUSED:
                if (!pPlayerMounted)
                {
                    ResetRootRotation();
                }
                // Without movement data the present value stays.
                pFidgetTime = pCurrentStateData?._FidgetTimeMax ?? pFidgetTime;
                break;
            case AvatarState.SPRINGBOARD or AvatarState.CANNON:
                SendToCamera("SetSpeed", LAUNCHED_CAMERA_SPEED);
                break;
            case AvatarState.SPIN:
                // OnJumpPressed can start a spin during a fall, which this halts; horizontal speed
                // is kept.
                pVelocity = pVelocity with { Y = 0f };
                break;
        }
    }

    private void Leave(AvatarSubState old)
    {
        switch (old)
        {
            case AvatarSubState.SWIMMING:
                ApplySwimAnim(SwimAnimState.NONE);
                break;
            case AvatarSubState.FLYING:
                LeaveFlight();
                break;
            case AvatarSubState.GLIDING:
                LeaveFlight();
                if (mAnimator != null)
                {
                    mAnimator.SetFloat("fVertical", 0f);
                }
                // Needed when a scene change or water ends the glide instead of a landing.
                if (pIsPlayerGliding)
                {
                    // Cleared before the call, so that code run by OnGlideEnd already finds the
                    // glide over. If the flag was cleared earlier, OnGlideEnd isn't called from
                    // here.
                    pIsPlayerGliding = false;
                    OnGlideEnd();
                }
                break;
            case AvatarSubState.WALLCLIMB:
                LeaveWall();
                break;
            case AvatarSubState.DIVESUIT when mAnimator != null && mAnimator.GetBool(UNDERWATER_WALK):
                mAnimator.SetBool(UNDERWATER_WALK, false);
                break;
        }
    }

    private void LeaveFlight()
    {
        if (FindCamera(out AvatarCamera? camera))
        {
            camera.SetLayer(AvatarCamera.CameraLayer.LAYER_AVATAR, 0f);
        }
    }

    /// <summary>Gets the camera that follows this figure. Only the player's figure has one.</summary>
    private bool FindCamera([NotNullWhen(true)] out AvatarCamera? camera)
    {
        // An out parameter must be set even if the checks below stop before TryGet.
        camera = null;
        return pIsCurrentPlayer && AvAvatar.pAvatarCam != null && AvAvatar.pAvatarCam.TryGet(out camera);
    }

    /// <summary>
    /// Sends by name without looking for an AvatarCamera, unlike FindCamera. Calls for other
    /// figures are dropped, so they don't disturb the player's camera.
    /// </summary>
    private void SendToCamera(string message, object? argument = null)
    {
        if (pIsCurrentPlayer && AvAvatar.pAvatarCam != null)
        {
            AvAvatar.pAvatarCam.Send(message, argument);
        }
    }
}
