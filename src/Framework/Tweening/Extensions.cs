namespace Veltrix.Tweening;

/// <summary>Sets the values that tweens change: 2D positions and scales without changing Z, rotations, and the colours of renderers.</summary>
public static class Extensions
{
    public static void SetPosition(this Transform transform, Vector2 value) => transform.Position = new Vector3(value, transform.Position.Z);

    public static void SetLocalPosition(this Transform transform, Vector2 value) => transform.LocalPosition = new Vector3(value, transform.LocalPosition.Z);

    public static void SetLocalScale(this Transform transform, Vector2 value) => transform.LocalScale = new Vector3(value, transform.LocalScale.Z);

    /// <param name="transform">The object to rotate in world space.</param>
    /// <param name="angles">Euler angles, in degrees.</param>
    public static void SetRotation(this Transform transform, Vector3 angles) => transform.EulerAngles = angles;

    /// <param name="transform">The object to rotate relative to its parent.</param>
    /// <param name="angles">Euler angles, in degrees.</param>
    public static void SetLocalRotation(this Transform transform, Vector3 angles) => transform.LocalEulerAngles = angles;

    /// <summary>Sets the colour of the first material, or of the renderer if it has no materials.</summary>
    public static void SetColor(this WorldRenderer renderer, Color value)
    {
        if (renderer is MeshRenderer { Materials.Count: > 0 } mesh)
        {
            mesh.OwnMaterial(0).Color = value;
        }
        else
        {
            renderer.Color = value;
        }
    }

    /// <summary>Sets the opacity of all materials without changing their colours.</summary>
    public static void SetAlpha(this WorldRenderer renderer, float value)
    {
        if (renderer is not MeshRenderer { Materials.Count: > 0 } mesh)
        {
            renderer.Color = renderer.Color.WithAlpha(value);
            return;
        }
        for (int i = 0; i < mesh.Materials.Count; i++)
        {
            Material material = mesh.OwnMaterial(i);
            material.Color = material.Color.WithAlpha(value);
        }
    }
}
