namespace Engine;

internal sealed partial class CanvasLayer
{
    /// <summary>How many bunches back a graphic may join one that it fits; a longer search costs more than it saves.</summary>
    private const int BunchesSearched = 24;

    private readonly List<Bunch> bunches = [];
    private bool batchIsStale = true;
    private float batchDensity;
    private float magnification;

    /// <summary>What the layer draws; whoever draws it says how the world is seen.</summary>
    public DrawPass Pass { get; } = new();

    /// <summary>Graphics that are drawn in one go, as a chain; what lies over other bunches' graphics comes later than these.</summary>
    private struct Bunch
    {
        public Texture? Texture;
        public BlendMode Blend;
        public Rect? Clip;
        public Rect Bounds;
        public Graphic First;
        public Graphic Last;
    }

    /// <summary>Brings the triangles up to date and adds them to the frame. While nothing changes, they stay as they are.</summary>
    /// <param name="view">The part of the world that is seen, where that is known not to change.</param>
    public void Draw(DrawFrame frame, float pixelsPerUnit, Rect? view)
    {
        FollowMasks();
        batchIsStale |= batchDensity != pixelsPerUnit || Pass.HasLostTexture();
        foreach (Graphic graphic in Graphics)
        {
            batchIsStale |= graphic.Refresh(pixelsPerUnit);
        }
        if (batchIsStale)
        {
            batchIsStale = false;
            batchDensity = pixelsPerUnit;
            Bundle(view);
            Fill(pixelsPerUnit);
        }
        if (Pass.Calls.Count > 0)
        {
            frame.Add(Pass);
        }
    }

    /// <summary>Draws the layer as a camera sees it that magnifies its units.</summary>
    public void DrawFrom(float cameraMagnification, DrawFrame frame, float pixelsPerUnit) =>
        Draw(frame, pixelsPerUnit * Sharpness.Follow(ref magnification, cameraMagnification), null);

    private void FollowMasks()
    {
        foreach (ClipMask mask in masks)
        {
            Rect clip = mask.WorldClip;
            batchIsStale |= clip != mask.DrawnClip;
            mask.DrawnClip = clip;
        }
    }

    private void Bundle(Rect? view)
    {
        bunches.Clear();
        foreach (Graphic graphic in Graphics)
        {
            Rect? clip = graphic.Mask?.DrawnClip;
            if (graphic.Mesh.Indices.IsEmpty || graphic.Group is { TotalAlpha: <= 0f } || graphic.MainTexture is { IsDestroyed: true })
            {
                continue;
            }
            Rect bounds = graphic.Mesh.BoundsIn(graphic.Transform.ToWorld);
            if ((clip is { } seen && !bounds.Overlaps(seen)) || (view is { } all && !bounds.Overlaps(all)))
            {
                continue;
            }
            Add(graphic, clip, clip is { } cut ? bounds.Intersect(cut) : bounds);
        }
    }

    /// <summary>Puts a graphic into the latest bunch that it fits, unless something was drawn since that it lies over.</summary>
    private void Add(Graphic graphic, Rect? clip, Rect bounds)
    {
        Span<Bunch> all = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(bunches);
        Texture? texture = graphic.MainTexture;
        graphic.NextInBunch = null;
        for (int i = all.Length - 1; i >= 0 && i >= all.Length - BunchesSearched; i--)
        {
            ref Bunch bunch = ref all[i];
            if (ReferenceEquals(bunch.Texture, texture) && bunch.Blend == graphic.Blend && bunch.Clip == clip)
            {
                bunch.Last.NextInBunch = graphic;
                bunch.Last = graphic;
                Vector2 min = Vector2.Min(bunch.Bounds.Min, bounds.Min);
                bunch.Bounds = Rect.FromCorners(min, Vector2.Max(bunch.Bounds.Max, bounds.Max));
                return;
            }
            if (bunch.Bounds.Overlaps(bounds))
            {
                break;
            }
        }
        bunches.Add(new Bunch { Texture = texture, Blend = graphic.Blend, Clip = clip, Bounds = bounds, First = graphic, Last = graphic });
    }

    private void Fill(float pixelsPerUnit)
    {
        Pass.Clear();
        foreach (Bunch bunch in bunches)
        {
            for (Graphic? graphic = bunch.First; graphic is not null; graphic = graphic.NextInBunch)
            {
                GraphicMesh mesh = graphic.Mesh;
                Span<Vertex> room = Pass.Open(mesh.VertexCount, mesh.Indices, bunch.Texture, bunch.Blend, bunch.Clip);
                mesh.CopyTo(room, graphic.PlaceMesh(pixelsPerUnit), graphic.ShownTint);
            }
        }
    }
}
