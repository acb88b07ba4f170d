namespace Veltrix.Tweening;

/// <summary>Writes the parts of a placement that two dimensions have, and leaves the third.</summary>
public static class Extensions
{
    public static void SetPosition(this Transform placement, Vector2 value) => placement.Position = new Vector3(value, placement.Position.Z);

    public static void SetLocalPosition(this Transform placement, Vector2 value) => placement.LocalPosition = new Vector3(value, placement.LocalPosition.Z);

    public static void SetLocalScale(this Transform placement, Vector2 value) => placement.LocalScale = new Vector3(value, placement.LocalScale.Z);
}
