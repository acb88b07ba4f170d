using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Tells the player that progress can't be saved, so that the player can free disk space while the game still has the unsaved data.
/// The game tries to save every few seconds; the notice appears again only after a pause.
/// </summary>
public static class UnsavedNotice
{
    private const float MIN_SECONDS_BETWEEN_NOTICES = 120f;

    private static readonly LocaleString Title = new("Not saved");
    private static readonly LocaleString Text =
        new("Your progress can't be saved: the disk may be full. Make some room and play on; the game then saves everything.");

    private static UIGenericDB? mDialog;
    private static float mNextNoticeTime;

    /// <summary>Shows the notice, unless it is already open or a scene is loading, because the old scene's dialogs are destroyed with it.</summary>
    public static void Show()
    {
        float now = Runtime.Current.Time.RealSecondsSinceStart;
        if (mDialog != null)
        {
            // The player is still reading the notice.
            mNextNoticeTime = now + MIN_SECONDS_BETWEEN_NOTICES;
        }
        else if (now >= mNextNoticeTime && !ResourceManager.pLevelLoadingScreen)
        {
            mNextNoticeTime = now + MIN_SECONDS_BETWEEN_NOTICES;
            mDialog = GameUtilities.ShowMessage(Text.GetLocalizedString(), Title.GetLocalizedString());
        }
    }
}
