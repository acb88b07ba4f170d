using Veltrix.Inputs;
using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>A brush that follows the pointer over the pet. The pet tells it when it is brushed.</summary>
public class PetBrush : Component
{
    /// <summary>The seconds of brushing that count once.</summary>
    private const float LONG_ENOUGH = 3f;

    private SanctuaryPet? mPet;
    private Action? mWhenBrushed;
    private bool mIsBrushing;
    private float mSeconds;

    /// <param name="pet">The pet to brush.</param>
    /// <param name="whenBrushed">Called each time when that has been long enough to count.</param>
    public void Begin(SanctuaryPet pet, Action whenBrushed)
    {
        (mPet, mWhenBrushed) = (pet, whenBrushed);
        pet.SetBrush(Transform);
        Transform.LocalScale = pet.GetPetToyOffset(PetToyType.BRUSH)?._Scale ?? Vector3.One;
        Place(pet);
    }

    public void StartBrushing() => mIsBrushing = true;

    public void StopBrushing(bool isDone) => mIsBrushing = false;

    protected override void OnLateFrame()
    {
        if (mPet == null)
        {
            Destroy(Owner);
            return;
        }
        Place(mPet);
        if (mIsBrushing && (mSeconds += Runtime.Current.Time.Delta) >= LONG_ENOUGH)
        {
            mSeconds = 0f;
            mPet.UpdateActionMeters(PetActions.BRUSH, 1f, doUpdateSkill: true, doSave: true);
            mWhenBrushed?.Invoke();
        }
    }

    protected override void OnDestroyed()
    {
        if (mPet != null)
        {
            mPet.SetBrush(null);
        }
    }

    /// <summary>Lies on the fur under the pointer, or waits beside the pet.</summary>
    private void Place(SanctuaryPet pet)
    {
        Camera? camera = pet.GetCamera();
        CapsuleCollider? body = pet.pClickCollider;
        if (camera == null || body == null || pet.pCurAgeData is not { } age)
        {
            return;
        }
        Vector3 middle = pet.transform.TransformPoint(age._ClickCenter);
        Vector3 towards = Vector3.Normalize(camera.Transform.Position - middle);
        Vector3 place = middle + (camera.Transform.Right * age._ClickHeight * 0.75f) + (towards * age._ClickRadius);
        if (mIsBrushing)
        {
            Vector3 pointer = VlxInput.mousePosition;
            Ray ray = camera.ScreenToRay(new Vector2(pointer.X, pointer.Y));
            place = ray.At(Vector3.Dot(middle - ray.Origin, ray.Direction) - age._ClickRadius);
        }
        Transform.Position = place;
        // Its bristles point at the pet.
        Transform.Rotation = Rotations.Looking(camera.Transform.Up, towards) * Rotations.FromEuler(0f, 25f, 0f);
    }
}
