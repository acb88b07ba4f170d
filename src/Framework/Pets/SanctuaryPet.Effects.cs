namespace Veltrix.Pet;

// Effects of the surroundings: the pet leans on slopes, looks at things, leaves trails and makes splashes in water.
public partial class SanctuaryPet
{
    private const string TINT = "_TintColor";

    /// <summary>Cosine of the steepest slope on which it leans with the ground; on steeper ones it stands upright.</summary>
    private const float MIN_SLOPE_COSINE = 0.707f;

    /// <summary>Sine of the steepest climb on which it leaves a trail.</summary>
    private const float MAX_TRAIL_CLIMB = 0.17364818f;

    private const float TILT_SPEED = 5f;
    private const float HEIGHT_MOVE_SECONDS = 0.5f;
    private const float HEIGHT_MOVE_SPEED = 0.5f;
    private const float MAX_IDLE_SPEED = 0.2f;
    private const float WATER_CHECK_INTERVAL = 0.2f;

    /// <summary>Effect that is shown while it rests in water.</summary>
    public SceneObject? _PetSwimIdleFx;

    /// <summary>Added to the position that it looks at.</summary>
    public Vector3 _Head_LookAt_Offset;

    private float mCurFXAlpha;
    private float mMoveToTimer;
    private float mMoveToHeight;
    private float mMoveFromHeight;
    private float mWaterCheckTime;
    private SceneObject? mWaterParticleObj;

    public bool IsSwimming() => _IdleAnimName == _AnimNameSwim;

    /// <summary>Whether it hardly moves.</summary>
    public bool IsPetSwimIdle() => mSpeed < MAX_IDLE_SPEED;

    public override void CheckSwim(Collider collider)
    {
        if (!collider.Transform.IsSameOrBelow(transform) && !(mAvatar != null && collider.Transform.IsSameOrBelow(mAvatar)))
        {
            base.CheckSwim(collider);
        }
    }

    public override void ApplySwim(bool apply)
    {
        if (AIActor == null || FindClip(_AnimNameSwim) is null)
        {
            return;
        }
        if (apply && !pIsMounted)
        {
            AIActor.SetState(AISanctuaryPetFSM.SWIMMING);
        }
        else if (!apply && AIActor._State == AISanctuaryPetFSM.SWIMMING)
        {
            AIActor.SetState(AISanctuaryPetFSM.NORMAL);
        }
        base.ApplySwim(apply);
    }

    /// <summary>Turns a head bone, unless the AI does so in its current state.</summary>
    public override void UpdateHeadBone(LookAtHeadBoneData data)
    {
        if (AIActor == null || AIActor._State is AISanctuaryPetFSM.MOUNTED or AISanctuaryPetFSM.SCIENCE_LAB)
        {
            base.UpdateHeadBone(data);
        }
    }

    public override void SetHeadBoneLookAt(LookAtHeadBoneData data, Vector3 position, Vector3 up) =>
        base.SetHeadBoneLookAt(data, position + _Head_LookAt_Offset, up);

    public override void TweenOutDone()
    {
        base.TweenOutDone();
        foreach (LookAtHeadBoneData data in pHeadBonesLookAtData)
        {
            if (data.mHeadBone != null)
            {
                data.mHeadBone.LocalRotation = data.mOriginalRotation;
            }
        }
    }

    /// <summary>Makes it lean with the ground.</summary>
    /// <param name="n">The normal of the ground.</param>
    /// <param name="bLerp">Whether it leans gradually.</param>
    public void OrientToNormal(Vector3 n, bool bLerp)
    {
        if (mFerrunRootBone == null || n.LengthSquared() <= float.Epsilon)
        {
            return;
        }
        Vector3 forward = Vector3.Cross(Vector3.Cross(n, transform.Forward), n);
        if (forward.LengthSquared() < 1e-8f)
        {
            return;
        }
        Quaternion rotation = Rotations.FromDirection(forward, n);
        mFerrunRootBone.Rotation = bLerp
            ? Quaternion.Slerp(mFerrunRootBone.Rotation, rotation, Math.Min(1f, Runtime.Current.Time.Delta * TILT_SPEED))
            : rotation;
    }

