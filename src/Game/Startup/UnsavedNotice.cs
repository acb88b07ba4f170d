using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Tells the player that what was reached can't be saved, as long as something can be done about it. The game tries to save
/// every few seconds; whoever has read the notice can play on for a while.
/// </summary>
public static class UnsavedNotice
{
    private const float PAUSE = 120f;

    private static readonly LocaleString Title = new("Not saved");
    private static readonly LocaleString Text = new("Your progress can't be saved: the disk may be full. Make some room and play on; the game then saves everything.");

    private static UIGenericDB? mDialog;
    private static float mNextTime;

    /// <summary>Shows the notice, unless it is up or a scene is on its way: its dialogs would go with the old one.</summary>
    public static void Show()
    {
        float now = Runtime.Current.Time.SinceStart;
        if (mDialog != null)
        {
            // It is still being read.
            mNextTime = now + PAUSE;
        }
        else if (now >= mNextTime && !ResourceManager.pLevelLoadingScreen)
        {
            mNextTime = now + PAUSE;
            mDialog = GameUtilities.ShowMessage(Text.GetLocalizedString(), Title.GetLocalizedString());
        }
    }
}
