using Veltrix.Inputs;
using Veltrix.Pet;

namespace Veltrix.Avatars;

// Glides, from the take-off to the landing.
public partial class AvatarController
{
    internal const string GLIDE_ROOT = "GlideRoot";

    private const string NO_LANDING = "NoLanding";

    /// <summary>How fast a figure goes upwards at first that takes off from its own feet.</summary>
    private const float OWN_TAKE_OFF_SPEED = 2f;

    /// <summary>How high above the model's feet it leans.</summary>
    private const float GLIDE_ROOT_HEIGHT = 0.7f;

    private static readonly string[] RiderInputs = [FLAP, BRAKE];

    private readonly List<SceneObject> mGlidingFxList = [];

    /// <summary>The buttons that were hidden for the glide.</summary>
    private readonly List<string> mHiddenInputs = [];

    /// <summary>Between the figure and its model in a glide: the model leans with it.</summary>
    private SceneObject? mGlidingParentObject;

    private bool mWasPlayerMounted;
    private bool mWasPlayerGliding;

    /// <summary>Begins a glide, also from a pet's back.</summary>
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
        RefreshFlightData();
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

    /// <summary>Finds out whether the wings beat, and takes off.</summary>
    public void UpdateGliding()
    {
        if (pIsPlayers && AvAvatar.pLevelState != AvatarLevelState.FLIGHTSCHOOL)
        {
            pFlyingGlidingMode = !(pPlayerMounted && FindPet(out SanctuaryPet? pet) && pet.pAge >= RaisedPetData.GetAgeIndex(RaisedPetStage.ADULT));
        }
        pFlyingFlapCooldownTimer = pFlyingBoostTimer = 0f;
        SetFlyingState(FlyingState.TakeOffGliding);
    }

    public void EnterGlideSubState()
    {
        pVelocity = Vector3.Zero;
        if (pIsPlayers)
        {
            AvAvatar.SetUIActive(false);
        }
        SetWingsShown(true);
    }

    public void LeaveGlideSubState()
    {
    }

    /// <summary>Ends a glide: the figure stands on its feet, and the suit may be taken off for a while.</summary>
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

    /// <summary>Puts the model upright again and removes what a glide had brought.</summary>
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
        // On foot the same button is for jumps.
        mHiddenInputs.ForEach(static input => VlxInput.pInstance.EnableInputType(input, InputType.BUTTONS, true));
        mHiddenInputs.Clear();
        if (FindPet(out SanctuaryPet? pet))
        {
            pet.pIsFlying = false;
            pet.SetClickableActive(true);
        }
    }

    /// <summary>The figure has come to the ground, by itself or on a pet.</summary>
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

    private static void RotateAbout(Transform turned, Vector3 place, Vector3 axis, float degrees)
    {
        var turn = Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees));
        turned.Position = place + Vector3.Transform(turned.Position - place, turn);
        turned.Rotation = turn * turned.Rotation;
    }

    /// <summary>Ends a flight on ground that it has touched slowly.</summary>
    private void TryLanding()
    {
        // Who takes off right above the ground may touch it once more.
        bool isTakingOff = mFlyingState is FlyingState.TakeOff or FlyingState.TakeOffGliding && pVelocity.Y > 0f;
        if (_NoFlyingLanding || isTakingOff || !(pFlyingGlidingMode || (FindPet(out SanctuaryPet? pet) && pFlightSpeed < pet.pRunSpeed)))
        {
            return;
        }
        Vector3 above = transform.Position + new Vector3(0f, 0.5f, 0f);
        if (!Runtime.Current.Colliders.CastDown(above, out RayHit ground, 1f, Utilities.GetGroundRayCheckLayers()) || ground.Collider.Owner.Tag is WATER or NO_LANDING)
        {
            return;
        }
        if (pFlyingRotationPivot != null && _FlyingBone != null)
        {
            Vector3 lean = _FlyingBone.LocalEulerAngles;
            RotateAbout(_FlyingBone, pFlyingRotationPivot.Position, _FlyingBone.Right, -lean.X);
            RotateAbout(_FlyingBone, pFlyingRotationPivot.Position, _FlyingBone.Forward, -lean.Z);
        }
        ProcessOnLand();
        if (pIsPlayerGliding)
        {
            pIsPlayerGliding = false;
            OnGlideEnd();
        }
    }

    /// <summary>The model leans as the stick does.</summary>
    private void TiltGlider(float horizontal, float vertical)
    {
        if (_MainRoot == null)
        {
            return;
        }
        var tilt = new Vector3(vertical * (pCurrentStateData?._MaxForwardBackwardTilt ?? 0f), 0f, -horizontal * (pCurrentStateData?._MaxSidewaysTilt ?? 0f));
        _MainRoot.LocalEulerAngles = pIsPlayers ? tilt : Vector3.Zero;
        Transform? wing = _MainRoot.Find("Wing");
        if (wing != null)
        {
            wing.LocalRotation = _MainRoot.LocalRotation;
        }
    }

    private void LeanGlider()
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
