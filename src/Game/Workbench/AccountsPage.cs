using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Opens the screens about accounts, with a family that is none.</summary>
public class AccountsPage : UI
{
    /// <summary>The first five open the login screens, in the order of <see cref="LoginScreens"/>.</summary>
    public List<UIButton> _Buttons = [];

    public SceneObject _LoginPopup;

    /// <summary>What the other buttons open.</summary>
    public List<SceneObject> _Others = [];

    public List<string> _Children = [];

    /// <summary>Opened at once; -1 for none.</summary>
    public int _Shown = -1;

    private SceneObject? mScreen;

    protected override void OnStarted()
    {
        base.OnStarted();
        if (_Shown >= 0)
        {
            Open(_Shown);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget is UIButton button && _Buttons.Contains(button))
        {
            Open(_Buttons.IndexOf(button));
        }
    }

    private static UI[] LoginScreens(UILoginRegisterCommon screens) => [screens._UILogin, screens._UIRegister, screens._UIChildLogin, screens._UIAddChild, screens._UIPasswordRecover];

    private void Open(int index)
    {
        Destroy(mScreen);
        LoginManager.pParentInfo ??= new ParentLoginInfo { ChildList = [.. _Children.ConvertAll(static name => new UserLoginInfo { UserName = name, UserID = name })] };
        int others = _Buttons.Count - _Others.Count;
        if (index >= others)
        {
            mScreen = Instantiate(_Others[index - others]);
            return;
        }
        mScreen = Instantiate(_LoginPopup);
        StartRoutine(Show(mScreen.Get<LoginPopup>()!, index));
    }

    /// <summary>The pop-up begins with the registration.</summary>
    private static IEnumerator Show(LoginPopup popup, int index)
    {
        yield return Wait.EndOfFrame;
        bool hasTabs = index < 2;
        popup._Screens.ShowUI(LoginScreens(popup._Screens)[index], showBackButton: hasTabs, enableTabs: hasTabs);
    }
}
