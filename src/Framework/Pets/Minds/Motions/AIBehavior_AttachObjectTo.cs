using Veltrix.Scenery;

namespace Veltrix.Pet;

/// <summary>Hangs something on a bone, or lets it go.</summary>
public class AIBehavior_AttachObjectTo : AIBehavior
{
    public Transform? _Object;

    /// <summary>What the object hangs on comes along.</summary>
    public bool _UseObjectParent;

    /// <summary>Otherwise it is let go.</summary>
    public bool _Attach = true;

    // How it lies on the bone.
    public Vector3 _OffsetPosition;
    public Quaternion _OffsetRotation = Quaternion.Identity;

    /// <summary>Without such a bone it is the first part that can look around.</summary>
    public string _BoneName = "";

    public override AIBehaviorState Think(AIActor Actor)
    {
        Transform? bone = _Object == null ? null : GetBone(Actor.transform);
        if (_Object == null || bone == null)
        {
            return SetState(AIBehaviorState.FAILED);
        }
        Transform moved = _UseObjectParent && _Object.Parent is var above && above != null && above != bone ? above : _Object;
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
        return node.GetBelow<ObjectLookAt>() is var looker && looker != null ? looker.transform : null;
    }
}
