namespace Engine;

internal sealed partial class CanvasLayer
{
    /// <summary>How many of the last batches are searched for one that a graphic can join; a longer search costs more than it saves.</summary>
    private const int MaxBatchesSearched = 24;

    private readonly List<Batch> batches = [];
    private bool isBatchStale = true;
    private float batchPixelsPerUnit;
    private float magnification;

    /// <summary>The triangles of the layer; the caller of <see cref="Draw"/> sets the view before.</summary>
    public DrawPass Pass { get; } = new();

    /// <summary>A batch of graphics that are drawn in one call, as a linked list. Graphics that cover those of other batches are in a later batch.</summary>
    private struct Batch
    {
        public Texture? Texture;
        public BlendMode Blend;
        public Rect? Clip;
        public Rect Bounds;
        public Graphic First;
        public Graphic Last;
    }

    /// <summary>Updates the triangles if something has changed, and adds them to the frame.</summary>
    /// <param name="view">The visible part of the world, if that is known not to change; graphics outside it are left out.</param>
    public void Draw(DrawFrame frame, float pixelsPerUnit, Rect? view)
    {
        UpdateMasks();
        isBatchStale |= batchPixelsPerUnit != pixelsPerUnit || Pass.HasDestroyedTexture();
        foreach (Graphic graphic in Graphics)
        {
            isBatchStale |= graphic.UpdateMesh(pixelsPerUnit);
        }
        if (isBatchStale)
        {
            isBatchStale = false;
            batchPixelsPerUnit = pixelsPerUnit;
            BuildBatches(view);
            FillPass(pixelsPerUnit);
        }
        if (Pass.Calls.Count > 0)
        {
            frame.Add(Pass);
        }
    }

    /// <summary>Draws the layer for a camera that magnifies the layer's units.</summary>
    public void DrawFrom(float cameraMagnification, DrawFrame frame, float pixelsPerUnit) =>
        Draw(frame, pixelsPerUnit * TextResolution.ChooseStableScale(ref magnification, cameraMagnification), null);

    private void UpdateMasks()
    {
        foreach (ClipMask mask in masks)
        {
            Rect clip = mask.WorldClip;
            isBatchStale |= clip != mask.DrawnClip;
            mask.DrawnClip = clip;
        }
    }

    private void BuildBatches(Rect? view)
    {
        batches.Clear();
        foreach (Graphic graphic in Graphics)
        {
            Rect? clip = graphic.Mask?.DrawnClip;
            if (graphic.Mesh.Indices.IsEmpty || graphic.Group is { TotalAlpha: <= 0f } || graphic.MainTexture is { IsDestroyed: true })
            {
                continue;
            }
            Rect bounds = graphic.Mesh.CalculateBounds(graphic.Transform.ToWorld);
            if ((clip is { } seen && !bounds.Overlaps(seen)) || (view is { } all && !bounds.Overlaps(all)))
            {
                continue;
            }
            AddToBatch(graphic, clip, clip is { } cut ? bounds.Intersect(cut) : bounds);
        }
    }

    /// <summary>
    /// Adds a graphic to the latest batch with the same texture, blending and clip, unless it covers something that was drawn after
    /// that batch.
    /// </summary>
    private void AddToBatch(Graphic graphic, Rect? clip, Rect bounds)
    {
        Span<Batch> all = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(batches);
        Texture? texture = graphic.MainTexture;
        graphic.NextInBatch = null;
        for (int i = all.Length - 1; i >= 0 && i >= all.Length - MaxBatchesSearched; i--)
        {
            ref Batch batch = ref all[i];
            if (ReferenceEquals(batch.Texture, texture) && batch.Blend == graphic.Blend && batch.Clip == clip)
            {
                batch.Last.NextInBatch = graphic;
                batch.Last = graphic;
                Vector2 min = Vector2.Min(batch.Bounds.Min, bounds.Min);
                batch.Bounds = Rect.FromCorners(min, Vector2.Max(batch.Bounds.Max, bounds.Max));
                return;
            }
            if (batch.Bounds.Overlaps(bounds))
            {
                break;
            }
        }
        batches.Add(new Batch { Texture = texture, Blend = graphic.Blend, Clip = clip, Bounds = bounds, First = graphic, Last = graphic });
    }

    private void FillPass(float pixelsPerUnit)
    {
        Pass.Clear();
        foreach (Batch batch in batches)
        {
            for (Graphic? graphic = batch.First; graphic is not null; graphic = graphic.NextInBatch)
            {
                GraphicMesh mesh = graphic.Mesh;
                Span<Vertex> vertices = Pass.Reserve(mesh.VertexCount, mesh.Indices, batch.Texture, batch.Blend, batch.Clip);
                mesh.CopyTo(vertices, graphic.GetMeshMatrix(pixelsPerUnit), graphic.EffectiveTint);
            }
        }
    }
}
