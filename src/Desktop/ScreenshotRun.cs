using System.IO;

namespace Desktop;

/// <summary>Plays a number of frames in stepped time, so that every run shows the same, and saves the last one as a picture.</summary>
internal static class ScreenshotRun
{
    /// <summary>The longest that a stepped frame waits for requests and loads.</summary>
    private static readonly TimeSpan StepPatience = TimeSpan.FromSeconds(10);

    public static int Take(Runtime game, GameWindow window, WindowDisplay display, string path, int frames)
    {
        window.Uncap();
        Screenshot? taken = null;
        for (int frame = 1; frame <= frames; frame++)
        {
            game.PendingWork.WaitUntilIdle(StepPatience);
            if (frame == frames)
            {
                display.Finishing = () => taken = Screenshot.Take();
            }
            window.Refresh();
            game.Step(1f / 60f);
        }
        try
        {
            taken!.Save(path);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw new DesktopException($"The picture can't be saved: {failure.Message}");
        }
        if (taken.IsBlank)
        {
            throw new DesktopException($"The window showed one colour throughout; see {path}.");
        }
        Terminal.Tell($"Saved {path}");
        return 0;
    }
}
