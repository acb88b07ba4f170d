namespace Engine;

/// <summary>Finds where rays hit the plane of an element.</summary>
internal static class ElementPlane
{
    /// <summary>Finds the point, in an element's local coordinates, where a line hits its plane; returns false if they are parallel.</summary>
    public static bool TryIntersect(in Matrix4x4 toWorld, Ray ray, out Vector2 local)
    {
        if (ray.Direction == Vector3.UnitZ && IsUnrotated(toWorld))
        {
            local = new Vector2((ray.Origin.X - toWorld.M41) / toWorld.M11, (ray.Origin.Y - toWorld.M42) / toWorld.M22);
            return toWorld.M11 != 0f && toWorld.M22 != 0f;
        }
        local = default;
        if (!Matrix4x4.Invert(toWorld, out Matrix4x4 toLocal))
        {
            return false;
        }
        var origin = Vector3.Transform(ray.Origin, toLocal);
        var direction = Vector3.TransformNormal(ray.Direction, toLocal);
        if (MathF.Abs(direction.Z) < 1e-9f)
        {
            return false;
        }
        Vector3 hit = origin - (direction * (origin.Z / direction.Z));
        local = new Vector2(hit.X, hit.Y);
        return true;
    }

    /// <summary>Whether a matrix moves and scales, but doesn't rotate.</summary>
    public static bool IsUnrotated(in Matrix4x4 toWorld) =>
        toWorld.M12 == 0f && toWorld.M21 == 0f && toWorld.M13 == 0f && toWorld.M23 == 0f;
}
