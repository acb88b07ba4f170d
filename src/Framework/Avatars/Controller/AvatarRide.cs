using Veltrix.Splines;

namespace Veltrix.Avatars;

/// <summary>Where a slide or a zip line begins: it takes along the player's figure when that comes here.</summary>
public class AvatarRide : VlxBehaviour, ITriggerHandler
{
    /// <summary>The nodes of the way, in the order of their names.</summary>
    public Transform? _Way;

    /// <summary>What kind of ride it is.</summary>
    public AvatarState _State = AvatarState.SLIDING;

    public float _Speed = 8f;

    /// <summary>Where the figure hangs from a zip line.</summary>
    public Vector3 _Grip = new(0f, -2f, 0f);

    public void OnTriggerEntered(Collider other)
    {
        if (_Way != null && _Way.ChildCount > 1 && AvAvatar.IsCurrentPlayer(other.Owner) && other.Owner.TryGet(out AvatarController? figure) && IsFree(figure))
        {
            Begin(figure, _Way);
        }
    }

    public void OnTriggerLeft(Collider other)
    {
    }

    private static bool IsFree(AvatarController figure) =>
        figure.pState is AvatarState.IDLE or AvatarState.MOVING or AvatarState.FALLING && !figure.pPlayerMounted && !figure.IsFlyingOrGliding();

    private void Begin(AvatarController figure, Transform way)
    {
        Transform[] nodes = [.. way];
        SplineControl.SortTransformsByName(nodes);
        float[] times = new float[nodes.Length];
        for (int i = 0; i < times.Length; i++)
        {
            times[i] = (float)i / (times.Length - 1);
        }
        var path = new Spline(Array.ConvertAll(nodes, static node => node.Position), [], times, looping: false, constSpeed: true, alignTangent: true);
        AvAvatar.pInputEnabled = false;
        figure.pSubState = AvatarSubState.NORMAL;
        if (_State == AvatarState.ZIPLINE)
        {
            Transform carrier = new SceneObject("Carrier").Transform;
            carrier.Position = nodes[0].Position;
            AvAvatar.SetParentTransform(carrier);
            figure.Transform.LocalPosition = _Grip;
            figure.Transform.LocalRotation = Quaternion.Identity;
        }
        figure.pState = _State;
        figure.SetSpline(path);
        figure.Speed = _Speed;
    }
}
