namespace Veltrix.Pet;

// What the nodes of a mind ask of the creature's body.
public partial class AIActor
{
    /// <summary>The pet that has this mind; none for other creatures.</summary>
    internal virtual SanctuaryPet? pPet => null;

    /// <summary>What its kind is like at its age; none for creatures that don't grow.</summary>
    internal PetAgeData? pAgeData => pPet is var pet && pet != null ? pet.pCurAgeData : null;

    internal bool IsPlaying(string clip) => animation is var clips && clips != null && clips[clip] is { IsPlaying: true };

    /// <summary>Fades to a clip; none for a clip that the creature doesn't have.</summary>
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

    /// <summary>A bone by its name, or the pet's head.</summary>
    internal Transform? FindBone(string name, bool isHead)
    {
        SanctuaryPet? pet = isHead ? pPet : null;
        string wanted = pet == null ? name : pet.GetHeadBoneName();
        return wanted.Length == 0 ? null : Utilities.FindChildTransform(gameObject, wanted);
    }

    /// <summary>How far a bone is from where the creature stands; 0 without one.</summary>
    internal float DistanceTo(Transform? bone) => bone == null ? 0f : Vector3.Distance(Position, bone.Position);

    /// <summary>Turns in this frame as far as it can.</summary>
    internal void TurnTo(Quaternion rotation, float degreesPerSecond) =>
        transform.Rotation = Rotations.Towards(transform.Rotation, rotation, degreesPerSecond * DeltaTime);

    /// <summary>How it stands when it looks along a way, as seen from above; a way without a direction leaves it upright as it is.</summary>
    internal Quaternion FacingAlong(Vector3 way)
    {
        Vector3 flat = Flat(way);
        if (flat.LengthSquared() < 1e-10f)
        {
            flat = Flat(transform.Forward);
        }
        return flat.LengthSquared() < 1e-10f ? transform.Rotation : Rotations.Looking(flat, Vector3.UnitY);
    }

    internal static Vector3 Flat(Vector3 way) => way with { Y = 0f };

    /// <summary>The distance as seen from above.</summary>
    internal static float FlatDistance(Vector3 from, Vector3 to) => Flat(to - from).Length();
}
