namespace Veltrix.Pet;

/// <summary>A camera that stands before the present pet, as long as the screen to which it belongs. The pet sits still meanwhile.</summary>
[Requires(typeof(Camera))]
public class PetCloseUp : Component
{
    /// <summary>How far away it stands, in heights of the pet.</summary>
    public float _Distance = 3.9f;

    /// <summary>Where the pet is seen, in its heights above the middle.</summary>
    public float _Above = 0.5f;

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
        Vector3 ahead = Vector3.Transform(new Vector3(0.35f, 0f, 1f), mPet.transform.Rotation);
        Transform.Position = middle + (height * _Distance * Vector3.Normalize(ahead)) + new Vector3(0f, height * 0.5f, 0f);
        Transform.LookAt(middle - new Vector3(0f, height * _Above, 0f));
    }

    protected override void OnDestroyed()
    {
        if (mPet != null && mPet.AIActor != null && mPet.AIActor._State == AISanctuaryPetFSM.REST)
        {
            mPet.SetFollowAvatar(true);
        }
    }
}
