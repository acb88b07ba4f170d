namespace Veltrix.Avatars;

// What pushes the camera about: walls, and shaking.
public partial class AvatarCamera
{
    private const float SECONDS_BETWEEN_LOOKS = 0.25f;

    /// <summary>How far above the figure's middle the camera looks, and how much of it shall be seen.</summary>
    private const float ABOVE_MIDDLE = 1f, SEEN_RADIUS = 0.1f;

    /// <summary>How near a wall may push the camera before it rises.</summary>
    private const float NEAREST = 1.2f;

    private const float HIGHEST_LIFT = 5f;

    private static readonly string[] SeenThrough =
        ["Avatar", "MMOAvatar", "Collectibles", "Ignore Raycast", "IgnoreGroundRay", "DraggedObject", "Marker", "Furniture", "2DNGUI", "3DNGUI"];

    private int? mObstacleLayers;
    private float mCollideTween;
    private Vector3 mCollisionOffset;

    /// <summary>Where the camera looks, which it comes to gradually.</summary>
    private Vector3 mDampLookAt;

    private float mLastCollisionCheckTime = float.NegativeInfinity;
    private float mLastCollisionCheckDist;
    private bool mLastCollisionHitSomething;

    private float mShakeAmount;
    private float mShakeDuration;
    private float mShakeDecay;

    /// <summary>The layer that shakes, with its mode before that.</summary>
    private (CameraLayer Layer, CameraMode Mode)? mShaken;

    /// <summary>Shakes the camera, unless it shakes already.</summary>
    /// <param name="inShakeAmount">How far it goes at most.</param>
    /// <param name="inShakeDuration">In seconds, where the next is 1.</param>
    /// <param name="inShakeDecay">How fast the time passes.</param>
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

    /// <summary>Whether something stands between two points; the second is brought before it.</summary>
    public bool CollisionCheck(Vector3 start, ref Vector3 end)
    {
        float distance = Vector3.Distance(start, end);
        float now = Runtime.Current.Time.UnscaledNow;
        if (!Platform.IsMobile || now - mLastCollisionCheckTime >= SECONDS_BETWEEN_LOOKS)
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

    private bool FindObstacle(Vector3 start, Vector3 end)
    {
        mObstacleLayers ??= ~Utilities.GetLayerMask(SeenThrough);
        if (_IgnoreCollision || !Runtime.Current.Colliders.SweepBall(start, _CollisionRadius, end, out RayHit hit, mObstacleLayers.Value))
        {
            return false;
        }
        mLastCollisionCheckDist = hit.Distance;
        return !hit.Collider.IsTrigger || (hit.Collider.Owner.Layer == Utilities.GetLayer("Water") && AvAvatar.pSubState != AvatarSubState.UWSWIMMING);
    }

    /// <summary>By how much the camera has to leave its place.</summary>
    private Vector3 AvoidObstacles(Vector3 look, Vector3 place)
    {
        Vector3 free = place;
        if (CollisionCheck(look, ref free))
        {
            // With its back to a wall, the figure would sink below the picture: the camera looks down on it.
            float near = NEAREST - Vector3.Distance(look, free);
            if (near > 0f && mCurLayer == CameraLayer.LAYER_AVATAR)
            {
                free += (Vector3.UnitY * (near * 3f)) + ((place - look) * (near * 0.04f));
            }
            mCollideTween = Math.Min(1f, mCollideTween + 0.2f);
            mCollisionOffset = (free - place) * (mCollideTween * mCollideTween * (3f - (2f * mCollideTween)));
        }
        else
        {
            mCollisionOffset = Vector3.Lerp(mCollisionOffset, FindLift(look, place), 0.1f);
            mCollideTween = 0f;
        }
        return mCollisionOffset;
    }

    /// <summary>How much higher the camera has to be to see a figure that stands below a ledge: it looks above its head.</summary>
    private Vector3 FindLift(Vector3 look, Vector3 place)
    {
        Vector3 lift = Vector3.Zero;
        if (mCurLayer == CameraLayer.LAYER_AVATAR && !_IgnoreCollision)
        {
            Vector3 middle = look - new Vector3(0f, ABOVE_MIDDLE, 0f);
            while (lift.Y < HIGHEST_LIFT && Runtime.Current.Colliders.SweepBall(middle, SEEN_RADIUS, place + lift, out RayHit hit, mObstacleLayers!.Value) && !hit.Collider.IsTrigger)
            {
                lift.Y += 1f;
            }
        }
        return lift;
    }

    /// <summary>Whether the camera does nothing but shake in this frame. A layer that is left comes to rest as well.</summary>
    private bool ShowShaking()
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
