using Veltrix.Scenery;

namespace Veltrix.Pet;

/// <summary>Attaches an object to a bone, or detaches it.</summary>
public class AIBehavior_AttachObjectTo : AIBehavior
{
    public Transform? _Object;

    /// <summary>Whether the object's parent is moved together with it.</summary>
    public bool _UseObjectParent;

    /// <summary>Whether to attach the object; otherwise it is detached.</summary>
    public bool _Attach = true;

    // Position and rotation relative to the bone.
    public Vector3 _OffsetPosition;
    public Quaternion _OffsetRotation = Quaternion.Identity;

    /// <summary>Name of the bone; if there is none, the first part with an <see cref="ObjectLookAt"/> is used.</summary>
    public string _BoneName = "";

    public override AIBehaviorState Think(AIActor Actor)
    {
        Transform? bone = _Object == null ? null : GetBone(Actor.transform);
        if (_Object == null || bone == null)
        {
            return SetState(AIBehaviorState.FAILED);
        }
        Transform moved = _UseObjectParent && _Object.Parent is var parent && parent != null && parent != bone ? parent : _Object;
        if (!_Attach)
        {
            moved.SetParent(null);
            return SetState(AIBehaviorState.COMPLETED);
        }
        if (moved.TryGet(out Body? body))
        {
            body.IsKinematic = true;
        }
        moved.SetParent(bone);
        moved.LocalPosition = _OffsetPosition;
        moved.LocalRotation = _OffsetRotation;
        return SetState(AIBehaviorState.COMPLETED);
    }

    private Transform? GetBone(Transform node)
    {
        if (node.Name == _BoneName)
        {
            return node;
        }
        foreach (Transform child in node)
        {
            if (GetBone(child) is var found && found != null)
            {
                return found;
            }
        }
        return node.GetBelow<ObjectLookAt>() is var lookAt && lookAt != null ? lookAt.transform : null;
    }
}
