namespace Engine;

/// <summary>
/// Draws a figure made of <see cref="RigPart"/>s that hang on each other below this object. The figure stands in the middle of
/// the element's lower edge, as large as the element allows.
/// </summary>
/// <remarks>
/// A graphic has one texture. Where what a figure wears lies on other ones, the order of drawing falls into runs of one texture
/// each: the first is drawn here, each further one by a <see cref="RigSlice"/>.
/// </remarks>
public sealed class RigGraphic : Graphic
{
    private readonly List<RigPart> parts = [];
    private readonly List<RigPart> inOrder = [];
    private readonly List<(Texture Texture, int Start, int End)> runs = [];
    private readonly List<RigSlice> slices = [];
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
            MarkSlices();
        }
    }

    public override Texture? MainTexture => TextureOf(0);

    /// <summary>Looks for the parts anew, after some were added or taken away.</summary>
    public void FindParts()
    {
        parts.Clear();
        Owner.CollectBelow(parts, includeInactive: true);
        inOrder.Clear();
        inOrder.AddRange(parts);
        slices.Clear();
        Owner.CollectBelow(slices, includeInactive: true);
        Slice();
    }

    internal Texture? TextureOf(int run) => run < runs.Count ? runs[run].Texture : null;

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
            if (inOrder[i] != null && inOrder[i].Shows)
            {
                Add(mesh, inOrder[i], feet, scale);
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
            Slice();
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

    private void Add(GraphicMesh mesh, RigPart part, Vector2 feet, float scale)
    {
        Sprite sprite = part.Sprite!;
        Vector2 min = -sprite.Pivot * sprite.Size;
        Vector2 max = min + sprite.Size;
        mesh.AddQuad(At(min.X, min.Y), At(min.X, max.Y), At(max.X, max.Y), At(max.X, min.Y), sprite.Uv, (part.Color * Color).ToRgba32());

        Vector2 At(float x, float y)
        {
            var point = Vector3.Transform(new Vector3(x, y, 0f), part.Pose);
            return feet + (new Vector2(point.X, point.Y) * scale);
        }
    }

    /// <summary>Has a slice for each further run, and draws all of them anew.</summary>
    private void Slice()
    {
        Arrange();
        isArranged = true;
        MarkChanged();
        while (slices.Count < runs.Count - 1)
        {
            SceneObject made = SceneObject.NewElement("Slice", Transform);
            made.Element!.Stretch();
            slices.Add(made.Add<RigSlice>());
        }
        for (int i = 0; i < slices.Count; i++)
        {
            slices[i].Follow(this, i + 1);
        }
        MarkSlices();
    }

    private void MarkSlices() => slices.ForEach(static slice => slice.MarkChanged());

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
        for (int i = 0; i < inOrder.Count; i++)
        {
            if (inOrder[i] == null || !inOrder[i].Shows)
            {
                continue;
            }
            Texture texture = inOrder[i].Sprite!.Texture;
            bool isNext = runs.Count == 0 || !ReferenceEquals(runs[^1].Texture, texture);
            if (isNext)
            {
                runs.Add((texture, i, i + 1));
            }
            else
            {
                runs[^1] = (texture, runs[^1].Start, i + 1);
            }
        }
    }

    /// <summary>Puts the parts into the order of drawing; those of one order stay as they hang. Few parts, mostly sorted: insertion is quickest.</summary>
    private void Sort()
    {
        for (int i = 1; i < inOrder.Count; i++)
        {
            RigPart part = inOrder[i];
            int at = i;
            for (; at > 0 && inOrder[at - 1].Order > part.Order; at--)
            {
                inOrder[at] = inOrder[at - 1];
            }
            inOrder[at] = part;
        }
    }
}
