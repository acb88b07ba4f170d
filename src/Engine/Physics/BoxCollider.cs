/*
 * Rays are tested in the object's local coordinates, where the box's sides line up with the axes,
 * and the normal is then turned back to the world. The other queries inherited from Collider use
 * Shape, which is computed from the current transform on each read.
 */
namespace Engine;

/// <summary>A box that rotates and scales with its object; a side of length 0 makes it flat.</summary>
public sealed class BoxCollider : Collider
{
    [Authored]
    public Vector3 Size
    {
        get;
        set => Reshape(ref field, value);
    } = Vector3.One;

    public override Bounds Bounds => Shape.Bounds;

    internal override Piece Shape
    {
        get
        {
            Matrix4x4 toWorld = Transform.ToWorld;
            Vector3 halfSize = Vector3.Abs(Size) / 2f;
            return Piece.Box(
                Vector3.Transform(Center, toWorld),
                Vector3.TransformNormal(new Vector3(halfSize.X, 0f, 0f), toWorld),
                Vector3.TransformNormal(new Vector3(0f, halfSize.Y, 0f), toWorld),
                Vector3.TransformNormal(new Vector3(0f, 0f, halfSize.Z), toWorld));
        }
    }

    public override bool Intersects(Ray ray, float farthest, out RayHit hit)
    {
        hit = default;
        Matrix4x4 toWorld = Transform.ToWorld;
        // A scale of 0 on some axis leaves no inverse, so rays miss such a box.
        if (!Matrix4x4.Invert(toWorld, out Matrix4x4 toLocal))
        {
            return false;
        }
        // The local direction isn't normalised, so that distances along it are the same as in the world.
        Vector3 origin = Vector3.Transform(ray.Origin, toLocal) - Center;
        Vector3 direction = Vector3.TransformNormal(ray.Direction, toLocal);
        float enter = float.NegativeInfinity;
        float leave = float.PositiveInfinity;
        int side = 0;
        for (int axis = 0; axis < 3; axis++)
        {
            float halfSize = Math.Abs(Size[axis]) / 2f;
            // A ray parallel to these two sides never crosses them, and dividing by 0 could give
            // NaN.
            if (direction[axis] == 0f)
            {
                if (Math.Abs(origin[axis]) > halfSize)
                {
                    return false;
                }
                continue;
            }
            // The sign picks the side met first: half size 0.5, origin -3 and direction 2 give
            // near 1.25 and far 1.75.
            float near = (-halfSize * Math.Sign(direction[axis]) - origin[axis]) / direction[axis];
            float far = (halfSize * Math.Sign(direction[axis]) - origin[axis]) / direction[axis];
            if (near > enter)
            {
                enter = near;
                side = axis;
            }
            leave = Math.Min(leave, far);
        }
        // A negative enter means that the ray begins inside or past the box. Equal values still
        // hit, which flat boxes need.
        if (enter < 0f || enter > leave || enter > farthest)
        {
            return false;
        }
        Vector3 normal = Vector3.Zero;
        normal[side] = -Math.Sign(direction[side]);
        // The transposed inverse keeps the normal perpendicular to its side under uneven scaling.
        normal = Vector3.Normalize(Vector3.TransformNormal(normal, Matrix4x4.Transpose(toLocal)));
        hit = new RayHit(this, ray.At(enter), normal, enter);
        return true;
    }
}
