namespace Engine;

/// <summary>Shows the frames of a film as large as the screen allows, on a black background behind all other canvases.</summary>
internal sealed class FilmScreen : IDisposable
{
    private readonly SceneObject canvas = SceneObject.NewElement("FilmScreen");
    private readonly RawImageElement image;
    private readonly ElementRect imageRect;
    private readonly Texture texture = new(1, 1, name: "Film") { HasMipmaps = false };

    public FilmScreen()
    {
        canvas.Add<Canvas>().SortingOrder = short.MinValue;
        ElementRect backdrop = SceneObject.NewElement("Backdrop", canvas.Transform).Element!;
        (backdrop.AnchorMin, backdrop.AnchorMax, backdrop.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        backdrop.Owner.Add<ImageElement>().Color = Color.Black;
        imageRect = SceneObject.NewElement("Picture", canvas.Transform).Element!;
        image = imageRect.Owner.Add<RawImageElement>();
        image.Texture = texture;
    }

    public void Show(Picture picture)
    {
        texture.Replace(picture.Width, picture.Height, picture.Pixels);
        Fit();
    }

    /// <summary>Adapts the image to the size of the screen.</summary>
    public void Fit()
    {
        var size = new Vector2(texture.Width, texture.Height);
        Vector2 scale = Runtime.Current.Screen.Size / size;
        imageRect.SizeDelta = size * Math.Min(scale.X, scale.Y);
    }

    public void Dispose()
    {
        EngineObject.Destroy(canvas);
        EngineObject.Destroy(texture);
    }
}
