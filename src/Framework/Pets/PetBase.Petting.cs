using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.Pet;

// How it is petted: the pointer is held on one of the parts that feel it.
public abstract partial class PetBase
{
    private const float PETTING_REACH = 100f;

    /// <summary>The seconds that it is petted at a time.</summary>
    public float _MinPettingTimer = 4f;

    protected bool mCanBePetted;

    /// <summary>The part that is petted; empty for none.</summary>
    protected string mPettingPartName = "";

    private readonly List<Collider> mPettingBones = [];
    private Collider? mPettingToy;

    /// <summary>The parts feel the pointer now.</summary>
    private bool mPettingAllowed;

    /// <summary>The seconds until it has been petted enough.</summary>
    protected float mPettingTimer;

    public bool pIsPetting { get; protected set; }

    public void SetCanBePetted(bool canBePetted)
    {
        if (!canBePetted)
        {
            EnablePetting(false);
        }
        mCanBePetted = canBePetted;
        if (canBePetted && mState == Character_State.idle)
        {
            EnablePetting(true);
        }
    }

    /// <summary>Lets a part about a bone feel the pointer.</summary>
    public void SetPettingBone(string boneName, string colliderName, Vector3 offset, float radius)
    {
        Transform? bone = FindBoneTransform(boneName);
        if (bone == null)
        {
            VlxDebug.LogError($"Ferrun petting bone {boneName} not found.");
            return;
        }
        var part = new SceneObject(colliderName) { Layer = Math.Max(0, Utilities.GetLayer("IgnoreGroundRay")) };
        SphereCollider sphere = part.Add<SphereCollider>();
        sphere.Radius = radius;
        mPettingBones.Add(sphere);
        AttachObject(bone, part.Transform, offset, Vector3.One);
        part.IsActive = mPettingAllowed;
    }

    public virtual void EnablePetting(bool enable)
    {
        if (!mCanBePetted)
        {
            return;
        }
        if (!enable)
        {
            if (pIsPetting)
            {
                ProcessPettingEnded(mPettingPartName);
            }
            if (mState == Character_State.petting)
            {
                SetState(Character_State.idle);
            }
        }
        mPettingAllowed = enable;
        foreach (Collider part in mPettingBones)
        {
            part.Owner.IsActive = enable;
        }
    }

    /// <summary>Whether the part likes it.</summary>
    public virtual bool DoPettingAction(string part) => true;

    public virtual void ProcessPettingEnded(string part)
    {
        pIsPetting = false;
        mPettingPartName = "";
        if (animation != null)
        {
            animation.DefaultWrap = ClipWrap.Hold;
        }
        SetState(Character_State.idle);
    }

    public virtual void PettingStarted(string part)
    {
        pIsPetting = true;
        SetState(Character_State.petting);
        mPettingTimer = _MinPettingTimer;
        EnablePetting(true);
    }

    public virtual bool ProcessPetted(string part)
    {
        bool isNew = mPettingPartName.Length == 0;
        mPettingPartName = part;
        if (isNew)
        {
            PettingStarted(part);
        }
        return DoPettingAction(part);
    }

    /// <summary>Goes on with being petted; the answer is whether that lasts.</summary>
    public virtual bool UpdatePetting()
    {
        if (!mCanBePetted)
        {
            return false;
        }
        string part = mPettingPartName;
        if (!CheckPetting())
        {
            ProcessPettingEnded(part);
            return false;
        }
        if (mPettingTimer > 0f && (mPettingTimer -= Runtime.Current.Time.Delta) <= 0f)
        {
            ProcessPettingEnded(mPettingPartName);
        }
        return true;
    }

    /// <summary>Looks whether the pointer is held on one of the parts.</summary>
    public virtual bool CheckPetting()
    {
        Collider? part = VlxInput.GetMouseButton(0) ? FindPointedPart() : null;
        if (part != null)
        {
            return ProcessPetted(part.Name);
        }
        mPettingPartName = "";
        return false;
    }

    /// <summary>The part under the pointer that can be petted.</summary>
    protected Collider? FindPointedPart()
    {
        if (!mPettingAllowed || mCamera == null || UI._GlobalExclusiveUI != null)
        {
            return null;
        }
        Vector3 pointer = VlxInput.mousePosition;
        var point = new Vector2(pointer.X, pointer.Y);
        Ray ray = mCamera.ScreenToRay(point);
        foreach (Collider part in mPettingBones)
        {
            if (part != null && part.Meets(ray, PETTING_REACH, out _))
            {
                // What is pressed on a screen before it doesn't pet it.
                return Runtime.Current.Pointer.CastTop(point).Caster is CanvasRaycaster ? null : part;
            }
        }
        return null;
    }

    /// <summary>Lets something in its mouth feel the pointer, too, or no more.</summary>
    protected void SetPettingToy(Collider? toy)
    {
        // Also one that is gone.
        mPettingBones.RemoveAll(part => ReferenceEquals(part, mPettingToy));
        mPettingToy = toy;
        if (toy != null)
        {
            mPettingBones.Add(toy);
        }
    }
}
