namespace Veltrix.Pet;

/// <summary>A camera in front of the current pet, for as long as its screen is open. The pet rests meanwhile.</summary>
[Requires(typeof(Camera))]
public class PetCloseUp : Component
{
    /// <summary>Distance from the pet, as a multiple of the pet's height.</summary>
    public float _Distance = 3.9f;

    /// <summary>How far above the centre of the picture the pet appears, as a multiple of its height.</summary>
    public float _VerticalOffset = 0.5f;

    private SanctuaryPet? mPet;

    protected override void OnStarted()
    {
        mPet = SanctuaryManager.pCurPetInstance;
        if (mPet != null && mPet.AIActor != null && mPet.AIActor._State == AISanctuaryPetFSM.NORMAL)
        {
            mPet.AIActor.SetState(AISanctuaryPetFSM.REST);
        }
        Get<Camera>()!.Enabled = mPet != null;
    }

    protected override void OnLateFrame()
    {
        if (mPet == null || mPet.pClickCollider == null)
        {
            return;
        }
        float height = mPet.pClickCollider.Height;
        Vector3 middle = mPet.Transform.Position + new Vector3(0f, height / 2f, 0f);
        Vector3 direction = Vector3.Transform(new Vector3(0.35f, 0f, 1f), mPet.transform.Rotation);
        Transform.Position = middle + (height * _Distance * Vector3.Normalize(direction)) + new Vector3(0f, height * 0.5f, 0f);
        Transform.LookAt(middle - new Vector3(0f, height * _VerticalOffset, 0f));
    }

    protected override void OnDestroyed()
    {
        if (mPet != null && mPet.AIActor != null && mPet.AIActor._State == AISanctuaryPetFSM.REST)
        {
            mPet.SetFollowAvatar(true);
        }
    }
}
