namespace Veltrix.Pet;

/// <summary>Sits at the place for hats of the head on which it hangs, and has the size of that place.</summary>
public class PetHat : Component
{
    public Transform _Model;

    private const string PLACE = "HatPlace";

    protected override void OnStarted()
    {
        Transform? place = Transform.Parent == null ? null : Transform.Parent.Find(PLACE);
        if (place != null)
        {
            (_Model.LocalPosition, _Model.LocalRotation, _Model.LocalScale) = (place.LocalPosition, place.LocalRotation, place.LocalScale);
        }
    }
}
