using Veltrix.Ui;

namespace Benchmarks.Frames;

/// <summary>A game without a window, with the shipped content and screens made of its templates.</summary>
internal sealed class Stage : IDisposable
{
    private const int DraggedFrames = 5;

    private readonly GameProcess process;
    private bool isFlingingUp;

    /// <summary>Starts the game. If a user folder is given, the game stores its files there.</summary>
    public Stage(string userFolder = "")
    {
        var options = new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn, UserFolder = userFolder, Input = Hand, Seed = 1 };
        process = GameProcess.Begin(options, AllContent.GameTypes);
        new SceneObject("Managers").Add<UIManager>();
    }

    public SimulatedInput Hand { get; } = new();

    public Runtime Game => process.Game;

    public void Frame() => Game.Step(1f / 60f);

    /// <summary>Flings a list, alternately up and down, and lets it scroll for the rest of the frames.</summary>
    public void Fling(int frames)
    {
        isFlingingUp = !isFlingingUp;
        Vector2 low = new(540f, 700f);
        Vector2 high = new(540f, 1200f);
        // The drag takes three more frames: two for the press and one for the release.
        Hand.Drag(isFlingingUp ? low : high, isFlingingUp ? high : low, DraggedFrames);
        for (int i = DraggedFrames + 3; i < frames; i++)
        {
            Frame();
        }
    }

    public SceneObject Template(string name) => Game.Assets.LoadBuiltIn<SceneObject>(name)!;

    /// <summary>Adds a screen over the whole canvas; its content is added before the screen is activated.</summary>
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

    /// <summary>Adds a screen of numbered buttons in rows of 25.</summary>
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
