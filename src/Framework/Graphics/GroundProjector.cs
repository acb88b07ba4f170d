namespace Veltrix.Graphics;

/// <summary>Lays its object's picture, a flat square, on the ground below what the object hangs on.</summary>
public class GroundProjector : Component
{
    /// <summary>Keeps the picture from sinking into the ground.</summary>
    private const float LIFT = 0.02f;

    /// <summary>Half the width of the picture.</summary>
    public float _OrthographicSize = 1f;

    /// <summary>From how far above it the ground is looked for, and how far down.</summary>
    public float _Height = 3f;
    public float _Distance = 20f;

    /// <summary>How the picture looks, for this one alone.</summary>
    public Material? pMaterial => TryGet(out SurfaceRenderer? picture) && picture.Materials.Count > 0 ? picture.OwnMaterial(0) : null;

    protected override void OnLateFrame()
    {
        Transform? above = Transform.Parent;
        if (above == null)
        {
            return;
        }
        Vector3 place = above.Position;
        Collider? ground = Utilities.GetGroundHeight(place + (Vector3.UnitY * _Height), _Distance, out float height, out Vector3 normal);
        if (ground == null)
        {
            (height, normal) = (place.Y, Vector3.UnitY);
        }
        Transform.Position = (place with { Y = height }) + (normal * LIFT);
        Transform.Rotation = Rotations.Looking(-normal, above.Forward);
        Transform.LocalScale = new Vector3(2f * _OrthographicSize) / above.WorldScale;
    }
}
