namespace Veltrix.Avatars;

// What the figure touches: platforms, loose things, and what it bounces on.
public partial class AvatarController : IMoverHandler
{
    /// <summary>A surface that faces up less than this is a wall: it is steeper than 66 degrees.</summary>
    private const float STEEPEST_GROUND = 0.40673664f;

    private Vector3 mForwardCollisionNormal;
    private Vector3 mGroundCollisionNormal;
    private float mPlatformHitTime = -1f;
    private bool mIsBouncing;
    private bool mTriggerJump;

    /// <summary>Carries the figure while it bounces.</summary>
    private SceneObject? mBouncingObject;

    public void OnMoverContact(in MoverContact contact)
    {
        SceneObject met = contact.Collider.Owner;
        OnAvatarCollision?.Invoke(Owner, met);
        if (IsFlyingOrGliding() && !pFlyingGlidingMode && _MainRoot != null)
        {
            Scrape(met, contact.Normal);
        }
        Ride(met);
        Feel(met, contact.Normal);
        Push(met, contact);
        if (met.Tag == "JumpTrigger" && mState == AvatarState.FALLING)
        {
            Jump(_JumpTriggerSound);
        }
        if (met.Tag == "Bounceable" && !mIsBouncing && mSubState != AvatarSubState.FLYING && IsAllowedToBounce() && MathF.Abs(Vector3.Dot(pVelocity, contact.Normal)) > _AvatarBounceParams!._BounceStartThreshold)
        {
            StartBouncing();
        }
    }

    /// <summary>Whether this figure bounces in this scene.</summary>
    public bool IsAllowedToBounce() => pIsPlayers && Array.IndexOf(_AvatarBounceParams?._BouncingAreas ?? [], ResourceManager.pCurrentLevel) >= 0;

    public void StartBouncing()
    {
        if (mBouncingObject == null)
        {
            SceneObject? template = _AvatarBounceParams?._BouncingObject;
            if (template == null)
            {
                return;
            }
            mBouncingObject = Instantiate(template);
            mBouncingObject.Send("SetBounceStopThreshold", _AvatarBounceParams!._BounceStopThreshold);
        }
        if (pIsPlayerGliding)
        {
            OnGlideLanding();
        }
        mIsBouncing = true;
        mBouncingObject.Transform.Position = transform.Position;
        if (mBouncingObject.TryGet(out Body? body))
        {
            body.Velocity = pVelocity with { Y = GetJumpVelocity(pCurrentStateData?._JumpValues._MinJumpHeight ?? 0f) * _AvatarBounceParams!._BouncingFactor };
        }
        mBouncingObject.Send("StartBouncing", this);
    }

    public void PlayBounceSound(bool inWithAnimation)
    {
        _AvatarBounceParams?._BounceSound?.Play(force: true);
        if (inWithAnimation && pCurrentStateData is { } record)
        {
            TakeJumpClips();
            pCurrentAnim = record._JumpValues._JumpAnim;
            AvAvatar.PlayAnim(Owner, pCurrentAnim, ClipWrap.Hold);
        }
    }

    public void StopBouncing()
    {
        mIsBouncing = false;
        pState = AvatarState.FALLING;
        pSubState = AvatarSubState.NORMAL;
    }

    /// <summary>Asks what carries the figure to come to an end.</summary>
    public void StopBouncingObject()
    {
        if (mBouncingObject != null)
        {
            mBouncingObject.Send("StopBouncing");
        }
    }

    private void SteerBounce(Vector3 way)
    {
        if (mBouncingObject != null)
        {
            mBouncingObject.Send("UpdateAvatarVelocity", way);
        }
    }

    private void ForgetBounce() => mIsBouncing = mTriggerJump = false;

    /// <summary>A flight that touches something becomes slower, the more the further it heads for it.</summary>
    private void Scrape(SceneObject met, Vector3 normal)
    {
        float seconds = Runtime.Current.Time.Delta;
        float headOn = Math.Clamp(-Vector3.Dot(_MainRoot!.Forward, normal), 0f, 1f);
        bool isWater = met.Tag == WATER;
        // Who brakes may be slower than that already.
        if (!isWater && pFlyingData is { } flight && pFlightSpeed > flight._Speed.Min)
        {
            pFlightSpeed = float.Lerp(pFlightSpeed, flight._Speed.Min, Math.Min(1f, headOn * seconds * 5f));
        }
        if (normal.Y > STEEPEST_SEAT && pFlyingPitch > 0f)
        {
            if (!isWater && AvAvatar.pLevelState == AvatarLevelState.NORMAL)
            {
                pFlightSpeed = float.Lerp(pFlightSpeed, 0f, Math.Min(1f, headOn * seconds * 5f));
            }
            pFlyingPitch = float.Lerp(pFlyingPitch, 0f, Math.Min(1f, seconds * 5f));
        }
    }

    private void SetParent(Transform? parent)
    {
        if (pIsPlayers)
        {
            AvAvatar.SetParentTransform(parent);
        }
        else
        {
            transform.SetParent(parent);
        }
    }

    /// <summary>Goes with a platform. Who touches the floor beside it in the same frame stays on it.</summary>
    private void Ride(SceneObject met)
    {
        float now = Runtime.Current.Time.Now;
        if (met.Tag == "Platform")
        {
            mPlatformHitTime = now;
            if (transform.Parent != met.Transform)
            {
                SetParent(met.Transform);
            }
        }
        else if (transform.Parent != null && mPlatformHitTime != now)
        {
            SetParent(null);
        }
    }

    private void Feel(SceneObject met, Vector3 normal)
    {
        if (normal.Y <= 0f)
        {
            return;
        }
        if (normal.Y < STEEPEST_GROUND)
        {
            mForwardCollisionNormal = Vector3.Normalize(mForwardCollisionNormal + normal);
        }
        else
        {
            mGroundCollisionNormal = Vector3.Normalize(mGroundCollisionNormal + (met.Tag == "NoOrient" ? Vector3.UnitY : normal));
        }
    }

    /// <summary>Pushes what is loose, but not what the figure jumps on.</summary>
    private void Push(SceneObject met, in MoverContact contact)
    {
        Body? body = contact.Body;
        if (body == null || body.IsKinematic || contact.Direction.Y < -0.3f
            || met.Tag == "Projectile" || met.Tag.StartsWith("PowerBall", StringComparison.Ordinal) || met.Tag.StartsWith("Draggable", StringComparison.Ordinal))
        {
            return;
        }
        body.Velocity = contact.Direction with { Y = 0f } * (pCurrentStateData?._PushPower ?? 0f);
        met.Send("OnPushed", Owner);
    }
}
