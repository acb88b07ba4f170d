namespace Engine;

/// <summary>Shows a texture, or a part of it, stretched over the element.</summary>
public class RawImageElement : Graphic
{
    private Texture? texture;
    private Rect uv = new(0f, 0f, 1f, 1f);

    [Authored]
    public Texture? Texture
    {
        get => texture;
        set
        {
            if (!ReferenceEquals(texture, value))
            {
                texture = value;
                MarkResized();
            }
        }
    }

    /// <summary>The visible part of the texture, as fractions from its upper left corner. Beyond 1 the texture is repeated, if it allows that.</summary>
    [Authored]
    public Rect Uv
    {
        get => uv;
        set
        {
            if (uv != value)
            {
                uv = value;
                MarkChanged();
            }
        }
    }

    public override Texture? MainTexture => texture == null ? null : texture;

    public override float PreferredWidth => texture == null ? 0f : texture.Width * uv.Width;

    public override float PreferredHeight => texture == null ? 0f : texture.Height * uv.Height;

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        if (Color.A > 0f)
        {
            mesh.AddRect(Element.LocalRect, uv, Color);
        }
    }
}
