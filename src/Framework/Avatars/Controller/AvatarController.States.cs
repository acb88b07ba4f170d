using System.Diagnostics.CodeAnalysis;
using Veltrix.Sounds;

namespace Veltrix.Avatars;

// What the figure does and how it moves, and what each change brings about.
public partial class AvatarController
{
    private const string UNDERWATER_WALK = "bUnderwaterWalk";
    private const float THROWN_CAMERA_SPEED = 100f;

    private AvatarState mState;
    private AvatarState mPrevState;
    private AvatarSubState mSubState;

    /// <summary>The records as the clothes change them; made when they are first asked for.</summary>
    private AvatarStateData[]? mModifiedStateData;

    private GraphPlayer? mAnimator;

    /// <summary>Setting it to what it is begins it anew.</summary>
    public AvatarState pState
    {
        get => mState;
        set
        {
            if (pIsPlayers)
            {
                AvAvatar.pState = value;
                return;
            }
            mPrevState = mState;
            mState = value;
            OnSetState();
        }
    }

    /// <summary>Setting it to what it is only gives the figure a new copy of the record.</summary>
    public AvatarSubState pSubState
    {
        get => mSubState;
        set
        {
            if (pIsPlayers)
            {
                AvAvatar.pSubState = value;
                return;
            }
            AvatarSubState old = mSubState;
            mSubState = value;
            OnSetSubState(old);
        }
    }

    private bool pIsPlayers => AvAvatar.IsCurrentPlayer(Owner);

    /// <summary>The figure's copy of the record of a sub-state, with what its clothes change; none without one.</summary>
    public AvatarStateData? GetStateDataFromSubState(AvatarSubState sub)
    {
        if (mModifiedStateData is null)
        {
            InitializeModifiedStateData();
        }
        return Array.Find(mModifiedStateData!, record => record._State == sub)?.Clone();
    }

    /// <summary>The message that the state was set.</summary>
    public void OnSetState()
    {
        if (pIsPlayers)
        {
            mState = AvAvatar.pState;
            mPrevState = AvAvatar.pPrevState;
            OnAvatarStateChange?.Invoke();
        }
        TellFollower();
        Leave(mPrevState);
        Enter(mState);
    }

    /// <summary>The message that the sub-state was set.</summary>
    public void OnSetSubState(AvatarSubState old)
    {
        if (pIsPlayers)
        {
            mSubState = AvAvatar.pSubState;
        }
        if (GetStateDataFromSubState(mSubState) is not { } record)
        {
            if (pIsPlayers)
            {
                VlxDebug.LogError("Missing avatar substate " + mSubState);
            }
            return;
        }
        pCurrentStateData = record;
        if (old == mSubState)
        {
            return;
        }
        if (FindCamera(out AvatarCamera? camera))
        {
            camera.SetAvatarCamParams(record._AvatarCameraParams, mSubState);
        }
        if (record._Gravity == 0f)
        {
            pVelocity = pVelocity with { Y = 0f };
        }
        if (mAnimator == null)
        {
            mAnimator = GetBelow<GraphPlayer>();
        }
        Leave(old);
        if (mSubState != AvatarSubState.NORMAL)
        {
            RemoveCarriedObject(false);
        }
        if (mSubState == AvatarSubState.DIVESUIT && mAnimator != null)
        {
            mAnimator.SetBool(UNDERWATER_WALK, true);
        }
    }

    /// <summary>Changes the record of a sub-state from now on, also while the figure moves by it.</summary>
    internal void ChangeStateData(AvatarSubState sub, Action<AvatarStateData> change)
    {
        if (mModifiedStateData is null)
        {
            InitializeModifiedStateData();
        }
        if (Array.Find(mModifiedStateData!, record => record._State == sub) is { } kept)
        {
            change(kept);
        }
        if (pCurrentStateData?._State == sub)
        {
            change(pCurrentStateData);
        }
    }

    private void InitializeModifiedStateData() => mModifiedStateData = Array.ConvertAll(_StateData, static record => record.Clone());

    private void TellFollower()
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

    private void Leave(AvatarState state)
    {
        switch (state)
        {
            case AvatarState.NONE when mState != AvatarState.NONE:
                pCurrentAnim = "";
                break;
            case AvatarState.ZIPLINE or AvatarState.SLIDING or AvatarState.SPRINGBOARD:
                LeaveRide(state, mEndReached);
                break;
            case AvatarState.CANNON:
                EndThrow();
                break;
            case AvatarState.ONSPLINE:
                ClearSpline();
                mEndReached = false;
                CurrentPos = Speed = 0f;
                break;
        }
    }

    private void LeaveRide(AvatarState ride, bool isAtEnd)
    {
        ClearSpline();
        if (pIsPlayers)
        {
            AvAvatar.SetUIActive(true);
            AvAvatar.pInputEnabled = true;
        }
        if (FindCamera(out AvatarCamera? camera))
        {
            camera._IgnoreCollision = false;
        }
        Transform? carrier = transform.Parent;
        if (ride == AvatarState.ZIPLINE && carrier != null)
        {
            SetParent(null);
            Destroy(carrier.Owner);
        }
        // Only now: the carrier leans with its rope.
        transform.LocalEulerAngles = new Vector3(0f, transform.LocalEulerAngles.Y, 0f);
        if (ride == AvatarState.SPRINGBOARD)
        {
            EndThrow();
        }
        else if (!isAtEnd)
        {
            SoundChannel.StopPool("Music_Pool");
        }
    }

    private void EndThrow()
    {
        ClearSpline();
        TellCamera("ResetSpeed");
        SoundChannel.StopPool("SFX_Pool");
    }

    private void Enter(AvatarState state)
    {
        switch (state)
        {
            case AvatarState.NONE or AvatarState.IDLE or AvatarState.PAUSED:
                if (!pPlayerMounted)
                {
                    Straighten();
                }
                pFidgetTime = pCurrentStateData?._FidgetTimeMax ?? pFidgetTime;
                break;
            case AvatarState.SPRINGBOARD or AvatarState.CANNON:
                TellCamera("SetSpeed", THROWN_CAMERA_SPEED);
                break;
            case AvatarState.SPIN:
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
                // Also when the scene or the water ends the glide, and not a landing.
                if (pIsPlayerGliding)
                {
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

    /// <summary>The camera that follows this figure; none follows others than the player's.</summary>
    private bool FindCamera([NotNullWhen(true)] out AvatarCamera? camera)
    {
        camera = null;
        return pIsPlayers && AvAvatar.pAvatarCam != null && AvAvatar.pAvatarCam.TryGet(out camera);
    }

    private void TellCamera(string message, object? argument = null)
    {
        if (pIsPlayers && AvAvatar.pAvatarCam != null)
        {
            AvAvatar.pAvatarCam.Send(message, argument);
        }
    }
}
