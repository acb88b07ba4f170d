namespace Veltrix.Pet;

/// <summary>Gives a hat the position, rotation and scale of the object "HatPlace" on the head to which it is attached.</summary>
public class PetHat : Component
{
    public Transform _Model;

    private const string HAT_PLACE = "HatPlace";

    protected override void OnStarted()
    {
        Transform? hatPlace = Transform.Parent == null ? null : Transform.Parent.Find(HAT_PLACE);
        if (hatPlace != null)
        {
            (_Model.LocalPosition, _Model.LocalRotation, _Model.LocalScale) = (hatPlace.LocalPosition, hatPlace.LocalRotation, hatPlace.LocalScale);
        }
    }
}
