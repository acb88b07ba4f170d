using Veltrix.Ui;

namespace Framework.Tests.Ui;

/// <summary>A running game with a simulated hand that moves the pointer, and screens made in code.</summary>
internal sealed class UiStage : IDisposable
{
    public UiStage()
    {
        Game = new Runtime(new RuntimeOptions { Input = Hand, CanvasSize = new Vector2(1000f, 1000f) });
        new SceneObject("Managers").Add<UIManager>();
    }

    public SimulatedInput Hand { get; } = new();

    public Runtime Game { get; }

    /// <summary>Adds a screen over the whole canvas; its content is added before the screen is activated.</summary>
    public TScreen AddScreen<TScreen>(string name, Action<TScreen>? configure = null, Transform? parent = null) where TScreen : UI
    {
        SceneObject owner = SceneObject.NewElement(name, parent);
        owner.IsActive = false;
        owner.Element!.AnchorMin = owner.Element.AnchorMax = owner.Element.Pivot = Vector2.Zero;
        owner.Element.SizeDelta = Game.Screen.Size;
        TScreen screen = owner.Add<TScreen>();
        configure?.Invoke(screen);
        owner.IsActive = true;
        Game.Step(0f);
        return screen;
    }

    public TWidget AddWidget<TWidget>(string name, Rect area, Transform parent, Action<TWidget>? configure = null) where TWidget : UIWidget
    {
        SceneObject owner = AddElement(name, area, parent);
        owner.Add<NonDrawableGraphic>();
        TWidget widget = owner.Add<TWidget>();
        configure?.Invoke(widget);
        return widget;
    }

    /// <summary>Adds an element whose rectangle is measured from its parent's lower left corner.</summary>
    public static SceneObject AddElement(string name, Rect area, Transform parent)
    {
        SceneObject owner = SceneObject.NewElement(name, parent);
        ElementRect rect = owner.Element!;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        rect.AnchoredPosition = area.Min;
        rect.SizeDelta = area.Size;
        return owner;
    }

    public void Dispose() => Game.Dispose();
}

/// <summary>A screen that records what its widgets report.</summary>
internal sealed class RecordingScreen : UI
{
    public List<string> Events { get; } = [];

    protected override void OnClick(UIWidget widget, PointerEvent eventData) => Events.Add("click " + widget.Name);

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked) => Events.Add($"{toggleButton.Name} {isChecked}");

    protected override void OnSelected(UIWidget? widget, UI fromUI) => Events.Add("selected " + (widget == null ? "none" : widget.Name));

    protected override void OnDrag(UIWidget widget, PointerEvent eventData) => Events.Add("drag " + widget.Name);

    protected override void OnDrop(UIWidget widget, PointerEvent eventData) => Events.Add("drop " + widget.Name);
}
