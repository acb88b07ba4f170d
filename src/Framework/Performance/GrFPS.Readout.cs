/*
 * Shows the median frame rate, the quality level and the screen size while _Display is set, and
 * steps the quality by key or button. Both write QualityLevels.pCurrent, which AdjustQuality also
 * writes, so with _AutoDegradeActive on, a level chosen here can change again.
 */
namespace Veltrix.Device;

public partial class GrFPS
{
    private static readonly Rect incRect = new(10f, 140f, 50f, 50f);
    private static readonly Rect decRect = new(10f, 200f, 50f, 50f);

    /// <summary>Draws the frame rate for developers, with keys and buttons that change the quality.</summary>
    protected override void OnDebugGui()
    {
        if (!_Display)
        {
            return;
        }
        if (Runtime.Current.Input.WasReleased(KeyCode.Equals) || DebugGui.Button(incRect, "Up"))
        {
            // Limited to the last index: with 6 levels, 5 stays 5.
            QualityLevels.pCurrent = Math.Min(QualityLevels.pCurrent + 1, QualityLevels.pCount - 1);
        }
        else if (Runtime.Current.Input.WasReleased(KeyCode.Minus) || DebugGui.Button(decRect, "Down"))
        {
            QualityLevels.pCurrent = Math.Max(QualityLevels.pCurrent - 1, 0);
        }
        ScreenState screen = Runtime.Current.Screen;
        DebugGui.Label(new Rect(0f, 0f, 200f, 20f), mFrameRate.ToString("f2", Utilities.pEnglish));
        DebugGui.Label(new Rect(0f, 20f, 200f, 20f), QualityLevels.GetName(QualityLevels.pCurrent));
        DebugGui.Label(new Rect(0f, 40f, 300f, 20f), $"Width = {screen.Width}, Height = {screen.Height}");
    }
}
