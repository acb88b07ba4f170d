using Veltrix.Inputs;

namespace Brindlemoor.Screens;

/// <summary>Pauses that an impatient player can end.</summary>
public static class TapWait
{
    /// <summary>Waits for some real seconds, or until the player presses anywhere.</summary>
    public static IWaitable Seconds(float seconds)
    {
        float end = Runtime.Current.Time.UnscaledNow + seconds;
        return Wait.Until(() => Runtime.Current.Time.UnscaledNow >= end || VlxInput.GetMouseButtonDown(0));
    }
}
