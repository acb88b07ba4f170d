namespace Engine;

public abstract partial class Graphic
{
    private ElementRect? place;
    private int drawnVersion = -1;
    private Vector2 drawnSize;
    private float drawnPixels;

    /// <summary>The canvas that the graphic belongs to.</summary>
    internal Canvas? Canvas { get; set; }

    /// <summary>The innermost mask around the graphic.</summary>
    internal ClipMask? Mask { get; set; }

    /// <summary>The innermost group that the graphic belongs to.</summary>
    internal GroupAlpha? Group { get; set; }

    /// <summary>Its place among all graphics of all canvases; what is drawn later has a higher one.</summary>
    internal float DrawOrder { get; set; }

    /// <summary>The next graphic that is drawn in the same bunch of triangles.</summary>
    internal Graphic? NextInBunch { get; set; }

    /// <summary>The triangles as they were last built.</summary>
    internal GraphicMesh Mesh { get; } = new();

    /// <summary>Window pixels per unit of the element, for meshes that depend on it.</summary>
    internal float PixelsPerUnit { get; private set; } = 1f;

    /// <summary>Whether the mesh is made for the window's pixels; it stays on them where the element is neither turned nor scaled.</summary>
    private protected virtual bool DependsOnPixels => false;

    /// <summary>What the mesh was made of has changed its place in the texture.</summary>
    private protected virtual bool IsMeshOutdated => false;

    /// <summary>Brings the mesh up to date; true when the graphic looks otherwise than before or has moved.</summary>
    internal bool Refresh(float pixelsPerUnit)
    {
        place ??= Element;
        bool hasChanged = drawnVersion != place.Version;
        if (hasChanged)
        {
            Vector2 size = place.Size;
            IsMeshStale |= size != drawnSize;
            drawnSize = size;
            // Reading the place makes it count its next change.
            _ = place.ToWorld;
            drawnVersion = place.Version;
        }
        if (DependsOnPixels)
        {
            if (hasChanged || drawnPixels != pixelsPerUnit)
            {
                drawnPixels = pixelsPerUnit;
                float needed = Sharpness.Of(place.ToWorld, pixelsPerUnit);
                IsMeshStale |= needed != PixelsPerUnit;
                PixelsPerUnit = needed;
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

    /// <summary>Whether the pointer meets the graphic on a line into the world.</summary>
    internal bool IsUnder(Ray ray)
    {
        if (!CatchesPointer || !IsActiveAndEnabled || Group is { LetsCatch: false } || !FlatPlace.TryMeet(Transform.ToWorld, ray, out Vector2 local) || !Element.LocalRect.Contains(local))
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

    /// <summary>The tint with the opacity of the groups around.</summary>
    internal Color ShownTint => Group is null ? Tint : Tint.WithAlpha(Tint.A * Group.TotalAlpha);

    /// <summary>From the mesh to the world.</summary>
    internal Matrix4x4 PlaceMesh(float pixelsPerUnit)
    {
        Matrix4x4 toWorld = place!.ToWorld;
        if (DependsOnPixels && FlatPlace.IsUpright(toWorld) && MathF.Abs(toWorld.M11 - 1f) < 0.001f && MathF.Abs(toWorld.M22 - 1f) < 0.001f)
        {
            toWorld.M41 = MathF.Round(toWorld.M41 * pixelsPerUnit) / pixelsPerUnit;
            toWorld.M42 = MathF.Round(toWorld.M42 * pixelsPerUnit) / pixelsPerUnit;
        }
        return toWorld;
    }
}
