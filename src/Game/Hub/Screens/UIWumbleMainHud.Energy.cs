/*
 * Turns the two events of the energy manager into a bar and a countdown, and locks the feed button
 * while its popup is loading or open. Init starts the display and OnDestroyed stops it, which
 * keeps the subscriptions paired.
 */
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The leader's energy: the amount, the time until the next unit, and the button for feeding.
public partial class UIWumbleMainHud
{
    public UIProgressBar _EnergyProgressBar;

    /// <summary>Counts down to the next unit.</summary>
    public UIWidget _ReplenishTimer;
    public UIButton _FeedButton;

    public void OnEnergyUpdate(int currentEnergy, int maxEnergy)
    {
        _EnergyProgressBar.ShowCount(currentEnergy, maxEnergy);
        if (currentEnergy >= maxEnergy)
        {
            // Removes a countdown left over from before the energy was full.
            _ReplenishTimer.pVisible = false;
        }
    }

    public void OnEnergyRefillCountdown(double timer) => ShowCountdown(_ReplenishTimer, timer);

    /// <summary>
    /// A negative time counts as 0, and the text is visible only while time is left: -0.5 is
    /// formatted as 0 and hidden.
    /// </summary>
    private static void ShowCountdown(UIWidget? widget, double timer) => SetText(widget, GameUtilities.FormatTimeMMSS((float)Math.Max(timer, 0)), timer > 0);

    private void StartEnergyDisplay()
    {
        _ReplenishTimer.pVisible = false;
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.OnEnergyUpdate += OnEnergyUpdate;
            EnergyManager.pInstance.OnEnergyRefillCountdown += OnEnergyRefillCountdown;
        }
        if (CharacterInventoryManager.pInstance != null)
        {
            CharacterInventoryManager.pInstance.SetupLeaderForEnergy();
        }
    }

    private void StopEnergyDisplay()
    {
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.OnEnergyUpdate -= OnEnergyUpdate;
            EnergyManager.pInstance.OnEnergyRefillCountdown -= OnEnergyRefillCountdown;
        }
    }

    private void Feed()
    {
        // Disabled before the request, so that a second click can't ask for another popup.
        _FeedButton.pState = WidgetState.DISABLED;
        UIPetFeedPopup.ShowFeedPopup(OnFeedPopupLoaded, null);
    }

    private void OnFeedPopupLoaded(UIPetFeedPopup? popup)
    {
        if (popup == null)
        {
            // Without a popup no closing callback would come, so the button is released at once.
            OnFeedPopupDone();
        }
        else
        {
            popup.OnFeedPopupClosed = OnFeedPopupDone;
        }
    }

    private void OnFeedPopupDone()
    {
        // The popup may outlast this screen, whose button must then be left alone.
        if (this != null)
        {
            _FeedButton.pState = WidgetState.INTERACTIVE;
        }
    }
}
