namespace Veltrix.Avatars;

public partial class AvatarCamera
{
    /// <summary>Where the camera is on a layer. All smoothing goes by frames.</summary>
    public struct CamInterpData
    {
        /// <summary>Yaw, pitch and distance; in the absolute mode a place.</summary>
        public Vector3 offset;

        public float focusHeight;

        /// <summary>How high above its target the camera looks; 0 for the height before.</summary>
        public float lookAtHeight;

        public float speed;
        public CameraMode mode;
        public Transform? lookAt;

        /// <summary>Follows the target's rotation.</summary>
        public Quaternion lookQuat;

        public Transform? pitchBone;
        public float relativePitch;
        public AvatarController? lookAtController;

        /// <summary>How much farther away the camera is for the beat of the wings.</summary>
        public float curAccelRadius;

        /// <summary>The camera comes gradually.</summary>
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
            Vector3 look = GetLookAt();
            mCurWorldPos = mode == CameraMode.MODE_RELATIVE && postLerp
                ? look + Rotations.Mix(mCurWorldPos - look, mDesWorldPos - look, speed * cFixedRate * LERP_MOD)
                : mDesWorldPos;
        }

        /// <summary>Where the camera belongs now; each question is a step of the smoothing.</summary>
        public Vector3 CalcWorldPos()
        {
            if (mode != CameraMode.MODE_RELATIVE || lookAt == null)
            {
                return offset;
            }
            // On the ground the time of the last beat stands still.
            bool beatsWings = lookAtController != null && lookAtController.IsFlyingOrGliding() && lookAtController.pFlyingFlapCooldownTimer > 0f;
            float radius = beatsWings ? _AccelRadius : 0f;
            curAccelRadius = float.Lerp(curAccelRadius, radius, Share(0.5f));
            if (pitchBone != null)
            {
                offset.Y = Rotations.MixAngles(offset.Y, pitchBone.EulerAngles.X + relativePitch, cFixedRate);
            }
            Vector3 behind = Vector3.Transform(new Vector3(0f, 0f, offset.Z - curAccelRadius), Rotations.FromEuler(offset.Y, offset.X, 0f));
            Vector3 place = Vector3.Transform(behind, lookQuat) + GetLookAt();
            lookQuat = Quaternion.Slerp(lookQuat, lookAt.Rotation, Share(2f));
            return place;
        }

        private readonly float Share(float factor) => Math.Clamp(speed * cFixedRate * factor, 0f, 1f);
    }
}
