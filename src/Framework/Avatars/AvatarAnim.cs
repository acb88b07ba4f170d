using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>
/// Stands on a figure's body and tells its graph of motions how the figure above it moves. It also plays motions that end
/// by themselves, or as soon as the player wants to go on.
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
    private const int LAYER_DRAG = 3;
    private const int LAYER_UNDERWATER = 4;

    /// <summary>How fast the shown speed follows the real one, in shares a second.</summary>
    private const float SPEED_RATE = 10f;

    /// <summary>What others are told of this figure: a bit for each, the first one lowest.</summary>
    private static readonly string[] mParamList =
    [
        JUMP, FALL, LAND, MOUNTED, CARRY, "bIsFishing", "bFishingCast", "bFishingCastIdle", "bFishingIdle", "bFishingReelIn",
        "bFishingStrike", "ChopTree", "FeedAnimal", "Harvest", "Water", "Milking", "bGliding", "bSwim", "bUWSwim", "bUWSwimBrake",
    ];

    /// <summary>How long a landing shows.</summary>
    public float _MaxLandTime = 0.5f;

    private GraphPlayer? mAnim;
    private AvatarController? mAC;
    private float mCurVelocity;
    private float mLandTimer;

    /// <summary>The figure is shown at rest, however it moves.</summary>
    public bool pTimedOut { get; private set; }

    /// <summary>Another player's program tells what the figure does; it stays so.</summary>
    public bool pUseMMO { get; private set; }

    private bool pHasGraph => mAnim != null && mAnim.Graph != null;

    /// <summary>What the figure does, for others to show.</summary>
    public int PackState()
    {
        int bits = 0;
        for (int i = 0; i < mParamList.Length && pHasGraph; i++)
        {
            bits |= Get(mParamList[i]) ? 1 << i : 0;
        }
        return bits;
    }

    /// <summary>Shows what another player's figure does.</summary>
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

    /// <summary>Shows a figure of which nothing is heard any more at rest.</summary>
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

    /// <summary>For events of clips: tells this object and all below it.</summary>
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
            mAnim.SetWeight(2, 0f);
        }
    }

    protected override void OnLateFrame()
    {
        if (!pHasGraph || mAC == null)
        {
            return;
        }
        // Before the state is asked: a motion that holds the player must come to its end too.
        UpdateCannedAnim();
        if (mAC.pCurrentStateData is not { } record || mAC.pState == AvatarState.NONE)
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        Vector3 velocity = pTimedOut ? Vector3.Zero : mAC.pVelocity;
        bool isFalling = mAC.pState == AvatarState.FALLING;
        if (!pUseMMO)
        {
            Set(MOUNTED, mAC.pPlayerMounted);
            ShowFall(isFalling, velocity.Y, seconds);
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
        ShowSpeed(isFalling ? 1f : ShareOf(velocity with { Y = 0f }, record._MaxForwardSpeed), seconds);
        Set("bSwim", mAC.pSubState == AvatarSubState.SWIMMING);
        Set("bUWSwim", mAC.pSubState == AvatarSubState.UWSWIMMING);
        bool isClimbing = mAC.pSubState == AvatarSubState.WALLCLIMB;
        Set("bClimb", isClimbing);
        if (isClimbing)
        {
            // Whoever goes to the side moves hands and feet as well.
            SetNumber("fClimb", ShareOf(velocity, record._MaxForwardSpeed) * (velocity.Y < 0f ? -1f : 1f));
        }
    }

    /// <summary>Whoever can't move stands still.</summary>
    private static float ShareOf(Vector3 velocity, float most) => most > 0f ? Math.Min(velocity.Length(), most) / most : 0f;

    private void ShowFall(bool isFalling, float upwards, float seconds)
    {
        if (isFalling)
        {
            mLandTimer = 0f;
            Set(LAND, false);
            // Never both: the graph would go back and forth between the two.
            Set(JUMP, upwards >= 0f);
            Set(FALL, upwards < 0f);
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

    private void ShowSpeed(float wanted, float seconds)
    {
        mCurVelocity = float.Lerp(mCurVelocity, wanted, Math.Min(seconds * SPEED_RATE, 1f));
        SetNumber("fSpeed", mCurVelocity);
        if (AvAvatar.pObject != null && transform.Root == AvAvatar.pObject.Transform)
        {
            SetNumber("fHorizontal", UI._GlobalExclusiveUI == null ? VlxInput.GetAxis("Horizontal") : 0f);
        }
    }

    // A graph may do without what its figure never does.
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
