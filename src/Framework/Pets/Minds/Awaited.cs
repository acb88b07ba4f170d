namespace Veltrix.Pet;

// Members that minds ask for and that come with the characters: this file goes when they are there.
public abstract partial class Character
{
    [RunTime]
    public Camera? mCamera;

    public Camera? GetCamera() => mCamera;
}

public abstract partial class PetBase
{
    public float _FollowFrontDistance = 2.5f;

    public void TeleportTo(Vector3 position, Quaternion rotation, bool effect) => (transform.Position, transform.Rotation) = (position, rotation);
}
