namespace Engine.Tests.Screens;

/// <summary>A running game that draws into pixels, with a canvas for elements. Positions are measured from its lower left corner.</summary>
internal sealed class DrawingStage : IDisposable
{
    private readonly SoftwareDisplay display;

    public DrawingStage(float pixelsPerUnit = 1f, float width = 200f, float height = 200f)
    {
        var size = new Vector2(width, height);
        display = new SoftwareDisplay(size, pixelsPerUnit);
        Game = new Runtime(new RuntimeOptions { CanvasSize = size, Display = display, BuiltInContentFolder = AllContent.BuiltIn });
        EngineLog.EntryWritten += entry => Log.Add(entry.Text);
        Canvas = AddCanvas("Canvas");
    }

    public Runtime Game { get; }

    public Canvas Canvas { get; }

    public List<string> Log { get; } = [];

    public Canvas AddCanvas(string name, Transform? parent = null)
    {
        SceneObject canvas = SceneObject.NewElement(name, parent);
        canvas.Element!.Stretch();
        return canvas.Add<Canvas>();
    }

    public SceneObject AddElement(Rect area, Transform? parent = null)
    {
        SceneObject element = SceneObject.NewElement("Element", parent == null ? Canvas.Transform : parent);
        ElementRect rect = element.Element!;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        rect.AnchoredPosition = area.Min;
        rect.SizeDelta = area.Size;
        return element;
    }

    public ImageElement AddImage(Rect area, Color color, Transform? parent = null)
    {
        var image = AddElement(area, parent).Add<ImageElement>();
        image.Color = color;
        return image;
    }

    public TextElement AddText(Rect area, string text, float size = 20f, Transform? parent = null)
    {
        var element = AddElement(area, parent).Add<TextElement>();
        element.Text = text;
        element.Size = size;
        return element;
    }

    /// <summary>Draws a frame on an empty screen.</summary>
    public void Draw()
    {
        Array.Clear(display.Screen.Pixels);
        Game.Step(0.1f);
    }

    /// <summary>Returns the colour of a canvas position in the last frame.</summary>
    public Color ColorAt(float x, float y)
    {
        Texture screen = display.Screen;
        int column = (int)(x * display.PixelsPerUnit);
        int row = screen.Height - 1 - (int)(y * display.PixelsPerUnit);
        return Color.FromRgba32(BitConverter.ToUInt32(screen.Pixels, ((row * screen.Width) + column) * 4));
    }

    /// <summary>Returns the smallest rectangle around all pixels drawn in the last frame, in canvas units. Its X is infinite if nothing was drawn.</summary>
    public Rect FindDrawnArea()
    {
        Texture screen = display.Screen;
        Vector2 min = new(float.PositiveInfinity);
        Vector2 max = new(float.NegativeInfinity);
        for (int i = 0; i < screen.Width * screen.Height; i++)
        {
            if (screen.Pixels[(i * 4) + 3] > 0)
            {
                var pixel = new Vector2(i % screen.Width, screen.Height - 1 - (i / screen.Width));
                min = Vector2.Min(min, pixel);
                max = Vector2.Max(max, pixel + Vector2.One);
            }
        }
        return Rect.FromCorners(min / display.PixelsPerUnit, max / display.PixelsPerUnit);
    }

    /// <summary>Returns how much neighbouring pixels of the last frame differ, relative to all that is drawn. Blurred edges make it smaller.</summary>
    public float MeasureContrast()
    {
        byte[] pixels = display.Screen.Pixels;
        float totalOpacity = 0f;
        float steps = 0f;
        for (int i = 7; i < pixels.Length; i += 4)
        {
            totalOpacity += pixels[i];
            steps += Math.Abs(pixels[i] - pixels[i - 4]);
        }
        return steps / totalOpacity;
    }

    public void Dispose() => Game.Dispose();
}
