using Veltrix.Inputs;
using Veltrix.Pet;

namespace Veltrix.Avatars;

// Glides, from the take-off to the landing.
public partial class AvatarController
{
    internal const string GLIDE_ROOT = "GlideRoot";

    private const string NO_LANDING = "NoLanding";

    /// <summary>Initial upward speed of a glide that does not begin on a pet.</summary>
    private const float UNMOUNTED_TAKE_OFF_SPEED = 2f;

    /// <summary>Height above the model's feet of the point around which it leans.</summary>
    private const float GLIDE_ROOT_HEIGHT = 0.7f;

    private static readonly string[] RiderInputs = [FLAP, BRAKE];

    private readonly List<SceneObject> mGlidingFxList = [];

    /// <summary>Buttons that are hidden during the glide.</summary>
    private readonly List<string> mHiddenInputs = [];

    /// <summary>Inserted between the figure and its model during a glide, so that the model can lean.</summary>
    private SceneObject? mGlidingParentObject;

    private bool mWasPlayerMounted;
    private bool mWasPlayerGliding;

    /// <summary>Starts a glide, also from a pet's back.</summary>
    public void InitiateGliding()
    {
        if (pIsPlayerGliding && mSubState == AvatarSubState.GLIDING)
        {
            return;
        }
        StopBouncingObject();
        bool hasPet = FindPet(out SanctuaryPet? pet);
        if (hasPet && pPlayerMounted)
        {
            pet!.OnFlyDismount(Owner, true);
            mWasPlayerMounted = true;
        }
        mWasPlayerGliding = false;
        pIsPlayerGliding = true;
        InvalidateFlightData();
        pState = AvatarState.MOVING;
        pSubState = AvatarSubState.GLIDING;
        ShowSoarButton(false);
        if (_MainRoot != null)
        {
            mGlidingParentObject = new SceneObject(GLIDE_ROOT, transform);
            mGlidingParentObject.Transform.LocalPosition = _MainRoot.LocalPosition + new Vector3(0f, GLIDE_ROOT_HEIGHT, 0f);
            _MainRoot.SetParent(mGlidingParentObject.Transform);
        }
        UpdateGliding();
        HideRiderInputs();
        mWasPlayerMounted = false;
        if (hasPet)
        {
            pet!.pIsFlying = true;
            pet.SetClickableActive(false);
        }
        AddGlideEffects();
    }

    /// <summary>Determines whether the figure can beat wings, and takes off.</summary>
    public void UpdateGliding()
    {
        if (pIsCurrentPlayer && AvAvatar.pLevelState != AvatarLevelState.FLIGHTSCHOOL)
        {
            pFlyingGlidingMode = !(pPlayerMounted && FindPet(out SanctuaryPet? pet) && pet.pAge >= RaisedPetData.GetAgeIndex(RaisedPetStage.ADULT));
        }
        pFlyingFlapCooldownTimer = pFlyingBoostTimer = 0f;
        SetFlyingState(FlyingState.TakeOffGliding);
    }

    public void EnterGlideSubState()
    {
        pVelocity = Vector3.Zero;
        if (pIsCurrentPlayer)
        {
            AvAvatar.SetUIActive(false);
        }
        SetWingsShown(true);
    }

    public void LeaveGlideSubState()
    {
    }

    /// <summary>Ends a glide: the figure stands on its feet, and the suit can be taken off for some time.</summary>
    public void OnGlideLanding()
    {
        pIsPlayerGliding = false;
        mWasPlayerGliding = true;
        pState = AvatarState.IDLE;
        pSubState = AvatarSubState.NORMAL;
        ShowSoarButton(false);
        OnGlideEnd();
        SetFlyingState(FlyingState.Grounded);
    }

    /// <summary>Restores the model, the buttons and the pet after a glide.</summary>
    public void OnGlideEnd()
    {
        if (_MainRoot != null && mGlidingParentObject != null)
        {
            _MainRoot.SetParent(transform);
            _MainRoot.LocalPosition = Vector3.Zero;
            _MainRoot.LocalRotation = Quaternion.Identity;
        }
        if (_FlyingBone != null)
        {
            _FlyingBone.LocalRotation = Quaternion.Identity;
        }
        Destroy(mGlidingParentObject);
        mGlidingParentObject = null;
        mGlidingFxList.ForEach(static effect => Destroy(effect));
        mGlidingFxList.Clear();
        // Hidden during the glide, but needed on foot: the button for wing beats is also the one for jumps.
        mHiddenInputs.ForEach(static input => VlxInput.pInstance.EnableInputType(input, InputType.BUTTONS, true));
        mHiddenInputs.Clear();
        if (FindPet(out SanctuaryPet? pet))
        {
            pet.pIsFlying = false;
            pet.SetClickableActive(true);
        }
    }

