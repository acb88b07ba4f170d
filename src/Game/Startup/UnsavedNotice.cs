using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Tells the player that progress can't be saved, as long as something can be done about it. The game tries to save every few
/// seconds; after reading the notice, the player can play on for a while before it appears again.
/// </summary>
public static class UnsavedNotice
{
    private const float PAUSE = 120f;

    private static readonly LocaleString Title = new("Not saved");
    private static readonly LocaleString Text = new("Your progress can't be saved: the disk may be full. Make some room and play on; the game then saves everything.");

    private static UIGenericDB? mDialog;
    private static float mNextTime;

    /// <summary>Shows the notice, unless it is already open or a scene is loading, because the old scene's dialogs are destroyed with it.</summary>
    public static void Show()
    {
        float now = Runtime.Current.Time.RealSecondsSinceStart;
        if (mDialog != null)
        {
            // The player is still reading the notice.
            mNextTime = now + PAUSE;
        }
        else if (now >= mNextTime && !ResourceManager.pLevelLoadingScreen)
        {
            mNextTime = now + PAUSE;
            mDialog = GameUtilities.ShowMessage(Text.GetLocalizedString(), Title.GetLocalizedString());
        }
    }
}