    /// <summary>Moves towards a height for half a second, at half a unit per second.</summary>
    /// <param name="to">The height; 0 stops the current move.</param>
    public void MoveToHeight(float to)
    {
        mMoveToTimer = to == 0f ? 0f : HEIGHT_MOVE_SECONDS;
        (mMoveToHeight, mMoveFromHeight) = (to, transform.Position.Y);
    }

    /// <summary>Updates its trails and the effects in water.</summary>
    public void PetFXUpdate()
    {
        bool isFadingIn = mIsAccelerating && transform.Forward.Y <= MAX_TRAIL_CLIMB && pIsMounted && pCurrentSkillType == PetSpecialSkillType.FLY;
        float alpha = Math.Clamp(mCurFXAlpha + (isFadingIn ? Runtime.Current.Time.Delta : -Runtime.Current.Time.Delta), 0f, 1f);
        if (alpha != mCurFXAlpha)
        {
            mCurFXAlpha = alpha;
            foreach (TrailRenderer trail in mTrailFX)
            {
                if (trail != null)
                {
                    SetTrailAlpha(trail, alpha);
                }
            }
        }
        UpdateWaterSplash();
    }

    /// <summary>Stops the emitters of an effect, and destroys its object.</summary>
    public virtual void StopParticles(SceneObject? effect)
    {
        if (effect != null)
        {
            Array.ForEach(effect.GetAllBelow<ParticleEmitter>(), static emitter => emitter.Stop());
            Destroy(effect);
        }
    }

    private static void SetTrailAlpha(TrailRenderer trail, float alpha)
    {
        trail.Owner.IsActive = alpha > float.Epsilon;
        for (int i = 0; i < trail.Materials.Count; i++)
        {
            if (trail.Materials[i].Has(TINT))
            {
                MaterialValue tint = trail.OwnMaterial(i).GetOrAddValue(TINT);
                tint.Color = tint.Color with { A = alpha };
            }
        }
    }

    private void UpdateHeightMove()
    {
        if (mMoveToTimer <= 0f)
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        mMoveToTimer -= seconds;
        mMoveFromHeight += Math.Clamp(mMoveToHeight - mMoveFromHeight, -HEIGHT_MOVE_SPEED * seconds, HEIGHT_MOVE_SPEED * seconds);
        transform.Position = transform.Position with { Y = mMoveFromHeight };
    }

    private void UpdateWaterSplash()
    {
        if (!IsSwimming() || !IsPetSwimIdle())
        {
            StopParticles(mWaterParticleObj);
            mWaterParticleObj = null;
            mWaterCheckTime = 0f;
            return;
        }
        mWaterCheckTime -= Runtime.Current.Time.Delta;
        if (mWaterParticleObj != null || _PetSwimIdleFx == null || mWaterCheckTime > 0f)
        {
            return;
        }
        mWaterCheckTime = WATER_CHECK_INTERVAL;
        if (FindWaterSurface() is { } surface)
        {
            mWaterParticleObj = Instantiate(_PetSwimIdleFx);
            (mWaterParticleObj.Transform.Position, mWaterParticleObj.Transform.Rotation) = (surface, transform.Rotation);
            mWaterParticleObj.Transform.SetParent(transform);
        }
    }

    /// <summary>Returns the point on the water's surface at the pet, or null if there is no water.</summary>
    private Vector3? FindWaterSurface()
    {
        Vector3 position = transform.Position;
        SceneObject? water = pWaterObject;
        if (water != null)
        {
            return position with { Y = water.Transform.Position.Y };
        }
        Collider? ground = Utilities.GetGroundHeight(position + (Vector3.UnitY * 0.5f), 5.5f, out float height);
        return ground != null && ground.Owner.Tag == "Water" ? position with { Y = height } : null;
    }
}
