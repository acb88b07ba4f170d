using Veltrix.Inputs;

namespace Veltrix.Consoles;

/// <summary>The developer console. It opens with Shift, Control and the back-quote key, or with a finger in each corner of the screen.</summary>
public partial class VlxConsole : Ui.UI
{
    private const float CORNER_SIZE = 200f;

    public UIConsole? _UIConsole;
    public UIConsoleLauncher? _UIConsoleLauncher;

    private static VlxConsole? mInstance;

    /// <summary>Time of the last check for fingers in the corners. It is made once per second, so that the console is not toggled in every frame.</summary>
    private float mLastInterval;

    public static VlxConsole? pInstance => mInstance;

    /// <summary>Whether a small button is shown while the window is closed; only on phones.</summary>
    public static bool pShowConsoleLauncher => Platform.IsMobile && !Platform.IsEditor;

    public static bool pConsoleEnabled
    {
        get => mInstance!.pVisible;
        set
        {
            mInstance!.pVisible = value;
            if (!pShowConsoleLauncher)
            {
                pConsoleWindowVisible = true;
            }
        }
    }

    public static bool pConsoleWindowVisible
    {
        get => mInstance!._UIConsole!.pVisible;
        set
        {
            mInstance!._UIConsole!.pVisible = value;
            mInstance._UIConsoleLauncher!.pVisible = !value;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (mInstance != null)
        {
            Destroy(Owner);
            return;
        }
        mInstance = this;
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        mLastInterval = Runtime.Current.Time.RealSecondsSinceStart;
        AddCommand(new ShowHelpCommand());
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        bool isShortcutPressed = VlxInput.GetKeyUp(KeyCode.Backquote) && VlxInput.GetKey(KeyCode.LeftShift) && VlxInput.GetKey(KeyCode.LeftControl);
        if (isShortcutPressed || HasFingerInEachCorner())
        {
            pConsoleEnabled = !pConsoleEnabled;
        }
    }

    /// <summary>Whether a finger touches each corner of the screen. Four fingers are checked at most once a second.</summary>
    private bool HasFingerInEachCorner()
    {
        List<TouchPoint> touches = Runtime.Current.Input.Current.Touches;
        float now = Runtime.Current.Time.RealSecondsSinceStart;
        if (touches.Count != 4 || now <= mLastInterval + 1f)
        {
            return false;
        }
        mLastInterval = now;
        HashSet<(bool, bool)> corners = [];
        foreach (TouchPoint touch in touches)
        {
            bool? isRight = IsFarSide(touch.Position.X, Runtime.Current.Screen.Width);
            bool? isTop = IsFarSide(touch.Position.Y, Runtime.Current.Screen.Height);
            if (isRight.HasValue && isTop.HasValue)
            {
                corners.Add((isRight.Value, isTop.Value));
            }
        }
        return corners.Count == 4;

        static bool? IsFarSide(float position, float length) =>
            position > 0f && position <= CORNER_SIZE ? false : position > length - CORNER_SIZE && position <= length ? true : null;
    }
}
