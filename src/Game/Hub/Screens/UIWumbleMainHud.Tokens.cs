/*
 * Mirrors the state of the token manager in a bar and a countdown. StartTokenDisplay hides both,
 * subscribes and then asks for the current data; StopTokenDisplay removes the subscriptions when
 * the screen is destroyed.
 */
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The tokens for fights against titans, shown only to players who can take part.
public partial class UIWumbleMainHud
{
    public UIProgressBar? _TokenProgressBar;

    /// <summary>Counts down to the next token.</summary>
    public UIWidget? _TokenReplenishTimer;

    public void OnSoloTitanTokenUpdate(int currentTokens, int maxtokens)
    {
        BossBattleManager? events = BossBattleManager.pInstance;
        if (_TokenProgressBar != null)
        {
            // Checked again on each update, so the bar can appear or vanish while the screen is
            // open.
            _TokenProgressBar.pVisible = events != null && events.pHasTitans && events.IsPlayerQualifiedForEvent();
            _TokenProgressBar.ShowCount(currentTokens, maxtokens);
        }
    }

    public void OnSoloTitanTokenRefillCountdown(double timer) => ShowCountdown(_TokenReplenishTimer, timer);

    private void StartTokenDisplay()
    {
        SoloTitanTokenManager? tokens = SoloTitanTokenManager.pInstance;
        // Hidden first, so that both stay out of sight without a token manager or until its events
        // arrive.
        SetVisible(_TokenProgressBar, false);
        SetVisible(_TokenReplenishTimer, false);
        if (tokens != null)
        {
            tokens.OnSoloTitanTokenUpdate += OnSoloTitanTokenUpdate;
            tokens.OnSoloTitanTokenRefillCountdown += OnSoloTitanTokenRefillCountdown;
            // Must follow the subscriptions, or an update raised by this call would be missed.
            tokens.OnTokenDataUpdate();
        }
    }

    private void StopTokenDisplay()
    {
        SoloTitanTokenManager? tokens = SoloTitanTokenManager.pInstance;
        if (tokens != null)
        {
            tokens.OnSoloTitanTokenUpdate -= OnSoloTitanTokenUpdate;
            tokens.OnSoloTitanTokenRefillCountdown -= OnSoloTitanTokenRefillCountdown;
        }
    }
}
