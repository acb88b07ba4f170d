namespace Veltrix.Pet;

// Where it looks: its head bones turn after the clips have been shown.
public abstract partial class Character
{
    /// <summary>From this cosine on a direction counts as reached.</summary>
    private const float REACHED = 0.99f;

    /// <summary>The least cosine between its own direction and one in which it can look.</summary>
    public float _MaxAngle = 0.1f;

    /// <summary>The share of the way that its head turns in a second.</summary>
    public float _HeadRotateSpeed = 2f;

    /// <summary>It looks at something.</summary>
    protected bool mLookAt;

    protected Transform? mLookAtObj;

    /// <summary>The place at which it looks, or where the object was last.</summary>
    private Vector3 mLookAtPos;

    private Vector3 mLookAtOffset;

    /// <summary>The head turns gradually.</summary>
    private bool mDoTween;

    /// <summary>No head bone is still on its way back to rest.</summary>
    private bool mTweenOutDone = true;

    private bool mHasBoneOnItsWay;

    /// <summary>The head is put to rest when it has come back.</summary>
    private bool mResetHeadBone;

    public List<LookAtHeadBoneData> pHeadBonesLookAtData { get; } = [];

    public LookAtHeadBoneData SetHeadBone(Transform bone)
    {
        LookAtHeadBoneData? known = pHeadBonesLookAtData.Find(data => data.mHeadBone == bone);
        if (known is null)
        {
            known = new LookAtHeadBoneData { mHeadBone = bone, mOldHeadBoneRotation = bone.LocalRotation, mOriginalRotation = bone.LocalRotation };
            pHeadBonesLookAtData.Add(known);
        }
        return known;
    }

    /// <param name="path">From the creature to the bone, with slashes.</param>
    public LookAtHeadBoneData? SetHeadBone(string path) => SetFoundHeadBone(transform.Find(path));

    public virtual LookAtHeadBoneData? SetHeadBoneFind(string name) => SetFoundHeadBone(FindBoneTransform(name));

    public virtual void StopLookAtObject()
    {
        mLookAt = false;
        mLookAtObj = null;
        mResetHeadBone = true;
    }

    /// <param name="obj">None to look at nothing any more.</param>
    /// <param name="tween">The head turns gradually.</param>
    /// <param name="offset">Beside the object.</param>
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

    /// <summary>Looks at a place.</summary>
    public virtual void SetLookAt(Vector3 position, bool tween)
    {
        (mLookAtObj, mLookAtPos, mLookAtOffset) = (null, position, Vector3.Zero);
        (mLookAt, mDoTween, mTweenOutDone) = (true, tween, true);
    }

    public virtual void SetHeadBoneLookAt(LookAtHeadBoneData data, Vector3 position, Vector3 up)
    {
        if (data.mHeadBone != null)
        {
            data.mHeadBone.Rotation = Rotations.Looking(position - data.mHeadBone.Position, up);
        }
    }

    /// <summary>The head has come back to rest.</summary>
    public virtual void TweenOutDone()
    {
    }

    /// <summary>Turns a head bone in this frame.</summary>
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
        Vector3 from = data.mPrevAt == Vector3.Zero ? bone.Forward : data.mPrevAt;
        float share = Runtime.Current.Time.Delta * _HeadRotateSpeed;
        Vector3 direction;
        if (mLookAt)
        {
            direction = Direction(mLookAtPos + mLookAtOffset - bone.Position, from);
            direction = Vector3.Dot(direction, transform.Forward) < _MaxAngle ? from
                : mDoTween ? Rotations.Mix(from, direction, share)
                : direction;
        }
        else
        {
            Quaternion rest = bone.Parent == null ? data.mOriginalRotation : bone.Parent.Rotation * data.mOriginalRotation;
            Vector3 ahead = Vector3.Transform(Vector3.UnitZ, rest);
            direction = Rotations.Mix(from, ahead, share);
            mHasBoneOnItsWay |= Vector3.Dot(direction, ahead) < REACHED;
        }
        data.mPrevAt = Direction(direction, from);
        SetHeadBoneLookAt(data, bone.Position + data.mPrevAt, Vector3.UnitY);
    }

    private void TurnHeadBones()
    {
        if (mLookAtObj != null)
        {
            mLookAtPos = mLookAtObj.Position;
        }
        bool isAtRest = !mLookAt && mTweenOutDone;
        mHasBoneOnItsWay = false;
        foreach (LookAtHeadBoneData data in pHeadBonesLookAtData)
        {
            UpdateHeadBone(data);
        }
        mTweenOutDone = mLookAt || !mHasBoneOnItsWay;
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

    private static Vector3 Direction(Vector3 way, Vector3 otherwise) => way.LengthSquared() < 1e-10f ? otherwise : Vector3.Normalize(way);

    /// <summary>A bone that turns the head towards what the creature looks at.</summary>
    public class LookAtHeadBoneData
    {
        public Transform? mHeadBone { get; set; }

        /// <summary>Where it looked last.</summary>
        public Vector3 mPrevAt { get; set; }

        public Quaternion mOldHeadBoneRotation { get; set; }

        /// <summary>How it lay when it was registered.</summary>
        public Quaternion mOriginalRotation { get; set; }
    }
}