    /// <summary>Ends the flight when the figure or its pet has reached the ground.</summary>
    public void ProcessOnLand()
    {
        if (pPlayerMounted)
        {
            Owner.SendBelow("OnFlyLanding", Owner);
        }
        else
        {
            OnGlideLanding();
        }
    }

    private static void RotateAbout(Transform target, Vector3 pivot, Vector3 axis, float degrees)
    {
        var rotation = Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees));
        target.Position = pivot + Vector3.Transform(target.Position - pivot, rotation);
        target.Rotation = rotation * target.Rotation;
    }

    /// <summary>Ends a flight that touches suitable ground at low speed.</summary>
    private void LandIfPossible()
    {
        // A figure that takes off close to the ground may touch it again.
        bool isTakingOff = mFlyingState is FlyingState.TakeOff or FlyingState.TakeOffGliding && pVelocity.Y > 0f;
        if (_NoFlyingLanding || isTakingOff || !(pFlyingGlidingMode || (FindPet(out SanctuaryPet? pet) && pFlightSpeed < pet.pRunSpeed)))
        {
            return;
        }
        Vector3 rayStart = transform.Position + new Vector3(0f, 0.5f, 0f);
        if (!Runtime.Current.Colliders.CastDown(rayStart, out RayHit ground, 1f, Utilities.GetGroundRayCheckLayers())
            || ground.Collider.Owner.Tag is WATER or NO_LANDING)
        {
            return;
        }
        if (pFlyingRotationPivot != null && _FlyingBone != null)
        {
            Vector3 angles = _FlyingBone.LocalEulerAngles;
            RotateAbout(_FlyingBone, pFlyingRotationPivot.Position, _FlyingBone.Right, -angles.X);
            RotateAbout(_FlyingBone, pFlyingRotationPivot.Position, _FlyingBone.Forward, -angles.Z);
        }
        ProcessOnLand();
        if (pIsPlayerGliding)
        {
            pIsPlayerGliding = false;
            OnGlideEnd();
        }
    }

    /// <summary>Tilts the model with the joystick.</summary>
    private void TiltGlider(float horizontal, float vertical)
    {
        if (_MainRoot == null)
        {
            return;
        }
        var tilt = new Vector3(vertical * (pCurrentStateData?._MaxForwardBackwardTilt ?? 0f), 0f, -horizontal * (pCurrentStateData?._MaxSidewaysTilt ?? 0f));
        _MainRoot.LocalEulerAngles = pIsCurrentPlayer ? tilt : Vector3.Zero;
        Transform? wing = _MainRoot.Find("Wing");
        if (wing != null)
        {
            wing.LocalRotation = _MainRoot.LocalRotation;
        }
    }

    private void ApplyGlidePitchAndRoll()
    {
        if (_MainRoot == null || mGlidingParentObject == null)
        {
            return;
        }
        _MainRoot.LocalEulerAngles = new Vector3(0f, pFlyingRoll * 360f, 0f);
        mGlidingParentObject.Transform.LocalEulerAngles = new Vector3((pFlyingPitch * 360f) + _GlidingAngle, 0f, 0f);
        if (_ApplyGlideFxOnDive)
        {
            foreach (SceneObject effect in mGlidingFxList)
            {
                effect.IsActive = pFlyingPitch > 0.01f;
            }
        }
    }

    private void HideRiderInputs()
    {
        VlxInput inputs = VlxInput.pInstance;
        foreach (string input in RiderInputs)
        {
            if (inputs.GetInputTypeState(input, InputType.BUTTONS))
            {
                inputs.EnableInputType(input, InputType.BUTTONS, false);
                mHiddenInputs.Add(input);
            }
        }
    }

    private void AddGlideEffects()
    {
        foreach (FxData entry in _GlidingFxData)
        {
            if (entry._Fx == null)
            {
                continue;
            }
            SceneObject effect = Instantiate(entry._Fx);
            effect.Transform.SetParent(entry._Bone == null ? transform : entry._Bone);
            effect.Transform.LocalPosition = entry._Offset;
            effect.IsActive = !_ApplyGlideFxOnDive;
            mGlidingFxList.Add(effect);
        }
    }
}
