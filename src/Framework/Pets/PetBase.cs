namespace Veltrix.Pet;

/// <summary>A pet that follows a figure, swims and can be petted. Like <see cref="Character"/> it only has its operations so far.</summary>
public abstract partial class PetBase : Character
{
    /// <summary>Turns the next pet's place beside the figure, so that several don't stand in each other. In degrees.</summary>
    public static float pAvatarOffSetOffSetNow { get; set; }

    /// <summary>The figure that it follows.</summary>
    [RunTime]
    public Transform? mAvatar;

    /// <summary>Where it goes beside the figure.</summary>
    [RunTime]
    public Transform? mAvatarTarget;

    public virtual void Initialize(Camera? inCamera, int numPettingBones) => Initialize(inCamera);

    public virtual void SetFollowAvatar(bool follow)
    {
    }

    public virtual void FallToGround()
    {
    }

    public virtual void UpdateAvatarTargetPosition()
    {
    }

    public virtual void SetAvatar(Transform? avatar, bool spawnTeleportEffect, bool teleportPet) => mAvatar = avatar;

    public virtual void CheckSwim(Collider collider)
    {
    }

    public virtual void ApplySwim(bool apply)
    {
    }

    public virtual void EnablePetting(bool enable)
    {
    }

    public virtual bool DoPettingAction(string part) => true;

    public virtual void ProcessPettingEnded(string part)
    {
    }

    public virtual void PettingStarted(string part)
    {
    }

    public virtual bool ProcessPetted(string part) => DoPettingAction(part);

    public virtual bool UpdatePetting() => false;

    public virtual bool CheckPetting() => false;
}
