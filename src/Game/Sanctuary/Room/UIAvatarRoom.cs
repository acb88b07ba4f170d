using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>The dressing room's screen. A button brings the figure closer.</summary>
public class UIAvatarRoom : UIAvatarCustomization
{
    public UIButton _ZoomButton;

    /// <summary>Whether the player has chosen to do without the items that failed to load. Each tap on a body part still tries to load them.</summary>
    private bool mHasDeclinedRetry;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _ItemsMenu.OnShopMissing += OfferRetry;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _ZoomButton)
        {
            _UIAvatarDisplay.pZoomed = !_UIAvatarDisplay.pZoomed;
            _ZoomButton.pIconSprite = Runtime.Current.Assets.LoadBuiltIn<Sprite>(_UIAvatarDisplay.pZoomed ? "SignMinus" : "SignSearch");
        }
    }

    protected override void LoadNextScene() => FigureSceneSwitcher.GoBack();

    private void OfferRetry()
    {
        if (!mHasDeclinedRetry && !ResourceManager.pIsTransition)
        {
            RetryDialog.Ask(_ItemsMenu.Reload, () => mHasDeclinedRetry = true, RetryDialog.ShopText);
        }
    }
}
