using Veltrix.Inputs;
using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>A brush that follows the pointer over the pet. The pet reports when it is being brushed.</summary>
public class PetBrush : Component
{
    /// <summary>Seconds of brushing after which the pet counts as brushed.</summary>
    private const float BRUSHING_SECONDS = 3f;

    private SanctuaryPet? mPet;
    private Action? mOnBrushed;
    private bool mIsBrushing;
    private float mBrushedSeconds;

    /// <param name="pet">The pet to brush.</param>
    /// <param name="onBrushed">Called each time the pet has been brushed long enough to count.</param>
    public void Begin(SanctuaryPet pet, Action onBrushed)
    {
        (mPet, mOnBrushed) = (pet, onBrushed);
        pet.SetBrush(Transform);
        Transform.LocalScale = pet.GetPetToyOffset(PetToyType.BRUSH)?._Scale ?? Vector3.One;
        UpdatePosition(pet);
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
        UpdatePosition(mPet);
        if (mIsBrushing && (mBrushedSeconds += Runtime.Current.Time.Delta) >= BRUSHING_SECONDS)
        {
            mBrushedSeconds = 0f;
            mPet.UpdateActionMeters(PetActions.BRUSH, 1f, doUpdateSkill: true, doSave: true);
            mOnBrushed?.Invoke();
        }
    }

    protected override void OnDestroyed()
    {
        if (mPet != null)
        {
            mPet.SetBrush(null);
        }
    }

    /// <summary>Places the brush on the fur under the pointer, or beside the pet while it isn't used.</summary>
    private void UpdatePosition(SanctuaryPet pet)
    {
        Camera? camera = pet.GetCamera();
        CapsuleCollider? body = pet.pClickCollider;
        if (camera == null || body == null || pet.pCurAgeData is not { } age)
        {
            return;
        }
        Vector3 center = pet.transform.TransformPoint(age._ClickCenter);
        Vector3 toCamera = Vector3.Normalize(camera.Transform.Position - center);
        Vector3 position = center + (camera.Transform.Right * age._ClickHeight * 0.75f) + (toCamera * age._ClickRadius);
        if (mIsBrushing)
        {
            Vector3 pointer = VlxInput.mousePosition;
            Ray ray = camera.ScreenToRay(new Vector2(pointer.X, pointer.Y));
            position = ray.At(Vector3.Dot(center - ray.Origin, ray.Direction) - age._ClickRadius);
        }
        Transform.Position = position;
        // The bristles point at the pet.
        Transform.Rotation = Rotations.FromDirection(camera.Transform.Up, toCamera) * Rotations.FromEuler(0f, 25f, 0f);
    }
}
