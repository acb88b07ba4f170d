namespace Veltrix.Pet;

// What the nodes of the behaviour tree need from the creature's body.
public partial class AIActor
{
    /// <summary>The pet that this AI controls; null for other creatures.</summary>
    internal virtual SanctuaryPet? pPet => null;

    /// <summary>Data for the pet's type and age; null for creatures that don't grow.</summary>
    internal PetAgeData? pAgeData => pPet is var pet && pet != null ? pet.pCurAgeData : null;

    internal bool IsPlaying(string clip) => animation is var clips && clips != null && clips[clip] is { IsPlaying: true };

    /// <summary>Cross-fades to a clip; returns null if the creature doesn't have it.</summary>
    internal PlayedClip? FadeTo(string clip, float seconds, ClipWrap? wrap = ClipWrap.Loop, bool stopsAll = false)
    {
        ClipPlayer? clips = animation;
        PlayedClip? state = clips == null ? null : clips[clip];
        if (state is null)
        {
            return null;
        }
        clips!.CrossFade(clip, seconds, stopsAll);
        if (wrap is { } mode)
        {
            state.Wrap = mode;
        }
        return state;
    }

    /// <summary>Returns the bone with a name, or the pet's head.</summary>
    internal Transform? FindBone(string name, bool isHead)
    {
        SanctuaryPet? pet = isHead ? pPet : null;
        string boneName = pet == null ? name : pet.GetHeadBoneName();
        return boneName.Length == 0 ? null : Utilities.FindChildTransform(gameObject, boneName);
    }

    /// <summary>Distance from the creature's position to a bone; 0 if the bone is null.</summary>
    internal float DistanceTo(Transform? bone) => bone == null ? 0f : Vector3.Distance(Position, bone.Position);

    /// <summary>Turns towards a rotation, as far as the speed allows in this frame.</summary>
    internal void TurnTo(Quaternion rotation, float degreesPerSecond) =>
        transform.Rotation = Rotations.RotateTowards(transform.Rotation, rotation, degreesPerSecond * DeltaTime);

    /// <summary>Returns the upright rotation that looks along a direction; a vertical or zero direction keeps the current heading.</summary>
    internal Quaternion GetFacingRotation(Vector3 direction)
    {
        Vector3 flat = Flatten(direction);
        if (flat.LengthSquared() < 1e-10f)
        {
            flat = Flatten(transform.Forward);
        }
        return flat.LengthSquared() < 1e-10f ? transform.Rotation : Rotations.FromDirection(flat, Vector3.UnitY);
    }

    internal static Vector3 Flatten(Vector3 direction) => direction with { Y = 0f };

    /// <summary>Distance that ignores heights.</summary>
    internal static float FlatDistance(Vector3 from, Vector3 to) => Flatten(to - from).Length();
}
