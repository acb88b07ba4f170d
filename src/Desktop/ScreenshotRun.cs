using System.IO;

namespace Desktop;

/// <summary>Plays a number of frames with a fixed time step, so that every run shows the same, and saves the last one as a picture.</summary>
internal static class ScreenshotRun
{
    /// <summary>How long each frame waits for pending requests and loads.</summary>
    private static readonly TimeSpan StepTimeout = TimeSpan.FromSeconds(10);

    public static int Take(Runtime game, GameWindow window, WindowDisplay display, string path, int frames)
    {
        window.UncapFrameRate();
        Screenshot? screenshot = null;
        for (int frame = 1; frame <= frames; frame++)
        {
            game.PendingWork.WaitUntilIdle(StepTimeout);
            if (frame == frames)
            {
                display.FrameDrawn = () => screenshot = Screenshot.Take();
            }
            window.Refresh();
            game.Step(1f / 60f);
        }
        try
        {
            screenshot!.Save(path);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw new DesktopException($"The picture can't be saved: {failure.Message}");
        }
        if (screenshot.IsBlank)
        {
            throw new DesktopException($"The window showed one colour throughout; see {path}.");
        }
        Terminal.Print($"Saved {path}");
        return 0;
    }
}
