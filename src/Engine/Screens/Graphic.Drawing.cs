namespace Engine;

public abstract partial class Graphic
{
    private ElementRect? element;
    private int drawnVersion = -1;
    private Vector2 drawnSize;
    private float drawnPixelsPerUnit;

    /// <summary>The canvas that the graphic belongs to.</summary>
    internal Canvas? Canvas { get; set; }

    /// <summary>The innermost mask around the graphic.</summary>
    internal ClipMask? Mask { get; set; }

    /// <summary>The innermost group that the graphic belongs to.</summary>
    internal ElementGroup? Group { get; set; }

    /// <summary>Position in the drawing order of all canvases; higher values are drawn later.</summary>
    internal float DrawOrder { get; set; }

    /// <summary>The next graphic in the same batch of triangles.</summary>
    internal Graphic? NextInBatch { get; set; }

    /// <summary>The triangles as they were last built.</summary>
    internal GraphicMesh Mesh { get; } = new();

    /// <summary>Window pixels per unit of the element, for meshes that depend on the resolution.</summary>
    internal float PixelsPerUnit { get; private set; } = 1f;

    /// <summary>
    /// Whether the mesh is built for the window's resolution. Unless the element is rotated or scaled, such a mesh is aligned to
    /// whole pixels.
    /// </summary>
    private protected virtual bool DependsOnPixels => false;

    /// <summary>Whether the mesh is invalid because its parts have moved within the texture.</summary>
    private protected virtual bool IsMeshOutdated => false;

    /// <summary>Updates the mesh; returns whether the graphic looks different or has moved.</summary>
    internal bool UpdateMesh(float pixelsPerUnit)
    {
        element ??= Element;
        bool hasChanged = drawnVersion != element.Version;
        if (hasChanged)
        {
            Vector2 size = element.Size;
            IsMeshStale |= size != drawnSize;
            drawnSize = size;
            // Read the matrix: only then do changes of the element's parents increase its version again.
            _ = element.ToWorld;
            drawnVersion = element.Version;
        }
        if (DependsOnPixels)
        {
            if (hasChanged || drawnPixelsPerUnit != pixelsPerUnit)
            {
                drawnPixelsPerUnit = pixelsPerUnit;
                float newPixelsPerUnit = TextResolution.GetPixelsPerUnit(element.ToWorld, pixelsPerUnit);
                IsMeshStale |= newPixelsPerUnit != PixelsPerUnit;
                PixelsPerUnit = newPixelsPerUnit;
            }
            IsMeshStale |= IsMeshOutdated;
        }
        if (IsMeshStale)
        {
            Rebuild();
            hasChanged = true;
        }
        hasChanged |= hasNewTint;
        hasNewTint = false;
        return hasChanged;
    }

    private void Rebuild()
    {
        IsMeshStale = false;
        Mesh.Clear();
        try
        {
            BuildMesh(Mesh);
        }
        catch (Exception failure)
        {
            Mesh.Clear();
            EngineLog.Exception(failure, this);
        }
    }

    /// <summary>Whether a ray of the pointer hits the graphic.</summary>
    internal bool IsHitBy(Ray ray)
    {
        if (!CatchesPointer
            || !IsActiveAndEnabled
            || Group is { AllowsPointer: false }
            || !ElementPlane.TryIntersect(Transform.ToWorld, ray, out Vector2 local)
            || !Element.LocalRect.Contains(local))
        {
            return false;
        }
        if (Mask is not null)
        {
            Vector3 world = Transform.TransformPoint(new Vector3(local, 0f));
            if (!Mask.WorldClip.Contains(new Vector2(world.X, world.Y)))
            {
                return false;
            }
        }
        return IsHit(local);
    }

    /// <summary>The tint, including the opacity of the groups around the graphic.</summary>
    internal Color EffectiveTint => Group is null ? Tint : Tint.WithAlpha(Tint.A * Group.TotalAlpha);

    /// <summary>Returns the matrix from the mesh to the world, aligned to whole pixels if the mesh depends on them.</summary>
    internal Matrix4x4 GetMeshMatrix(float pixelsPerUnit)
    {
        Matrix4x4 toWorld = element!.ToWorld;
        if (DependsOnPixels && ElementPlane.IsUnrotated(toWorld) && MathF.Abs(toWorld.M11 - 1f) < 0.001f && MathF.Abs(toWorld.M22 - 1f) < 0.001f)
        {
            toWorld.M41 = MathF.Round(toWorld.M41 * pixelsPerUnit) / pixelsPerUnit;
            toWorld.M42 = MathF.Round(toWorld.M42 * pixelsPerUnit) / pixelsPerUnit;
        }
        return toWorld;
    }
}
