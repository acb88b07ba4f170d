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

    /// <summary>What it holds on to there.</summary>
    public SceneObject? _Handle;

    /// <summary>How the figure holds itself meanwhile: a state of its graph.</summary>
    public string _Anim = "Sit";

    /// <summary>How far aside the camera goes, in degrees: behind a figure on a rope it would see the rope.</summary>
    public float _CameraYaw;

    public void OnTriggerEntered(Collider other)
    {
        if (_Way != null && _Way.ChildCount > 1 && AvAvatar.IsCurrentPlayer(other, out AvatarController? figure) && IsFree(figure))
        {
            Begin(figure, _Way);
        }
    }

    /// <summary>Who is led somewhere passes by.</summary>
    private static bool IsFree(AvatarController figure) =>
        figure.Enabled && figure.pState is AvatarState.IDLE or AvatarState.MOVING or AvatarState.FALLING && !figure.pPlayerMounted && !figure.IsFlyingOrGliding();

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
            // Holds the figure near the rope, which is straight, and ends with the carrier.
            carrier.Owner.Add<AvatarTaxiController>()._TargetObject = nodes[^1].Owner;
            if (_Handle != null)
            {
                Instantiate(_Handle, carrier);
            }
            AvAvatar.SetParentTransform(carrier);
            figure.Transform.LocalPosition = _Grip;
            figure.Transform.LocalRotation = Quaternion.Identity;
        }
        figure.pState = _State;
        figure.SetSpline(path);
        figure.Speed = _Speed;
        Show(figure);
        if (AvAvatar.pAvatarCam != null && AvAvatar.pAvatarCam.TryGet(out AvatarCamera? camera))
        {
            camera.SetYaw(_CameraYaw);
        }
    }

    private void Show(AvatarController figure)
    {
        ICannedAnimator? body = figure.GetBelow<ICannedAnimator>();
        if (body is not Component shown || _Anim.Length == 0)
        {
            return;
        }
        body.PlayCannedAnim(_Anim, false, false, false);
        figure.OnAvatarStateChange += OnStateChange;

        void OnStateChange()
        {
            if (figure.pState != _State)
            {
                figure.OnAvatarStateChange -= OnStateChange;
                if (shown != null)
                {
                    body.EndCannedAnim(false);
                }
            }
        }
    }
}
