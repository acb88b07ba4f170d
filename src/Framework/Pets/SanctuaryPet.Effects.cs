namespace Veltrix.Pet;

// How it shows where it is: it leans with the ground, looks around, leaves trails, and is seen in water.
public partial class SanctuaryPet
{
    private const string TINT = "_TintColor";

    /// <summary>On steeper ground it stands upright; the cosine of the slope.</summary>
    private const float STEEP = 0.707f;

    /// <summary>Climbing more than this it leaves no trail; the sine of the slope.</summary>
    private const float CLIMBING = 0.17364818f;

    private const float TILTING = 5f;
    private const float HEIGHT_MOVE = 0.5f;
    private const float RESTING = 0.2f;
    private const float WATER_CHECK = 0.2f;

    /// <summary>What is seen about it while it rests in water.</summary>
    public SceneObject? _PetSwimIdleFx;

    /// <summary>Added to what it looks at.</summary>
    public Vector3 _Head_LookAt_Offset;

    private float mCurFXAlpha;
    private float mMoveToTimer;
    private float mMoveToHeight;
    private float mMoveFromHeight;
    private float mWaterCheckTime;
    private SceneObject? mWaterParticleObj;

    public bool IsSwimming() => _IdleAnimName == _AnimNameSwim;

    /// <summary>It hardly moves.</summary>
    public bool IsPetSwimIdle() => mSpeed < RESTING;

    public override void CheckSwim(Collider collider)
    {
        if (!collider.Transform.IsBelow(transform) && !(mAvatar != null && collider.Transform.IsBelow(mAvatar)))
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

    /// <summary>Otherwise its mind turns its head.</summary>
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

    /// <summary>Leans it so that it stands on a slope.</summary>
    /// <param name="n">The normal of the ground.</param>
    /// <param name="bLerp">Whether it leans gradually.</param>
    public void OrientToNormal(Vector3 n, bool bLerp)
    {
        if (mFerrunRootBone == null || n.LengthSquared() <= float.Epsilon)
        {
            return;
        }
        Vector3 ahead = Vector3.Cross(Vector3.Cross(n, transform.Forward), n);
        if (ahead.LengthSquared() < 1e-8f)
        {
            return;
        }
        Quaternion rotation = Rotations.Looking(ahead, n);
        mFerrunRootBone.Rotation = bLerp ? Quaternion.Slerp(mFerrunRootBone.Rotation, rotation, Math.Min(1f, Runtime.Current.Time.Delta * TILTING)) : rotation;
    }

    /// <summary>Moves towards a height for a moment.</summary>
    /// <param name="to">0 ends a move that goes on.</param>
    public void MoveToHeight(float to)
    {
        mMoveToTimer = to == 0f ? 0f : HEIGHT_MOVE;
        (mMoveToHeight, mMoveFromHeight) = (to, transform.Position.Y);
    }

    /// <summary>Shows its trails and what belongs to water.</summary>
    public void PetFXUpdate()
    {
        bool grows = mIsAccelerating && transform.Forward.Y <= CLIMBING && pIsMounted && pCurrentSkillType == PetSpecialSkillType.FLY;
        float alpha = Math.Clamp(mCurFXAlpha + (grows ? Runtime.Current.Time.Delta : -Runtime.Current.Time.Delta), 0f, 1f);
        if (alpha != mCurFXAlpha)
        {
            mCurFXAlpha = alpha;
            foreach (TrailRenderer trail in mTrailFX)
            {
                if (trail != null)
                {
                    ShowTrail(trail, alpha);
                }
            }
        }
        UpdateWaterSplash();
    }

    /// <summary>Ends all effects of an object, and the object.</summary>
    public virtual void StopParticles(SceneObject? effect)
    {
        if (effect != null)
        {
            Array.ForEach(effect.GetAllBelow<ParticleEmitter>(), static emitter => emitter.Stop());
            Destroy(effect);
        }
    }

    private static void ShowTrail(TrailRenderer trail, float alpha)
    {
        trail.Owner.IsActive = alpha > float.Epsilon;
        for (int i = 0; i < trail.Materials.Count; i++)
        {
            if (trail.Materials[i].Has(TINT))
            {
                MaterialValue tint = trail.OwnMaterial(i).Value(TINT);
                tint.Color = tint.Color with { A = alpha };
            }
        }
    }

    private void PassHeightMove()
    {
        if (mMoveToTimer <= 0f)
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        mMoveToTimer -= seconds;
        mMoveFromHeight += Math.Clamp(mMoveToHeight - mMoveFromHeight, -HEIGHT_MOVE * seconds, HEIGHT_MOVE * seconds);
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
        mWaterCheckTime = WATER_CHECK;
        if (FindSurface() is { } surface)
        {
            mWaterParticleObj = Instantiate(_PetSwimIdleFx);
            (mWaterParticleObj.Transform.Position, mWaterParticleObj.Transform.Rotation) = (surface, transform.Rotation);
            mWaterParticleObj.Transform.SetParent(transform);
        }
    }

    /// <summary>Where the water's surface is about it.</summary>
    private Vector3? FindSurface()
    {
        Vector3 place = transform.Position;
        SceneObject? water = pWaterObject;
        if (water != null)
        {
            return place with { Y = water.Transform.Position.Y };
        }
        Collider? ground = Utilities.GetGroundHeight(place + (Vector3.UnitY * 0.5f), 5.5f, out float height);
        return ground != null && ground.Owner.Tag == "Water" ? place with { Y = height } : null;
    }
}
