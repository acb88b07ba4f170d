namespace Engine.Tests.Pointer;

/// <summary>A running game with a canvas, plain elements on it and a simulated hand that moves the pointer.</summary>
internal sealed class Stage : IDisposable
{
    public Stage()
    {
        Game = new Runtime(new RuntimeOptions { Input = Hand, CanvasSize = new Vector2(1000f, 1000f) });
        EngineLog.EntryWritten += entry => Log.Add(entry);
        Canvas = AddCanvas("Canvas");
    }

    public SimulatedInput Hand { get; } = new();

    public Runtime Game { get; }

    public Transform Canvas { get; }

    public List<LogEntry> Log { get; } = [];

    /// <summary>Adds a canvas that covers the screen; its pivot is the lower left corner.</summary>
    public Transform AddCanvas(string name, int order = 0)
    {
        SceneObject canvas = SceneObject.NewElement(name);
        canvas.Element!.Pivot = Vector2.Zero;
        canvas.Element.SizeDelta = Game.Screen.Size;
        canvas.Add<Canvas>().SortingOrder = order;
        canvas.Add<CanvasRaycaster>();
        Game.Step(0f);
        return canvas.Transform;
    }

    /// <summary>Adds an element that catches the pointer in a rectangle, measured from the parent's lower left corner.</summary>
    public SceneObject AddPad(string name, Rect area, Transform? parent = null)
    {
        SceneObject pad = AddElement(name, area, parent);
        pad.Add<Pad>().CatchesPointer = true;
        return pad;
    }

    public SceneObject AddElement(string name, Rect area, Transform? parent = null)
    {
        SceneObject element = SceneObject.NewElement(name, parent == null ? Canvas : parent);
        ElementRect rect = element.Element!;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        rect.AnchoredPosition = area.Min;
        rect.SizeDelta = area.Size;
        return element;
    }

    public void Dispose() => Game.Dispose();

    private sealed class Pad : Graphic
    {
        protected internal override void BuildMesh(GraphicMesh mesh)
        {
        }
    }
}
