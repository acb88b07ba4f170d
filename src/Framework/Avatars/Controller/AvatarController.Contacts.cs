/*
 * Turns contacts reported by the mover into effects on the figure and on what it touches.
 * OnMoverContact runs the reactions in a fixed order: slowing a flight, attaching to or leaving a
 * platform, collecting contact normals, pushing loose bodies, and finally jumping or bouncing.
 * During a bounce a separate object, created on first use and then reused, carries the motion and
 * is driven by messages. The flag mIsBouncing keeps further contacts from starting a second bounce
 * until StopBouncing or ResetBounce clears it.
 */
namespace Veltrix.Avatars;

// Reactions to what the figure touches: platforms, loose objects and bouncy surfaces.
public partial class AvatarController : IMoverHandler
{
    /// <summary>Minimum upward component of a ground normal. Steeper surfaces (over 66 degrees) are walls.</summary>
    private const float MIN_GROUND_NORMAL_Y = 0.40673664f;

    /// <summary>
    /// Normalised sum of the contact normals that point upwards but are too steep to count as
    /// ground.
    /// </summary>
    private Vector3 mForwardCollisionNormal;
    private Vector3 mGroundCollisionNormal;
    /// <summary>
    /// Time of the latest platform contact. UpdatePlatform compares it for equality with the
    /// current time to recognise the same frame; -1 stands for no contact yet.
    /// </summary>
    private float mPlatformHitTime = -1f;
    private bool mIsBouncing;
    private bool mTriggerJump;

    /// <summary>Moves the figure while it bounces.</summary>
    private SceneObject? mBouncingObject;

    public void OnMoverContact(in MoverContact contact)
    {
        SceneObject touchedObject = contact.Collider.Owner;
        OnAvatarCollision?.Invoke(Owner, touchedObject);
        // SlowFlightOnContact reads _MainRoot without a check of its own, so the null test has to
        // stay here.
        if (IsFlyingOrGliding() && !pFlyingGlidingMode && _MainRoot != null)
        {
            SlowFlightOnContact(touchedObject, contact.Normal);
        }
        UpdatePlatform(touchedObject);
        UpdateContactNormals(touchedObject, contact.Normal);
        Push(touchedObject, contact);
        if (touchedObject.Tag == "JumpTrigger" && mState == AvatarState.FALLING)
        {
            Jump(_JumpTriggerSound);
        }
        // The dot product counts only speed along the normal: velocity (5, -8, 0) on a floor with
        // normal (0, 1, 0) gives 8, so sliding across a surface starts no bounce.
        // IsAllowedToBounce must come before the threshold, because it returns false when the
        // bounce parameters are null.
        if (touchedObject.Tag == "Bounceable"
            && !mIsBouncing
            && mSubState != AvatarSubState.FLYING
            && IsAllowedToBounce()
            && MathF.Abs(Vector3.Dot(pVelocity, contact.Normal)) > _AvatarBounceParams!._BounceStartThreshold)
        {
            StartBouncing();
        }
    }

    /// <summary>Whether this figure can bounce in the current scene.</summary>
    public bool IsAllowedToBounce() => pIsCurrentPlayer && Array.IndexOf(_AvatarBounceParams?._BouncingAreas ?? [], ResourceManager.pCurrentLevel) >= 0;

    public void StartBouncing()
    {
        if (mBouncingObject == null)
        {
            SceneObject? template = _AvatarBounceParams?._BouncingObject;
            if (template == null)
            {
                // Leaves before any state changes, so without a template the figure simply does
                // not bounce.
                return;
            }
            mBouncingObject = Instantiate(template);
            // Sent only when the object is created; a threshold changed later does not reach an
            // existing object.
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
            // Keeps the horizontal velocity but replaces the vertical part, so the height of the
            // fall does not influence the bounce.
            body.Velocity = pVelocity with { Y = GetJumpVelocity(pCurrentStateData?._JumpValues._MinJumpHeight ?? 0f) * _AvatarBounceParams!._BouncingFactor };
        }
        mBouncingObject.Send("StartBouncing", this);
    }

    public void PlayBounceSound(bool inWithAnimation)
    {
        _AvatarBounceParams?._BounceSound?.Play(force: true);
        if (inWithAnimation && pCurrentStateData is { } stateData)
        {
            ChooseJumpClips();
            pCurrentAnim = stateData._JumpValues._JumpAnim;
            AvAvatar.PlayAnim(Owner, pCurrentAnim, ClipWrap.Hold);
        }
    }

    /// <summary>
    /// Ends the bounce on the side of the figure and lets it fall. It sends nothing to the bouncing
    /// object; StopBouncingObject does that, and in turn leaves mIsBouncing unchanged.
    /// </summary>
    public void StopBouncing()
    {
        mIsBouncing = false;
        pState = AvatarState.FALLING;
        pSubState = AvatarSubState.NORMAL;
    }

