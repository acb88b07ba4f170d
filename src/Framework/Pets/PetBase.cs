namespace Veltrix.Pet;

/// <summary>Base class of pets that follow an avatar, stay on the ground, swim and can be petted.</summary>
public abstract partial class PetBase : Character
{
    public string _AnimNameIdle = "Idle";
    public string _AnimNameSwim = "Swim";
    public string _AnimNameRun = "Run";
    public string _AnimNameWalk = "Walk";

    /// <summary>The current idle animation, on land or in water.</summary>
    public string _IdleAnimName = "";

    public float _IdleAnimSpeed = 1f;

    /// <param name="inCamera">The camera for finding the part of the pet under the pointer.</param>
    /// <param name="numPettingBones">How many parts of the pet can be petted.</param>
    public virtual void Initialize(Camera? inCamera, int numPettingBones)
    {
        Initialize(inCamera);
        mAvatarOffsetOffset = pAvatarOffSetOffSetNow;
        mPettingBones.EnsureCapacity(numPettingBones);
        if (_PetFollowArray.Length == 0)
        {
            _PetFollowArray = [new(0.4f, 5f), new(1f, 12f), new(1.5f, 20f)];
        }
    }

    public override void SetState(Character_State state)
    {
        if (pIsPetting && state != Character_State.petting)
        {
            ProcessPettingEnded(mPettingPartName);
        }
        if (state == Character_State.idle)
        {
            EnablePetting(true);
        }
        else if (state is Character_State.move or Character_State.action)
        {
            EnablePetting(false);
        }
        base.SetState(state);
    }

    public override string GetIdleAnimationName() => _IdleAnimName;

    public override bool IsAnimIdle(string name, out bool lookAtCamera)
    {
        lookAtCamera = false;
        return name == GetIdleAnimationName();
    }

    /// <summary>Hides the pet, or shows it again beside its avatar.</summary>
    public void HideCurrentPet(bool hide)
    {
        if (hide)
        {
            Utilities.HideObject(gameObject, true);
            gameObject.IsActive = false;
            return;
        }
        gameObject.IsActive = true;
        MoveToAvatar();
        Utilities.HideObject(gameObject, false);
        SetState(Character_State.idle);
    }

    public void HideCurrentPet(bool hide, Vector3 position)
    {
        SetPosition(position);
        HideCurrentPet(hide);
    }

    /// <summary>Returns the position of the head, or the pet's own if its head can't turn.</summary>
    public Vector3 GetHeadPosition() => pHeadBonesLookAtData is [{ mHeadBone: var head }, ..] && head != null ? head.Position : transform.Position;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mCanBePetted && mState == Character_State.petting)
        {
            UpdatePetting();
        }
        else if (mCanBePetted && mState == Character_State.idle)
        {
            CheckPetting();
        }
        UpdateSpeed();
        UpdateFollowPoint();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (mAvatarTarget != null)
        {
            Destroy(mAvatarTarget.Owner);
        }
        mAvatarTarget = null;
    }
}
