/*
 * Loads the scene StartProblem from the built-in content into a runtime of its own and fills in
 * the problem's texts. Then it either saves a screenshot or plays frames until the window closes
 * or the button quits the game.
 */
using System.IO;

namespace Desktop;

/// <summary>Shows a window that explains why the game can't start and what the player can do. It needs neither the backend nor the user's folder.</summary>
internal static class StartProblemScreen
{
    private const float FrameSeconds = 1f / 60f;

    public static void Show(StartProblemException problem, StartOptions options)
    {
        // Disposal runs in reverse order, so the window outlives the runtime and the input that
        // use it.
        using var window = new GameWindow(options);
        var display = new WindowDisplay(window);
        using var input = new WindowInput(window, new OverlayInput(display.Overlays, window));
        using var game = new Runtime(new RuntimeOptions
        {
            CanvasSize = options.Canvas,
            Display = display,
            Input = input,
            BuiltInContentFolder = Path.Combine(ContentFolder.Find(), "builtin"),
        });
        game.Scenes.Load("StartProblem");
        // The lookups below need the loaded scene's objects; a missing one would end in a
        // NullReferenceException.
        game.Step(FrameSeconds);
        Finder.ByName("Panel/Message")!.Get<TextElement>()!.Text = problem.Message;
        Finder.ByName("Panel/Cure")!.Get<TextElement>()!.Text = problem.Solution;
        Finder.ByName("Panel/Close")!.Get<ButtonControl>()!.Clicked.Add(game.Quit);
        if (options.Screenshot is not null)
        {
            ScreenshotRun.Take(game, window, display, options.Screenshot, options.Frames);
            return;
        }
        while (!window.IsClosing && !game.IsQuitting)
        {
            // Takes in a changed window size before the next frame is drawn.
            window.Refresh();
            game.Step(FrameSeconds);
        }
    }
}
