namespace Engine;

/// <summary>
/// Draws a figure made of <see cref="RigPart"/>s that hang on each other below this object. All parts lie on one texture. The
/// figure stands in the middle of the element's lower edge, as large as the element allows.
/// </summary>
public sealed class RigGraphic : Graphic
{
    private readonly List<RigPart> parts = [];
    private readonly List<RigPart> inOrder = [];

    /// <summary>The figure's size in the units of its parts.</summary>
    [Authored]
    public Vector2 FigureSize { get; set; } = new(100f, 100f);

    public override Texture? MainTexture => parts.Count > 0 && parts[0].Sprite != null ? parts[0].Sprite!.Texture : null;

    /// <summary>Looks for the parts anew, after some were added or taken away.</summary>
    public void FindParts()
    {
        parts.Clear();
        Owner.CollectBelow(parts, includeInactive: true);
        inOrder.Clear();
        inOrder.AddRange(parts);
        MarkChanged();
    }

    protected override void OnEnabled() => FindParts();

    protected override void OnLateFrame()
    {
        bool hasChanged = false;
        for (int i = 0; i < parts.Count; i++)
        {
            hasChanged |= parts[i] != null && parts[i].HasChanged();
        }
        if (hasChanged)
        {
            MarkChanged();
        }
    }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        Rect area = Element.LocalRect;
        float scale = Math.Min(area.Width / FigureSize.X, area.Height / FigureSize.Y);
        var feet = new Vector2(area.Center.X, area.Y);
        for (int i = 0; i < parts.Count; i++)
        {
            if (parts[i] != null)
            {
                parts[i].UpdatePose(Transform);
            }
        }
        Sort();
        for (int i = 0; i < inOrder.Count; i++)
        {
            if (inOrder[i] != null && inOrder[i].Shows)
            {
                Add(mesh, inOrder[i], feet, scale);
            }
        }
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
