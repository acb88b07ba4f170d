namespace Veltrix.Pet;

// Looking at something: the head bones turn after the clips have been applied.
public abstract partial class Character
{
    /// <summary>A direction counts as reached if the cosine of the remaining angle is at least this.</summary>
    private const float REACHED_COSINE = 0.99f;

    /// <summary>Minimum cosine (not an angle, in spite of its name) between its forward direction and a direction in which it can look.</summary>
    public float _MaxAngle = 0.1f;

    /// <summary>Fraction of the remaining angle by which the head turns per second.</summary>
    public float _HeadRotateSpeed = 2f;

    /// <summary>Whether it looks at something.</summary>
    protected bool mLookAt;

    protected Transform? mLookAtObj;

    /// <summary>The position at which it looks, or the last position of the object.</summary>
    private Vector3 mLookAtPos;

    private Vector3 mLookAtOffset;

    /// <summary>Whether the head turns gradually.</summary>
    private bool mDoTween;

    /// <summary>Whether all head bones are back in their original rotation.</summary>
    private bool mTweenOutDone = true;

    private bool mIsHeadTurning;

    /// <summary>Whether the head is reset to its original rotation when it has turned back.</summary>
    private bool mResetHeadBone;

    public List<LookAtHeadBoneData> pHeadBonesLookAtData { get; } = [];

    public LookAtHeadBoneData SetHeadBone(Transform bone)
    {
        LookAtHeadBoneData? boneData = pHeadBonesLookAtData.Find(data => data.mHeadBone == bone);
        if (boneData is null)
        {
            boneData = new LookAtHeadBoneData { mHeadBone = bone, mOldHeadBoneRotation = bone.LocalRotation, mOriginalRotation = bone.LocalRotation };
            pHeadBonesLookAtData.Add(boneData);
        }
        return boneData;
    }

    /// <param name="path">Path from the creature to the bone, separated by slashes.</param>
    public LookAtHeadBoneData? SetHeadBone(string path) => SetFoundHeadBone(transform.Find(path));

    public virtual LookAtHeadBoneData? SetHeadBoneFind(string name) => SetFoundHeadBone(FindBoneTransform(name));

    public virtual void StopLookAtObject()
    {
        mLookAt = false;
        mLookAtObj = null;
        mResetHeadBone = true;
    }

    /// <param name="obj">Null to stop looking at something.</param>
    /// <param name="tween">Whether the head turns gradually.</param>
    /// <param name="offset">Offset from the object's position.</param>
    public virtual void SetLookAtObject(Transform? obj, bool tween, Vector3 offset)
    {
        if (obj == null ? !mLookAt : obj == mLookAtObj)
        {
            return;
        }
        (mLookAtObj, mLookAtOffset, mDoTween) = (obj, offset, tween);
        if (!mLookAt)
        {
            foreach (LookAtHeadBoneData data in pHeadBonesLookAtData)
            {
                data.mPrevAt = data.mHeadBone == null ? Vector3.Zero : data.mHeadBone.Forward;
            }
        }
        mLookAt = obj != null;
        mTweenOutDone = mLookAt || !tween;
        mResetHeadBone |= !mTweenOutDone;
    }

    /// <summary>Looks at a position.</summary>
    public virtual void SetLookAt(Vector3 position, bool tween)
    {
        (mLookAtObj, mLookAtPos, mLookAtOffset) = (null, position, Vector3.Zero);
        (mLookAt, mDoTween, mTweenOutDone) = (true, tween, true);
    }

    public virtual void SetHeadBoneLookAt(LookAtHeadBoneData data, Vector3 position, Vector3 up)
    {
        if (data.mHeadBone != null)
        {
            data.mHeadBone.Rotation = Rotations.FromDirection(position - data.mHeadBone.Position, up);
        }
    }

    /// <summary>Called when the head has turned back.</summary>
    public virtual void TweenOutDone()
    {
    }

    /// <summary>Turns a head bone; called in every frame.</summary>
    public virtual void UpdateHeadBone(LookAtHeadBoneData data)
    {
        Transform? bone = data.mHeadBone;
        if (bone == null)
        {
            return;
        }
        if (!mLookAt && mTweenOutDone)
        {
            if (mResetHeadBone)
            {
                bone.LocalRotation = data.mOriginalRotation;
            }
            data.mPrevAt = bone.Forward;
            return;
        }
        Vector3 currentDirection = data.mPrevAt == Vector3.Zero ? bone.Forward : data.mPrevAt;
        float fraction = Runtime.Current.Time.Delta * _HeadRotateSpeed;
        Vector3 direction;
        if (mLookAt)
        {
            direction = NormalizeOr(mLookAtPos + mLookAtOffset - bone.Position, currentDirection);
            direction = Vector3.Dot(direction, transform.Forward) < _MaxAngle ? currentDirection
                : mDoTween ? Rotations.Slerp(currentDirection, direction, fraction)
                : direction;
        }
        else
        {
            Quaternion originalRotation = bone.Parent == null ? data.mOriginalRotation : bone.Parent.Rotation * data.mOriginalRotation;
            Vector3 originalDirection = Vector3.Transform(Vector3.UnitZ, originalRotation);
            direction = Rotations.Slerp(currentDirection, originalDirection, fraction);
            mIsHeadTurning |= Vector3.Dot(direction, originalDirection) < REACHED_COSINE;
        }
        data.mPrevAt = NormalizeOr(direction, currentDirection);
        SetHeadBoneLookAt(data, bone.Position + data.mPrevAt, Vector3.UnitY);
    }

    private void TurnHeadBones()
    {
        if (mLookAtObj != null)
        {
            mLookAtPos = mLookAtObj.Position;
        }
        bool isAtRest = !mLookAt && mTweenOutDone;
        mIsHeadTurning = false;
        foreach (LookAtHeadBoneData data in pHeadBonesLookAtData)
        {
            UpdateHeadBone(data);
        }
        mTweenOutDone = mLookAt || !mIsHeadTurning;
        if (isAtRest && mResetHeadBone)
        {
            mResetHeadBone = false;
            TweenOutDone();
        }
    }

    private LookAtHeadBoneData? SetFoundHeadBone(Transform? bone)
    {
        if (bone != null)
        {
            return SetHeadBone(bone);
        }
        VlxDebug.LogError("Ferrun head bone not found.");
        return null;
    }

    private static Vector3 NormalizeOr(Vector3 vector, Vector3 fallback) => vector.LengthSquared() < 1e-10f ? fallback : Vector3.Normalize(vector);

    /// <summary>A bone that turns the head towards what the creature looks at.</summary>
    public class LookAtHeadBoneData
    {
        public Transform? mHeadBone { get; set; }

        /// <summary>The direction in which the bone pointed in the last frame.</summary>
        public Vector3 mPrevAt { get; set; }

        public Quaternion mOldHeadBoneRotation { get; set; }

        /// <summary>Its local rotation when it was registered.</summary>
        public Quaternion mOriginalRotation { get; set; }
    }
}
