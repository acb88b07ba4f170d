namespace Engine;

/// <summary>Shows the pictures of a film as large as the screen allows, black beside them, behind all other canvases.</summary>
internal sealed class FilmScreen : IDisposable
{
    private readonly SceneObject canvas = SceneObject.NewElement("FilmScreen");
    private readonly RawImageElement image;
    private readonly ElementRect place;
    private readonly Texture texture = new(1, 1, name: "Film") { HasSmallerSizes = false };

    public FilmScreen()
    {
        canvas.Add<Canvas>().SortingOrder = short.MinValue;
        ElementRect backdrop = SceneObject.NewElement("Backdrop", canvas.Transform).Element!;
        (backdrop.AnchorMin, backdrop.AnchorMax, backdrop.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        backdrop.Owner.Add<ImageElement>().Color = Color.Black;
        place = SceneObject.NewElement("Picture", canvas.Transform).Element!;
        image = place.Owner.Add<RawImageElement>();
        image.Texture = texture;
    }

    public void Show(Picture picture)
    {
        texture.Replace(picture.Width, picture.Height, picture.Pixels);
        Fit();
    }

    /// <summary>Follows the size of the window.</summary>
    public void Fit()
    {
        var size = new Vector2(texture.Width, texture.Height);
        Vector2 room = Runtime.Current.Screen.Size / size;
        place.SizeDelta = size * Math.Min(room.X, room.Y);
    }

    public void Dispose()
    {
        EngineObject.Destroy(canvas);
        EngineObject.Destroy(texture);
    }
}
