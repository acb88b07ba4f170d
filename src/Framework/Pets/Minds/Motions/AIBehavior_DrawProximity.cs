/*
 * Each frame Think picks either a line ring, whose points are rebuilt every time, or a projector
 * parented to the creature; both are created on first use, and Show then hides the other.
 * OnTerminate destroys the line ring but only hides the projector, which a later run shows again.
 * SetColor and SetProximity store their value and pass it to what already exists, so they also
 * work before anything is drawn.
 */
namespace Veltrix.Pet;

/// <summary>Shows a creature's range as a ring: in the air while it flies, otherwise on the ground.</summary>
public class AIBehavior_DrawProximity : AIBehavior
{
    public float _Radius;
    public Color _Color = Color.White;
    public float _Width = 1f;
    /// <summary>
    /// Must not be zero, because DrawRing divides by it.
    /// </summary>
    public int _Segments = 20;
    public Material? _Material;

    /// <summary>Prefab with a <see cref="GroundRing"/>.</summary>
    public SceneObject? _ProximityProjector;

    private LineRenderer? mLineRenderer;
    private GroundRing? mProjector;

    public override AIBehaviorState Think(AIActor Actor)
    {
        // While the creature has a controller, the ring is taken down instead of drawn.
        if (Actor.pHasController)
        {
            OnTerminate(Actor);
            return State;
        }
        if (_Radius > 0f)
        {
            bool isFlying = Actor.IsFlying();
            if (isFlying)
            {
                DrawRing(Actor);
            }
            else
            {
                CreateProjector(Actor);
            }
            Show(isFlying, !isFlying);
        }
        return SetState(AIBehaviorState.ACTIVE);
    }

    public override void OnTerminate(AIActor Actor)
    {
        Show(ring: false, projector: false);
        Destroy(mLineRenderer);
        mLineRenderer = null;
        base.OnTerminate(Actor);
    }

    public void SetColor(Color color)
    {
        _Color = color;
        if (mLineRenderer != null)
        {
            mLineRenderer.StartColor = mLineRenderer.EndColor = color;
        }
        if (mProjector != null)
        {
            mProjector.Color = color;
        }
    }

    /// <summary>
    /// The line ring needs no update here, because DrawRing reads _Radius again whenever it runs.
    /// </summary>
    public void SetProximity(float radius)
    {
        _Radius = radius;
        if (mProjector != null)
        {
            mProjector.Radius = radius;
        }
    }

    private void Show(bool ring, bool projector)
    {
        if (mLineRenderer != null)
        {
            mLineRenderer.Enabled = ring;
        }
        if (mProjector != null)
        {
            mProjector.Owner.IsActive = projector;
        }
    }

    private void DrawRing(AIActor actor)
    {
        if (mLineRenderer == null)
        {
            if (_Material == null)
            {
                _Material = new Material { Shader = "Particles/Additive" };
            }
            mLineRenderer = actor.Owner.Add<LineRenderer>();
            mLineRenderer.Materials.Add(_Material);
            mLineRenderer.StartWidth = mLineRenderer.EndWidth = _Width;
            SetColor(_Color);
        }
        mLineRenderer.Points.Clear();
        // One point more than there are segments closes the ring, as the remainder takes the last
        // angle back to 0. With 20 segments the step is 18 degrees: i = 5 gives (0, 0, _Radius),
        // and i = 20 repeats the first point.
        for (int i = 0; i <= _Segments; i++)
        {
            (float sin, float cos) = MathF.SinCos(i % _Segments * MathF.Tau / _Segments);
            mLineRenderer.Points.Add(actor.transform.TransformPoint(new Vector3(_Radius * cos, 0f, _Radius * sin)));
        }
    }

    private void CreateProjector(AIActor actor)
    {
        if (mProjector == null && _ProximityProjector != null)
        {
            SceneObject projector = Instantiate(_ProximityProjector);
            projector.Transform.SetParent(actor.transform, keepWorldPlacement: false);
            mProjector = projector.GetBelow<GroundRing>();
            SetColor(_Color);
            SetProximity(_Radius);
        }
    }
}
