using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>
/// Things that are seen through a frame: a list with buttons, a map larger than its window, a view of the world, and the screen
/// itself with its edges covered.
/// </summary>
public class FramesPage : UI
{
    public UIMenu _List;
    public List<string> _Rows = [];
    public UIButton _BtnEdges;
    public UIButton _BtnWindow;

    /// <summary>Shows the world within a panel.</summary>
    public CameraToRect _Window;

    /// <summary>Prefab of the world that the window shows, with its camera.</summary>
    public SceneObject _World;

    /// <summary>Distance by which the window can be moved.</summary>
    public float _WindowWay;

    /// <summary>Width of the covered edges of the screen: left, bottom, right and top.</summary>
    public Vector4 _Covered;

    private bool mIsCovered;
    private bool mIsMoved;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        foreach (string row in _Rows)
        {
            _List.AddWidget(row)!.pText = row;
        }
    }

    protected override IEnumerator OnStartedRoutine()
    {
        _Window._UICamera = Camera.Main;
        _Window._Camera = Instantiate(_World).GetBelow<Camera>();
        _Window.SetCameraRect();
        if (LaunchSettings.pHost.Length > 0)
        {
            // The player's language comes from the server.
            yield return Wait.Until(static () => ProductConfig.pIsReady);
            LocaleData.Init();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Cover(false);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnEdges)
        {
            Cover(!mIsCovered);
        }
        else if (widget == _BtnWindow)
        {
            mIsMoved = !mIsMoved;
            ((ElementRect)_Window.Transform).AnchoredPosition += new Vector2(mIsMoved ? _WindowWay : -_WindowWay, 0f);
            _Window.SetCameraRect();
        }
    }

    /// <summary>Simulates a device with rounded corners and a camera in its screen.</summary>
    private void Cover(bool cover)
    {
        if (mIsCovered != cover)
        {
            mIsCovered = cover;
            ScreenState screen = Runtime.Current.Screen;
            var safeArea = new Rect(_Covered.X, _Covered.Y, screen.Width - _Covered.X - _Covered.Z, screen.Height - _Covered.Y - _Covered.W);
            screen.Resize(screen.Size, cover ? safeArea : null);
        }
    }
}
