namespace Veltrix.Avatars;

/// <content>Flights on a pet, and glides.</content>
public partial class AvatarController
{
    /// <summary>Shows developers how the figure flies.</summary>
    [RunTime]
    public bool mDisplayFlyingData;

    private FlyingState mFlyingState = FlyingState.TakeOff;
    private float mFlyingPositionBoost;
    private float mOriginalBonusMaxSpeedWithBoost;

    /// <summary>How this figure flies, with all that it wears; who sets it gives it what was authored.</summary>
    public AvatarFlyingData? pFlyingData
    {
        get => mFlyingData ?? _FlyingData;
        set
        {
            _FlyingData = value;
            mFlyingData = null;
            _BonusMaxSpeedWithBoost = mOriginalBonusMaxSpeedWithBoost;
            RefreshFlightData();
        }
    }

    public float pFlyTakeOffTimer { get; set; } = 3f;

    /// <summary>What is left of the last beat of the wings.</summary>
    public float pFlyingFlapCooldownTimer { get; set; }

    public float pFlyingBoostTimer { get; set; }

    /// <summary>Flying without beating the wings.</summary>
    public bool pFlyingGlidingMode { get; set; }

    /// <summary>In turns.</summary>
    public float pFlyingRoll { get; set; }

    /// <summary>In turns; above 0 it goes down.</summary>
    public float pFlyingPitch { get; set; }

    public float pFlightSpeed { get; set; }

    public float pMaxFlightSpeed { get; private set; }

    public bool pIsBraking { get; private set; }

    /// <summary>Helps whoever is behind in a race, and nobody elsewhere.</summary>
    public float pFlyingPositionBoost
    {
        get => AvAvatar.pLevelState == AvatarLevelState.RACING ? mFlyingPositionBoost : 0f;
        set => mFlyingPositionBoost = value;
    }

    public Transform? pFlyingRotationPivot { get; set; }

    public bool IsFlyingOrGliding() => mSubState is AvatarSubState.FLYING or AvatarSubState.GLIDING;

    public void SetFlyingState(FlyingState s)
    {
        OnPetFlyingStateChanged?.Invoke(s);
        mFlyingState = s;
    }

    public void SetFlyingHover(bool h) => SetFlyingState(h ? FlyingState.Hover : FlyingState.Normal);

    public bool IsFlyingHover() => mFlyingState == FlyingState.Hover;

    /// <summary>Everybody in the air brakes, until somebody takes off.</summary>
    public void StopFlying()
    {
        mFlyingState = FlyingState.Normal;
        mForceBraking = true;
    }

    /// <summary>Makes a rider fly at a speed.</summary>
    public void SetPushSpeed(float speed) => pFlightSpeed = pPlayerMounted ? speed : pFlightSpeed;

    /// <summary>Slows the flight down for some seconds.</summary>
    public void OnEffectSlow(float strength, float time)
    {
    }

    public void UpdateEffectModifiers()
    {
    }

    /// <summary>A frame of a flight, steered by both axes.</summary>
    public void UpdateFlying(float HorizInput, float VertInput)
    {
    }

    public void UpdateFlyingControl(float HorizInput, float VertInput)
    {
    }

    /// <summary>Begins a glide.</summary>
    public void InitiateGliding()
    {
    }

    /// <summary>Finds out whether the wings beat, and takes off.</summary>
    public void UpdateGliding()
    {
    }

    public void EnterGlideSubState()
    {
    }

    public void LeaveGlideSubState()
    {
    }

    public void OnGlideLanding()
    {
    }

    /// <summary>Puts the model upright again and removes what a glide had brought.</summary>
    public void OnGlideEnd()
    {
    }

    public void ProcessOnLand()
    {
    }

    public void SetFlyingAvatarCamParams(Transform? inTarget, Transform? pitchBone)
    {
    }

    /// <summary>Ends a flight on ground that it has touched slowly.</summary>
    private void TryLanding()
    {
    }

    private void TiltGlider(float horizontal, float vertical)
    {
    }

    /// <summary>Slows down a flight that has hit something; the answer is whether it has.</summary>
    public bool CheckCollision(Collider my, Collider other) => false;
}
