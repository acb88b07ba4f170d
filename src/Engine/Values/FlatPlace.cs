namespace Engine;

/// <summary>Finds where lines of the world meet the plane of an element.</summary>
internal static class FlatPlace
{
    /// <summary>The point, in an element's own coordinates, at which a line goes through its plane; none where it runs beside it.</summary>
    public static bool TryMeet(in Matrix4x4 toWorld, Ray ray, out Vector2 local)
    {
        if (ray.Direction == Vector3.UnitZ && IsUpright(toWorld))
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
        Vector3 met = origin - (direction * (origin.Z / direction.Z));
        local = new Vector2(met.X, met.Y);
        return true;
    }

    /// <summary>Whether a place is moved and scaled, but not turned.</summary>
    public static bool IsUpright(in Matrix4x4 toWorld) =>
        toWorld.M12 == 0f && toWorld.M21 == 0f && toWorld.M13 == 0f && toWorld.M23 == 0f;
}
