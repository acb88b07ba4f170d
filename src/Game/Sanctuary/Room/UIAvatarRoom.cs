using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>The dressing room's screen. A button brings the figure closer.</summary>
public class UIAvatarRoom : UIAvatarCustomization
{
    public UIButton _ZoomButton;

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
}
