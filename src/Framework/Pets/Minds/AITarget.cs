namespace Veltrix.Pet;

/// <summary>A position for a creature to go to or to look at.</summary>
public class AITarget
{
    /// <summary>Distance behind the avatar for creatures that have no follow point.</summary>
    private const float DISTANCE_BEHIND = 3f;

    public TargetTypes TargetType;
    public Transform? _Target;
    public Vector3 _Offset;

    /// <summary>Whether the offset rotates with the target.</summary>
    public bool _ApplyRotationToOffset;

    /// <summary>The creature that uses the target; set by the node that owns it.</summary>
    [RunTime]
    public AIActor? Actor;

    public AITarget()
    {
    }

    public AITarget(Transform target) => _Target = target;

    /// <summary>Creates a target at a fixed position.</summary>
    public AITarget(Vector3 position) => _Offset = position;

    public Vector3 GetLocation() => GetLocation(out _);

    public Vector3 GetLocation(out Quaternion rotation)
    {
        Vector3 location = OnGetLocation(out rotation);
        return location + (_ApplyRotationToOffset ? Vector3.Transform(_Offset, rotation) : _Offset);
    }

    public static Vector3 GetLocation(Transform? target, out Quaternion rotation)
    {
        rotation = target == null ? Quaternion.Identity : target.Rotation;
        return target == null ? default : target.Position;
    }

    protected virtual Vector3 OnGetLocation(out Quaternion rotation)
    {
        Transform? target = _Target;
        switch (TargetType)
        {
            case TargetTypes.TARGET_LOCAL_POSITION:
                rotation = target == null ? Quaternion.Identity : target.LocalRotation;
                return target == null ? default : target.LocalPosition;
            case TargetTypes.AVATAR when Actor != null:
                target = Actor.GetAvatar();
                break;
            case TargetTypes.AVATAR_TARGET when Actor != null && Actor.GetAvatarTarget() is var followPoint && followPoint != null:
                target = followPoint;
                break;
            case TargetTypes.AVATAR_TARGET when Actor != null && Actor.GetAvatar() is var avatar && avatar != null:
                rotation = avatar.Rotation;
                return avatar.Position - (DISTANCE_BEHIND * avatar.Forward);
            case TargetTypes.TARGET_PARENT when target != null && target.Parent != null:
                target = target.Parent;
                break;
        }
        return GetLocation(target, out rotation);
    }
}

public enum TargetTypes
{
    TARGET = 0,
    TARGET_LOCAL_POSITION = 1,

    /// <summary>The avatar that the creature follows.</summary>
    AVATAR = 2,

    /// <summary>The point beside the avatar where the creature follows it.</summary>
    AVATAR_TARGET = 3,
    PET_PLAY_HOME = 4,
    TARGET_PARENT = 5,
}
