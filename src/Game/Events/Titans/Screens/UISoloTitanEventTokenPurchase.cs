/*
 * Offers the way to the store when the player lacks tokens for a fight, and shows the token count
 * and the countdown to the next refill. SoloTitanTokenManager drives both displays through events,
 * which are subscribed only while the screen is enabled. SoloTitanPreBattleState opens it when its
 * token check fails.
 */
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Tells a player without tokens when the next one comes, and leads to the store.</summary>
public class UISoloTitanEventTokenPurchase : UI
{
    public const string _SoloTitanTokenPurchasePath = "RS_DATA/pfuisolotitantokenpurchase/PfUISoloTitanTokenPurchase";

    public UIProgressBar? _TokenProgressBar;
    public UIButton _BtnOk;
    public UIWidget _TokenReplenishTimer;
    public string _TokenStoreMainMenu = "PowerUps";
    public string _TokenCategoryMenu = "Boss Tokens";

    private static SoloTitanTokenManager pTokens => SoloTitanTokenManager.pInstance!;

    public static void ShowSoloTitanTokenPurchasePopUp() => ScreenRequest.For<UISoloTitanEventTokenPurchase>(
        _SoloTitanTokenPurchasePath,
        static offer => offer.SetExclusive(),
        onGivenUp: RetryDialog.JustClose).Send();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        pTokens.OnSoloTitanTokenUpdate += ShowTokens;
        pTokens.OnSoloTitanTokenRefillCountdown += ShowCountdown;
        // Asks for an update now that both handlers are attached, so the display needn't wait for
        // the next change.
        pTokens.OnTokenDataUpdate();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // The manager may already be gone when the game shuts down or the scene changes.
        if (SoloTitanTokenManager.pInstance != null)
        {
            pTokens.OnSoloTitanTokenUpdate -= ShowTokens;
            pTokens.OnSoloTitanTokenRefillCountdown -= ShowCountdown;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget != _BtnOk && widget != _BackButton)
        {
            return;
        }
        Dismiss();
        // Both buttons close the screen, but only this one goes on to the store, with the menu and
        // category to open as parameters.
        if (widget == _BtnOk)
        {
            StateManager.pInstance!.SetState(HubState.STORE, _TokenStoreMainMenu, _TokenCategoryMenu);
        }
    }

    private void ShowTokens(int tokens, int max)
    {
        if (_TokenProgressBar != null)
        {
            _TokenProgressBar.ShowCount(tokens, max);
        }
    }

    private void ShowCountdown(double seconds) => SoloTitanTokenManager.ShowCountdown(_TokenReplenishTimer, seconds);
}
