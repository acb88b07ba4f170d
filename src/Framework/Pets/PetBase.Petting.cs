using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.Pet;

// Petting: the player holds the pointer on a part of the pet that can be petted.
public abstract partial class PetBase
{
    private const float PETTING_REACH = 100f;

    /// <summary>Duration of one petting, in seconds.</summary>
    public float _MinPettingTimer = 4f;

    protected bool mCanBePetted;

    /// <summary>Name of the part that is being petted; empty if there is none.</summary>
    protected string mPettingPartName = "";

    private readonly List<Collider> mPettingBones = [];
    private Collider? mPettingToy;

    /// <summary>Whether the parts react to the pointer at the moment.</summary>
    private bool mPettingAllowed;

    /// <summary>Seconds until the petting ends.</summary>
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

    /// <summary>Adds a part at a bone that can be petted.</summary>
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

    /// <summary>Whether the pet likes being petted there.</summary>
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

    /// <summary>Continues the petting, and ends it when the time is over or when the pointer has left the pet; returns false in the latter case.</summary>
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

    /// <summary>Pets the part on which the pointer is held. Returns false if there is none, or if the pet doesn't like being petted there.</summary>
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

    /// <summary>Returns the part under the pointer that can be petted, or null.</summary>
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
            if (part != null && part.Intersects(ray, PETTING_REACH, out _))
            {
                // The press goes to a UI element in front of the pet.
                return Runtime.Current.Pointer.CastTop(point).Caster is CanvasRaycaster ? null : part;
            }
        }
        return null;
    }

    /// <summary>Makes a toy in the pet's mouth react to the pointer too; null for none.</summary>
    protected void SetPettingToy(Collider? toy)
    {
        // Also removes a toy that has been destroyed.
        mPettingBones.RemoveAll(part => ReferenceEquals(part, mPettingToy));
        mPettingToy = toy;
        if (toy != null)
        {
            mPettingBones.Add(toy);
        }
    }
}
