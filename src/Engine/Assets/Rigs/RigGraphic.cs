namespace Engine;

/// <summary>
/// Draws a figure made of the <see cref="RigPart"/>s below this object. The figure stands in the middle of the element's lower edge,
/// as large as the element allows.
/// </summary>
/// <remarks>
/// A graphic has one texture. If the parts use several, the drawing order is divided into runs with one texture each: the first run
/// is drawn here, each further one by a <see cref="RigSlice"/>.
/// </remarks>
public sealed class RigGraphic : Graphic
{
    private readonly List<RigPart> parts = [];
    private readonly List<RigPart> sortedParts = [];
    private readonly List<(Texture Texture, int Start, int End)> runs = [];
    private readonly List<RigSlice> slices = [];
    // Whether the parts are already arranged for the next call of BuildMesh.
    private bool isArranged;

    /// <summary>The figure's size in the units of its parts.</summary>
    [Authored]
    public Vector2 FigureSize { get; set; } = new(100f, 100f);

    public override Color Color
    {
        get => base.Color;
        set
        {
            base.Color = value;
            MarkSlicesChanged();
        }
    }

    public override Texture? MainTexture => GetTexture(0);

    /// <summary>Finds the parts again, after some were added or removed.</summary>
    public void FindParts()
    {
        parts.Clear();
        Owner.CollectBelow(parts, includeInactive: true);
        sortedParts.Clear();
        sortedParts.AddRange(parts);
        slices.Clear();
        Owner.CollectBelow(slices, includeInactive: true);
        UpdateSlices();
    }

    internal Texture? GetTexture(int run) => run < runs.Count ? runs[run].Texture : null;

    internal void DrawRun(int run, ElementRect element, GraphicMesh mesh)
    {
        if (run >= runs.Count)
        {
            return;
        }
        Rect area = element.LocalRect;
        float scale = Math.Min(area.Width / FigureSize.X, area.Height / FigureSize.Y);
        var feet = new Vector2(area.Center.X, area.Y);
        for (int i = runs[run].Start; i < runs[run].End; i++)
        {
            if (sortedParts[i] != null && sortedParts[i].IsVisible)
            {
                AddPart(mesh, sortedParts[i], feet, scale);
            }
        }
    }

    protected override void OnEnabled()
    {
        FindParts();
        slices.ForEach(static slice => slice.Enabled = true);
    }

    protected override void OnDisabled() => slices.ForEach(static slice => slice.Enabled = false);

    protected override void OnLateFrame()
    {
        bool hasChanged = false;
        for (int i = 0; i < parts.Count; i++)
        {
            hasChanged |= parts[i] != null && parts[i].HasChanged();
        }
        if (hasChanged)
        {
            UpdateSlices();
        }
    }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        if (!isArranged)
        {
            Arrange();
        }
        isArranged = false;
        DrawRun(0, Element, mesh);
    }

    private void AddPart(GraphicMesh mesh, RigPart part, Vector2 feet, float scale)
    {
        Sprite sprite = part.Sprite!;
        Vector2 min = -sprite.Pivot * sprite.Size;
        Vector2 max = min + sprite.Size;
        mesh.AddQuad(
            ToCanvas(min.X, min.Y), ToCanvas(min.X, max.Y), ToCanvas(max.X, max.Y), ToCanvas(max.X, min.Y), sprite.Uv, (part.Color * Color).ToRgba32());

        Vector2 ToCanvas(float x, float y)
        {
            var point = Vector3.Transform(new Vector3(x, y, 0f), part.Pose);
            return feet + (new Vector2(point.X, point.Y) * scale);
        }
    }

    /// <summary>Provides a slice for each further run, and marks everything to be drawn again.</summary>
    private void UpdateSlices()
    {
        Arrange();
        isArranged = true;
        MarkChanged();
        while (slices.Count < runs.Count - 1)
        {
            SceneObject sliceObject = SceneObject.NewElement("Slice", Transform);
            sliceObject.Element!.Stretch();
            slices.Add(sliceObject.Add<RigSlice>());
        }
        for (int i = 0; i < slices.Count; i++)
        {
            slices[i].SetRun(this, i + 1);
        }
        MarkSlicesChanged();
    }

    private void MarkSlicesChanged() => slices.ForEach(static slice => slice.MarkChanged());

    private void Arrange()
    {
        for (int i = 0; i < parts.Count; i++)
        {
            if (parts[i] != null)
            {
                parts[i].UpdatePose(Transform);
            }
        }
        Sort();
        runs.Clear();
        for (int i = 0; i < sortedParts.Count; i++)
        {
            if (sortedParts[i] == null || !sortedParts[i].IsVisible)
            {
                continue;
            }
            Texture texture = sortedParts[i].Sprite!.Texture;
            bool isNewRun = runs.Count == 0 || !ReferenceEquals(runs[^1].Texture, texture);
            if (isNewRun)
            {
                runs.Add((texture, i, i + 1));
            }
            else
            {
                runs[^1] = (texture, runs[^1].Start, i + 1);
            }
        }
    }

    /// <summary>
    /// Sorts the parts by their drawing order; equal ones keep their order in the tree. Insertion sort is the fastest for a few parts
    /// that are mostly sorted.
    /// </summary>
    private void Sort()
    {
        for (int i = 1; i < sortedParts.Count; i++)
        {
            RigPart part = sortedParts[i];
            int index = i;
            for (; index > 0 && sortedParts[index - 1].Order > part.Order; index--)
            {
                sortedParts[index] = sortedParts[index - 1];
            }
            sortedParts[index] = part;
        }
    }
}
