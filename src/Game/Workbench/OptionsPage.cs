using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Opens the game's general screens above the page, and a small upright window.</summary>
public class OptionsPage : UI
{
    public UIButton _BtnOptions;
    public UIButton _BtnCredits;
    public UIButton _BtnWindow;
    public SceneObject _Options;
    public SceneObject _Credits;
    public SceneObject _Window;

    private UI? mScreen;

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnWindow)
        {
            Instantiate(_Window).IsActive = true;
            return;
        }
        mScreen = Instantiate(widget == _BtnOptions ? _Options : _Credits).Get<UI>()!;
        mScreen.SetExclusive();
    }

    protected override void OnDestroyed()
    {
        if (mScreen != null)
        {
            Destroy(mScreen.Owner);
        }
        base.OnDestroyed();
    }
}
