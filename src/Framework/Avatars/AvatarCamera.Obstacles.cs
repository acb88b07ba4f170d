namespace Veltrix.Avatars;

// Moves the camera away from obstacles, and shakes it.
public partial class AvatarCamera
{
    /// <summary>Applies to mobile devices; on others, obstacles are searched in every frame.</summary>
    private const float SECONDS_BETWEEN_CHECKS = 0.25f;

    /// <summary>Height above the figure's middle at which the camera looks, and radius of the part of the figure that must stay visible.</summary>
    private const float LOOK_AT_HEIGHT = 1f, VISIBLE_RADIUS = 0.1f;

    /// <summary>If a wall pushes the camera nearer to the figure than this, the camera rises.</summary>
    private const float RISE_DISTANCE = 1.2f;

    private const float MAX_LIFT = 5f;

    private static readonly string[] SeeThroughLayers =
        ["Avatar", "MMOAvatar", "Collectibles", "Ignore Raycast", "IgnoreGroundRay", "DraggedObject", "Marker", "Furniture", "2DNGUI", "3DNGUI"];

    private int? mObstacleLayers;
    private float mCollideTween;
    private Vector3 mCollisionOffset;

    /// <summary>The smoothed point at which the camera looks.</summary>
    private Vector3 mDampLookAt;

    private float mLastCollisionCheckTime = float.NegativeInfinity;
    private float mLastCollisionCheckDist;
    private bool mLastCollisionHitSomething;

    private float mShakeAmount;
    private float mShakeDuration;
    private float mShakeDecay;

    /// <summary>The layer that shakes and its previous mode; null if none shakes.</summary>
    private (CameraLayer Layer, CameraMode Mode)? mShaken;

    /// <summary>Shakes the camera, unless it shakes already.</summary>
    /// <param name="inShakeAmount">Maximum distance from the normal position.</param>
    /// <param name="inShakeDuration">Duration in seconds, if the decay is 1.</param>
    /// <param name="inShakeDecay">Speed at which the duration runs out.</param>
    public void Shake(float inShakeAmount, float inShakeDuration, float inShakeDecay)
    {
        if (mShaken is not null)
        {
            return;
        }
        mShaken = (mCurLayer, pCurrent.mode);
        pCurrent.mode = CameraMode.MODE_SHAKE;
        (mShakeAmount, mShakeDuration, mShakeDecay) = (inShakeAmount, inShakeDuration, inShakeDecay);
    }

    /// <summary>Returns whether there is an obstacle between two points; <paramref name="end"/> is then moved in front of it.</summary>
    public bool CollisionCheck(Vector3 start, ref Vector3 end)
    {
        float distance = Vector3.Distance(start, end);
        float now = Runtime.Current.Time.UnscaledNow;
        if (!Platform.IsMobile || now - mLastCollisionCheckTime >= SECONDS_BETWEEN_CHECKS)
        {
            mLastCollisionCheckTime = now;
            mLastCollisionHitSomething = FindObstacle(start, end);
        }
        if (mLastCollisionHitSomething && distance > 0f)
        {
            end = start + ((end - start) * Math.Min(1f, mLastCollisionCheckDist / distance));
        }
        return mLastCollisionHitSomething;
    }

    /// <summary>Returns whether there is an obstacle between two positions, and stores its distance.</summary>
    private bool FindObstacle(Vector3 start, Vector3 end)
    {
        mObstacleLayers ??= ~Utilities.GetLayerMask(SeeThroughLayers);
        if (_IgnoreCollision || !Runtime.Current.Colliders.SweepBall(start, _CollisionRadius, end, out RayHit hit, mObstacleLayers.Value))
        {
            return false;
        }
        mLastCollisionCheckDist = hit.Distance;
        // The surface of water is an obstacle too, unless the figure swims below it.
        return !hit.Collider.IsTrigger || (hit.Collider.Owner.Layer == Utilities.GetLayer("Water") && AvAvatar.pSubState != AvatarSubState.UWSWIMMING);
    }

    /// <summary>Returns the offset by which the camera has to move.</summary>
    private Vector3 AvoidObstacles(Vector3 lookAtPoint, Vector3 cameraPosition)
    {
        Vector3 freePosition = cameraPosition;
        if (CollisionCheck(lookAtPoint, ref freePosition))
        {
            // Near a wall, the figure would disappear below the picture, so the camera rises and looks down on it.
            float missingDistance = RISE_DISTANCE - Vector3.Distance(lookAtPoint, freePosition);
            if (missingDistance > 0f && mCurLayer == CameraLayer.LAYER_AVATAR)
            {
                freePosition += (Vector3.UnitY * (missingDistance * 3f)) + ((cameraPosition - lookAtPoint) * (missingDistance * 0.04f));
            }
            // The camera starts and ends this movement gradually.
            mCollideTween = Math.Min(1f, mCollideTween + 0.2f);
            mCollisionOffset = (freePosition - cameraPosition) * (mCollideTween * mCollideTween * (3f - (2f * mCollideTween)));
        }
        else
        {
            mCollisionOffset = Vector3.Lerp(mCollisionOffset, FindLift(lookAtPoint, cameraPosition), 0.1f);
            mCollideTween = 0f;
        }
        return mCollisionOffset;
    }

    /// <summary>
    /// Returns how much higher the camera has to be to see a figure below a ledge. This is needed because the camera looks at a point
    /// above the figure's head.
    /// </summary>
    private Vector3 FindLift(Vector3 lookAtPoint, Vector3 cameraPosition)
    {
        Vector3 lift = Vector3.Zero;
        if (mCurLayer == CameraLayer.LAYER_AVATAR && !_IgnoreCollision)
        {
            Vector3 middle = lookAtPoint - new Vector3(0f, LOOK_AT_HEIGHT, 0f);
            while (lift.Y < MAX_LIFT
                && Runtime.Current.Colliders.SweepBall(middle, VISIBLE_RADIUS, cameraPosition + lift, out RayHit hit, mObstacleLayers!.Value)
                && !hit.Collider.IsTrigger)
            {
                lift.Y += 1f;
            }
        }
        return lift;
    }

    /// <summary>Updates the shaking and returns whether the current layer shakes. Also ends the shaking of a layer that is no longer current.</summary>
    private bool UpdateShaking()
    {
        if (mShaken is not { } shaken)
        {
            return false;
        }
        if (mShakeDuration > 0f)
        {
            RandomSource random = Runtime.Current.Random;
            Vector3 direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(random.Range(0f, 360f), random.Range(0f, 360f), 0f));
            mShakeDuration -= Runtime.Current.Time.Delta * mShakeDecay;
            if (shaken.Layer == mCurLayer)
            {
                transform.Position = pCurrent.mCurWorldPos + (direction * (mShakeAmount * random.Range(0f, 1f)));
            }
        }
        else
        {
            mCamData[(int)shaken.Layer].mode = shaken.Mode;
            mShaken = null;
        }
        return shaken.Layer == mCurLayer;
    }
}
