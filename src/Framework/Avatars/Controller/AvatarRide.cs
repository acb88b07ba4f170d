using Veltrix.Splines;

namespace Veltrix.Avatars;

/// <summary>The start of a slide or zip line, which takes the player's figure along when it arrives here.</summary>
public class AvatarRide : VlxBehaviour, ITriggerHandler
{
    /// <summary>Parent of the path's nodes, which are sorted by their names.</summary>
    public Transform? _Way;

    /// <summary>The type of ride.</summary>
    public AvatarState _State = AvatarState.SLIDING;

    public float _Speed = 8f;

    /// <summary>Position of the figure relative to the zip line.</summary>
    public Vector3 _Grip = new(0f, -2f, 0f);

    /// <summary>Prefab of the handle that the figure holds on a zip line.</summary>
    public SceneObject? _Handle;

    /// <summary>Animation during the ride: a state in the figure's animation graph.</summary>
    public string _Anim = "Sit";

    /// <summary>Sideways turn of the camera in degrees, so that the rope does not block the view.</summary>
    public float _CameraYaw;

    public void OnTriggerEntered(Collider other)
    {
        if (_Way != null && _Way.ChildCount > 1 && AvAvatar.IsCurrentPlayer(other, out AvatarController? figure) && CanStartRide(figure))
        {
            StartRide(figure, _Way);
        }
    }

    /// <summary>Whether the figure can start a ride; not while something else moves it.</summary>
    private static bool CanStartRide(AvatarController figure) =>
        figure.Enabled
            && figure.pState is AvatarState.IDLE or AvatarState.MOVING or AvatarState.FALLING
            && !figure.pPlayerMounted
            && !figure.IsFlyingOrGliding();

    private void StartRide(AvatarController figure, Transform pathRoot)
    {
        Transform[] nodes = [.. pathRoot];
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
            // Keeps the figure near the straight rope; destroyed with the carrier.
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
        PlayRideAnimation(figure);
        if (AvAvatar.pAvatarCam != null && AvAvatar.pAvatarCam.TryGet(out AvatarCamera? camera))
        {
            camera.SetYaw(_CameraYaw);
        }
    }

    private void PlayRideAnimation(AvatarController figure)
    {
        ICannedAnimator? animator = figure.GetBelow<ICannedAnimator>();
        if (animator is not Component animatorComponent || _Anim.Length == 0)
        {
            return;
        }
        animator.PlayCannedAnim(_Anim, false, false, false);
        figure.OnAvatarStateChange += OnStateChange;

        void OnStateChange()
        {
            if (figure.pState != _State)
            {
                figure.OnAvatarStateChange -= OnStateChange;
                if (animatorComponent != null)
                {
                    animator.EndCannedAnim(false);
                }
            }
        }
    }
}
