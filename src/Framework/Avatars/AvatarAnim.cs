using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>
/// Belongs on a figure's body. Updates its animation graph with the movement of the figure's controller on the parent object, and
/// plays animations that end by themselves or when the player moves.
/// </summary>
public partial class AvatarAnim : VlxBehaviour, ICannedAnimator
{
    private const string JUMP = "bJump";
    private const string FALL = "bFall";
    private const string LAND = "bLand";
    private const string MOUNTED = "bMounted";
    private const string CARRY = "bCarry";
    private const string DRAG = "bDrag";
    private const int LAYER_CARRY = 1;
    private const int LAYER_UPPER_BODY = 2;
    private const int LAYER_DRAG = 3;
    private const int LAYER_UNDERWATER = 4;

    /// <summary>Rate per second at which the displayed speed approaches the real one.</summary>
    private const float SPEED_SMOOTHING_RATE = 10f;

    /// <summary>Parameters that are sent to other players, one bit each; the first one is the lowest bit.</summary>
    private static readonly string[] mParamList =
    [
        JUMP, FALL, LAND, MOUNTED, CARRY, "bIsFishing", "bFishingCast", "bFishingCastIdle", "bFishingIdle", "bFishingReelIn",
        "bFishingStrike", "ChopTree", "FeedAnimal", "Harvest", "Water", "Milking", "bGliding", "bSwim", "bUWSwim", "bUWSwimBrake",
    ];

    /// <summary>Seconds for which a landing is shown.</summary>
    public float _MaxLandTime = 0.5f;

    private GraphPlayer? mAnim;
    private AvatarController? mAC;
    private float mCurVelocity;
    private float mLandTimer;

    /// <summary>Whether the figure is shown idle, however it moves, because no more updates arrive for it.</summary>
    public bool pTimedOut { get; private set; }

    /// <summary>Whether the figure is animated by updates from another player. Once set, it stays so.</summary>
    public bool pUseMMO { get; private set; }

    private bool pHasGraph => mAnim != null && mAnim.Graph != null;

    /// <summary>Returns the figure's animation parameters as bits, for other players.</summary>
    public int PackState()
    {
        int bits = 0;
        for (int i = 0; i < mParamList.Length && pHasGraph; i++)
        {
            bits |= Get(mParamList[i]) ? 1 << i : 0;
        }
        return bits;
    }

    /// <summary>Applies the animation parameters received from another player.</summary>
    public void UnpackState(int bitstate)
    {
        pTimedOut = false;
        pUseMMO = true;
        for (int i = 0; i < mParamList.Length; i++)
        {
            Set(mParamList[i], (bitstate & (1 << i)) != 0);
        }
        if (mAC != null && !mAC.pPlayerMounted)
        {
            Set(MOUNTED, false);
        }
    }

    /// <summary>Shows the figure idle when no more updates arrive for it.</summary>
    public void ClearState()
    {
        if (!pHasGraph)
        {
            return;
        }
        foreach (string parameter in mParamList)
        {
            Set(parameter, false);
        }
        pTimedOut = true;
    }

    /// <summary>Called by events of clips: sends a message to this object and all its children.</summary>
    public void Message(string message) => SendBelow(message, needsReceiver: true);

    protected override void OnCreated()
    {
        mAnim = Get<GraphPlayer>();
        mAC = transform.Parent == null ? null : transform.Parent.Get<AvatarController>();
    }

    protected override void OnStarted()
    {
        if (pHasGraph)
        {
            mAnim!.SetWeight(0, 1f);
            mAnim.SetWeight(LAYER_CARRY, 0f);
            mAnim.SetWeight(LAYER_UPPER_BODY, 0f);
        }
    }

    protected override void OnLateFrame()
    {
        if (!pHasGraph || mAC == null)
        {
            return;
        }
        // Must come before the state is checked, so that an animation that freezes the player can end.
        UpdateCannedAnim();
        if (mAC.pCurrentStateData is not { } stateData || mAC.pState == AvatarState.NONE)
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        Vector3 velocity = pTimedOut ? Vector3.Zero : mAC.pVelocity;
        bool isFalling = mAC.pState == AvatarState.FALLING;
        if (!pUseMMO)
        {
            Set(MOUNTED, mAC.pPlayerMounted);
            UpdateFall(isFalling, velocity.Y, seconds);
            Set(CARRY, mAC.pPlayerCarrying);
            Set(DRAG, mAC.pPlayerDragging);
            Set("bGliding", mAC.pIsPlayerGliding);
        }
        if (Get(CARRY))
        {
            mAnim!.SetWeight(LAYER_CARRY, 1f);
        }
        mAnim!.SetWeight(LAYER_DRAG, Get(DRAG) ? 1f : 0f);
        bool isUnderWater = mAC.pSubState == AvatarSubState.DIVESUIT;
        Set("bUnderwaterWalk", isUnderWater);
        mAnim.SetWeight(LAYER_UNDERWATER, isUnderWater ? 1f : 0f);
        UpdateSpeed(isFalling ? 1f : GetSpeedRatio(velocity with { Y = 0f }, stateData._MaxForwardSpeed), seconds);
        Set("bSwim", mAC.pSubState == AvatarSubState.SWIMMING);
        Set("bUWSwim", mAC.pSubState == AvatarSubState.UWSWIMMING);
        bool isClimbing = mAC.pSubState == AvatarSubState.WALLCLIMB;
        Set("bClimb", isClimbing);
        if (isClimbing)
        {
            // Moving sideways animates hands and feet too.
            SetNumber("fClimb", GetSpeedRatio(velocity, stateData._MaxForwardSpeed) * (velocity.Y < 0f ? -1f : 1f));
        }
    }

    /// <summary>Returns the speed as a share of the maximum; 0 if the maximum is 0.</summary>
    private static float GetSpeedRatio(Vector3 velocity, float maxSpeed) => maxSpeed > 0f ? Math.Min(velocity.Length(), maxSpeed) / maxSpeed : 0f;

    private void UpdateFall(bool isFalling, float verticalSpeed, float seconds)
    {
        if (isFalling)
        {
            mLandTimer = 0f;
            Set(LAND, false);
            // Never both: the graph would switch back and forth between the two states.
            Set(JUMP, verticalSpeed >= 0f);
            Set(FALL, verticalSpeed < 0f);
            return;
        }
        if (Get(FALL) || Get(JUMP))
        {
            mLandTimer = _MaxLandTime;
        }
        Set(LAND, mLandTimer > 0f);
        Set(JUMP, false);
        Set(FALL, false);
        mLandTimer -= seconds;
    }

    private void UpdateSpeed(float targetSpeed, float seconds)
    {
        mCurVelocity = float.Lerp(mCurVelocity, targetSpeed, Math.Min(seconds * SPEED_SMOOTHING_RATE, 1f));
        SetNumber("fSpeed", mCurVelocity);
        if (AvAvatar.pObject != null && transform.Root == AvAvatar.pObject.Transform)
        {
            SetNumber("fHorizontal", UI._GlobalExclusiveUI == null ? VlxInput.GetAxis("Horizontal") : 0f);
        }
    }

    // A graph may lack the parameters that its figure never uses.
    private bool Get(string parameter) => mAnim!.HasParameter(parameter) && mAnim.GetBool(parameter);

    private void Set(string parameter, bool value)
    {
        if (pHasGraph && mAnim!.HasParameter(parameter))
        {
            mAnim.SetBool(parameter, value);
        }
    }

    private void SetNumber(string parameter, float value)
    {
        if (mAnim!.HasParameter(parameter))
        {
            mAnim.SetFloat(parameter, value);
        }
    }
}
