using Veltrix.Ui;

namespace Benchmarks.Frames;

/// <summary>A game without a window, with the content that ships and a screen made of its templates.</summary>
internal sealed class Stage : IDisposable
{
    private readonly GameProcess process;

    public Stage()
    {
        var options = new RuntimeOptions { BuiltInContent = AllContent.BuiltIn, Input = Hand, Seed = 1 };
        process = GameProcess.Begin(options, AllContent.GameTypes);
        new SceneObject("Managers").Add<UIManager>();
    }

    public SimulatedInput Hand { get; } = new();

    public Runtime Game => process.Game;

    public void Frame() => Game.Step(1f / 60f);

    public SceneObject Template(string name) => Game.Assets.Load<SceneObject>(name)!;

    /// <summary>A screen over the whole canvas; its content is added before it is switched on.</summary>
    public TScreen AddScreen<TScreen>(Action<TScreen> fill) where TScreen : UI
    {
        SceneObject owner = SceneObject.NewElement("Screen", null);
        owner.IsActive = false;
        owner.Element!.Pivot = Vector2.Zero;
        owner.Element.SizeDelta = Game.Screen.Size;
        TScreen screen = owner.Add<TScreen>();
        fill(screen);
        owner.IsActive = true;
        Frame();
        Frame();
        return screen;
    }

    /// <summary>A screen full of numbered buttons in rows of 25.</summary>
    public List<UIWidget> AddButtons(int count)
    {
        SceneObject template = Template("PfButtonGreen");
        return AddScreen<UI>(screen =>
        {
            for (int i = 0; i < count; i++)
            {
                SceneObject button = EngineObject.Instantiate(template, screen.Transform);
                button.Element!.AnchoredPosition = new Vector2((i % 25 * 42f) - 504f, (i / 25 * 45f) - 900f);
                button.Get<UIWidget>()!._Text!.Text = $"{i}";
            }
        }).pChildWidgets;
    }

    public void Dispose()
    {
        List<LogEntry> errors = [.. process.Log.Where(entry => entry.Kind is not (LogKind.Info or LogKind.Warning))];
        process.Dispose();
        if (errors.Count > 0)
        {
            throw new InvalidOperationException($"The game did not run as it should: {errors[0].Text} {errors[0].Stack}");
        }
    }
}
