namespace Veltrix.Avatars;

public partial class AvatarCamera
{
    /// <summary>Position of the camera on one layer.</summary>
    public struct CamInterpData
    {
        /// <summary>Yaw, pitch and distance; in absolute mode a position.</summary>
        public Vector3 offset;

        public float focusHeight;

        /// <summary>Height above the target at which the camera looks; 0 for <see cref="focusHeight"/>.</summary>
        public float lookAtHeight;

        public float speed;
        public CameraMode mode;
        public Transform? lookAt;

        /// <summary>Smoothed rotation of the target.</summary>
        public Quaternion lookQuat;

        public Transform? pitchBone;
        public float relativePitch;
        public AvatarController? lookAtController;

        /// <summary>Current additional distance of the camera while the wings beat.</summary>
        public float curAccelRadius;

        /// <summary>Whether the camera moves smoothly to its position.</summary>
        public bool postLerp;

        public Vector3 mDesWorldPos;
        public Vector3 mCurWorldPos;

        public readonly float GetLookAtHeight() => lookAtHeight == 0f ? focusHeight : lookAtHeight;

        public readonly Vector3 GetLookAt() => lookAt == null ? Vector3.Zero : lookAt.Position + new Vector3(0f, GetLookAtHeight(), 0f);

        public readonly Vector3 GetWorldPos() => mCurWorldPos;

        public void SetYaw(float yaw) => offset.X = mode == CameraMode.MODE_RELATIVE ? yaw : offset.X;

        public void SetPitch(float pitch) => offset.Y = mode == CameraMode.MODE_RELATIVE ? pitch : offset.Y;

        public void SetDistance(float distance) => offset.Z = mode == CameraMode.MODE_RELATIVE ? distance : offset.Z;

        public void ResetLookAt() => lookQuat = lookAt == null ? lookQuat : lookAt.Rotation;

        public void Reset() => mDesWorldPos = mCurWorldPos = CalcWorldPos();

        public void Follow(Transform target, float height)
        {
            lookAt = target;
            lookAtHeight = height;
            ResetLookAt();
            Reset();
        }

        public void Update()
        {
            mDesWorldPos = CalcWorldPos();
            Vector3 lookAtPoint = GetLookAt();
            mCurWorldPos = mode == CameraMode.MODE_RELATIVE && postLerp
                ? lookAtPoint + Rotations.Slerp(mCurWorldPos - lookAtPoint, mDesWorldPos - lookAtPoint, GetSmoothingFactor(speed * LERP_MOD))
                : mDesWorldPos;
        }

        /// <summary>Returns the position that the camera should have. Each call advances the smoothing by one frame.</summary>
        public Vector3 CalcWorldPos()
        {
            if (mode != CameraMode.MODE_RELATIVE || lookAt == null)
            {
                return offset;
            }
            // On the ground the timer of the last wing beat stands still and may be above 0.
            bool isBeatingWings = lookAtController != null && lookAtController.IsFlyingOrGliding() && lookAtController.pFlyingFlapCooldownTimer > 0f;
            float radius = isBeatingWings ? _AccelRadius : 0f;
            curAccelRadius = float.Lerp(curAccelRadius, radius, GetSmoothingFactor(speed * 0.5f));
            if (pitchBone != null)
            {
                offset.Y = Rotations.LerpAngles(offset.Y, pitchBone.EulerAngles.X + relativePitch, GetSmoothingFactor(1f));
            }
            Vector3 behind = Vector3.Transform(new Vector3(0f, 0f, offset.Z - curAccelRadius), Rotations.FromEuler(offset.Y, offset.X, 0f));
            Vector3 worldPosition = Vector3.Transform(behind, lookQuat) + GetLookAt();
            lookQuat = Quaternion.Slerp(lookQuat, lookAt.Rotation, GetSmoothingFactor(speed * 2f));
            return worldPosition;
        }
    }
}
