using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Opens the account screens with a made-up family.</summary>
public class AccountsPage : UI
{
    /// <summary>The first five open the login screens, in the order of <see cref="GetLoginScreens"/>.</summary>
    public List<UIButton> _Buttons = [];

    public SceneObject _LoginPopup;

    /// <summary>Prefabs of the screens that the other buttons open.</summary>
    public List<SceneObject> _Others = [];

    public List<string> _Children = [];

    /// <summary>Index of the button whose screen is opened at the start; -1 for none.</summary>
    public int _InitialScreen = -1;

    private SceneObject? mScreen;

    protected override void OnStarted()
    {
        base.OnStarted();
        if (_InitialScreen >= 0)
        {
            Open(_InitialScreen);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget is UIButton button && _Buttons.Contains(button))
        {
            Open(_Buttons.IndexOf(button));
        }
    }

    private static UI[] GetLoginScreens(UILoginRegisterCommon screens) =>
        [screens._UILogin, screens._UIRegister, screens._UIChildLogin, screens._UIAddChild, screens._UIPasswordRecover];

    private void Open(int index)
    {
        Destroy(mScreen);
        LoginManager.pParentInfo ??= new ParentLoginInfo
        {
            ChildList = [.. _Children.ConvertAll(static name => new UserLoginInfo { UserName = name, UserID = name })],
        };
        int firstOtherIndex = _Buttons.Count - _Others.Count;
        if (index >= firstOtherIndex)
        {
            mScreen = Instantiate(_Others[index - firstOtherIndex]);
            return;
        }
        mScreen = Instantiate(_LoginPopup);
        StartRoutine(Show(mScreen.Get<LoginPopup>()!, index));
    }

    /// <summary>Shows a login screen at the end of the frame, because the pop-up first opens the registration.</summary>
    private static IEnumerator Show(LoginPopup popup, int index)
    {
        yield return Wait.EndOfFrame;
        bool hasTabs = index < 2;
        popup._Screens.ShowUI(GetLoginScreens(popup._Screens)[index], showBackButton: hasTabs, enableTabs: hasTabs);
    }
}