    /// <summary>Tells the object that moves the bouncing figure to stop.</summary>
    public void StopBouncingObject()
    {
        if (mBouncingObject != null)
        {
            mBouncingObject.Send("StopBouncing");
        }
    }

    private void SteerBounce(Vector3 velocityChange)
    {
        if (mBouncingObject != null)
        {
            mBouncingObject.Send("UpdateAvatarVelocity", velocityChange);
        }
    }

    private void ResetBounce() => mIsBouncing = mTriggerJump = false;

    /// <summary>Slows down a flight that touches something; a frontal contact slows it down most.</summary>
    private void SlowFlightOnContact(SceneObject touchedObject, Vector3 normal)
    {
        float seconds = Runtime.Current.Time.Delta;
        // With unit vectors this is 1 for a head-on contact and 0 when the figure moves along the
        // surface or away from it.
        float frontalShare = Math.Clamp(-Vector3.Dot(_MainRoot!.Forward, normal), 0f, 1f);
        bool isWater = touchedObject.Tag == WATER;
        // A braking figure may already be slower than the minimum.
        if (!isWater && pFlyingData is { } flight && pFlightSpeed > flight._Speed.Min)
        {
            // A head-on contact with a frame of 0.02 seconds gives a factor of 0.1, so a speed of
            // 20 with a minimum of 10 drops to 19. The cap at 1 prevents overshooting in long
            // frames.
            pFlightSpeed = float.Lerp(pFlightSpeed, flight._Speed.Min, Math.Min(1f, frontalShare * seconds * 5f));
        }
        if (normal.Y > MIN_TILT_NORMAL_Y && pFlyingPitch > 0f)
        {
            if (!isWater && AvAvatar.pLevelState == AvatarLevelState.NORMAL)
            {
                // Comes on top of the slowdown above and aims at 0, so a dive into the ground can
                // end below the minimum speed.
                pFlightSpeed = float.Lerp(pFlightSpeed, 0f, Math.Min(1f, frontalShare * seconds * 5f));
            }
            // Levels the dive regardless of how frontal the contact is, and on water too, where
            // the speed stays as it is.
            pFlyingPitch = float.Lerp(pFlyingPitch, 0f, Math.Min(1f, seconds * 5f));
        }
    }

    private void SetParent(Transform? parent)
    {
        if (pIsCurrentPlayer)
        {
            AvAvatar.SetParentTransform(parent);
        }
        else
        {
            transform.SetParent(parent);
        }
    }

    /// <summary>Attaches the figure to a platform that it touches. Touching the floor next to it in the same frame does not detach the figure.</summary>
    private void UpdatePlatform(SceneObject touchedObject)
    {
        float now = Runtime.Current.Time.Now;
        if (touchedObject.Tag == "Platform")
        {
            // Renewed even when the figure is already attached; otherwise a floor contact later in
            // the frame would detach it.
            mPlatformHitTime = now;
            if (transform.Parent != touchedObject.Transform)
            {
                SetParent(touchedObject.Transform);
            }
        }
        else if (transform.Parent != null && mPlatformHitTime != now)
        {
            // If the floor is reported before the platform, the figure is detached here and
            // attached again by the platform contact.
            SetParent(null);
        }
    }

    private void UpdateContactNormals(SceneObject touchedObject, Vector3 normal)
    {
        // Exactly vertical walls and overhanging surfaces contribute to neither normal.
        if (normal.Y <= 0f)
        {
            return;
        }
        if (normal.Y < MIN_GROUND_NORMAL_Y)
        {
            mForwardCollisionNormal = Vector3.Normalize(mForwardCollisionNormal + normal);
        }
        else
        {
            // Adding and normalising blends several contacts: (0.6, 0.8, 0) followed by (-0.6,
            // 0.8, 0) gives (0, 1, 0). A "NoOrient" surface counts as level here, though its real
            // normal has already decided that it is ground.
            mGroundCollisionNormal = Vector3.Normalize(mGroundCollisionNormal + (touchedObject.Tag == "NoOrient" ? Vector3.UnitY : normal));
        }
    }

    /// <summary>Pushes loose objects, but not those on which the figure lands.</summary>
    private void Push(SceneObject touchedObject, in MoverContact contact)
    {
        Body? body = contact.Body;
        if (body == null
            || body.IsKinematic
            || contact.Direction.Y < -0.3f
            || touchedObject.Tag == "Projectile"
            || touchedObject.Tag.StartsWith("PowerBall", StringComparison.Ordinal)
            || touchedObject.Tag.StartsWith("Draggable", StringComparison.Ordinal))
        {
            return;
        }
        // Replaces the velocity instead of adding to it, so repeated contacts do not build up
        // speed. Without state data the factor is 0.
        body.Velocity = contact.Direction with { Y = 0f } * (pCurrentStateData?._PushPower ?? 0f);
        touchedObject.Send("OnPushed", Owner);
    }
}
