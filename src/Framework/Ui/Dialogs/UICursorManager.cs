using Veltrix.Inputs;

namespace Veltrix.Ui;

/// <summary>Shows one of its widgets as the cursor, and hides it while the mouse does not move.</summary>
public partial class UICursorManager : UI
{
    private const string ARROW = "Arrow";
    private const string CUSTOM = "Custom";
    private const string LOADING = "Loading";

    public bool _GlobalAutoHideCursor = true;
    public bool _AutoHideCursor;
    public float _AutoHideCursorTime = 2f;
    public string _DefaultCursorName = "";

    /// <summary>The part of the loading cursor that turns. It is hidden while the loading gear is visible, because one sign is enough.</summary>
    public UIWidget? _LoadingWheel;

    private static bool mVisibility;

    private float mHideCursorTimer = 10f;
    private Vector3 mPrevMousePos;
    private bool mMouseMoved;
    private bool mHoverAutoHideCursor = true;
    private bool mHidesSystemCursor = true;
    private UIWidget? mCurrentCursor;

    /// <summary>The manager that started last.</summary>
    public static UICursorManager? pCursorManager { get; private set; }

    /// <summary>Whether the cursor is shown at all; the load screen turns it off.</summary>
    public static bool pVisibility
    {
        get => mVisibility;
        set
        {
            mVisibility = value;
            if (pCursorManager != null)
            {
                pCursorManager.pVisible = value;
            }
        }
    }

    /// <summary>Whether the cursor stays visible with touch input.</summary>
    public static bool pIsForceCursorVisibility { get; set; }

    /// <summary>
    /// Shows the cursor widget of the given name. With touch input, "Loading" also shows the loading gear. With
    /// <paramref name="showHideSystemCursor"/>, hides the system's cursor, or shows it if there is no such widget.
    /// </summary>
    public static void SetCursor(string cursorName, bool showHideSystemCursor)
    {
        if (mVisibility)
        {
            pIsForceCursorVisibility = cursorName == CUSTOM;
            ShowExclusiveLoadingGear(cursorName == LOADING && VlxInput.pInstance.pInputMode == InputMode.TOUCH);
        }
        if (pCursorManager != null)
        {
            pCursorManager.ChangeCursor(cursorName, showHideSystemCursor);
        }
    }

    public static UIWidget? FindCursorItem(string name) => pCursorManager == null ? null : pCursorManager.FindWidget(name);

    public static UIWidget? GetCursorItem() => pCursorManager == null ? null : pCursorManager.mCurrentCursor;

    public static string GetCursorName()
    {
        UIWidget? cursor = GetCursorItem();
        return cursor == null ? "" : cursor.Name;
    }

    public static void SetAutoHide(bool autoHide)
    {
        if (pCursorManager != null)
        {
            pCursorManager._AutoHideCursor = autoHide;
        }
    }

    public static void SetHoverAutoHide(bool autoHide)
    {
        if (pCursorManager != null)
        {
            pCursorManager.mHoverAutoHideCursor = autoHide;
        }
    }

    public static bool MouseMoved() => pCursorManager == null || pCursorManager.mMouseMoved;

    /// <summary>Always false: a hidden cursor does not prevent clicks on scene objects.</summary>
    public static bool IsCursorHidden() => false;

    /// <summary>Shows a text, a picture or both beside the pointer.</summary>
    public static void SetCustomCursor(string text, Sprite? sprite, Font? font, int xOffset, int yOffset)
    {
        if (pCursorManager == null)
        {
            return;
        }
        if (text.Length == 0 && sprite == null)
        {
            VlxDebug.Log("Cannot set Custom Cursor without a Text or a Texture Field");
            return;
        }
        SetCursor(CUSTOM, showHideSystemCursor: true);
        UIWidget? cursor = GetCursorItem();
        if (cursor == null)
        {
            return;
        }
        cursor.pText = text;
        cursor._Background!.Enabled = sprite != null;
        if (sprite != null)
        {
            cursor.pSprite = sprite;
        }
        cursor.AttachToPointer(new Vector2(xOffset, yOffset));
        pIsForceCursorVisibility = true;
    }

    public void HideCursor(bool hide)
    {
        if (mCurrentCursor != null)
        {
            mCurrentCursor.pVisible = !hide;
        }
    }

    public void SetAsCurrent()
    {
        pCursorManager = this;
        mHideCursorTimer = _AutoHideCursorTime;
        pVisibility = mVisibility;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        pState = WidgetState.NOT_INTERACTIVE;
        pChildWidgets.ForEach(cursor => cursor.pVisible = false);
        if (_DefaultCursorName.Length == 0)
        {
            _DefaultCursorName = ARROW;
        }
        SetAsCurrent();
        UpdateSystemCursor();
        SetCursor(_DefaultCursorName, showHideSystemCursor: true);
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        UpdateSystemCursor();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (ReferenceEquals(pCursorManager, this))
        {
            Runtime.Current.Screen.IsCursorVisible = true;
        }
    }

    protected override void OnFrame()
    {
        SetVisible(_LoadingWheel, !pIsGearVisible);
        Vector3 mouse = VlxInput.mousePosition;
        mMouseMoved = mouse.X != mPrevMousePos.X || mouse.Y != mPrevMousePos.Y;
        mPrevMousePos = mouse;
        if (VlxInput.pInstance.pInputMode == InputMode.TOUCH)
        {
            HideCursor(!pIsForceCursorVisibility);
            return;
        }
        bool canHide = _AutoHideCursor && mHoverAutoHideCursor && _GlobalAutoHideCursor;
        if (!canHide || mMouseMoved || VlxInput.GetMouseButtonDown(0))
        {
            HideCursor(false);
            mHideCursorTimer = _AutoHideCursorTime;
            return;
        }
        mHideCursorTimer -= Runtime.Current.Time.Delta;
        if (mHideCursorTimer < 0f)
        {
            mHideCursorTimer = _AutoHideCursorTime;
            HideCursor(true);
        }
    }

    private void ChangeCursor(string cursorName, bool showHideSystemCursor)
    {
        bool isShown = true;
        if (mCurrentCursor != null)
        {
            if (mCurrentCursor.Name == cursorName)
            {
                return;
            }
            isShown = mCurrentCursor.pVisible;
            mCurrentCursor.pVisible = false;
            mCurrentCursor.DetachFromPointer();
        }
        mCurrentCursor = cursorName.Length == 0 ? null : FindWidget(cursorName);
        if (mCurrentCursor != null)
        {
            mCurrentCursor.pVisible = isShown;
            mCurrentCursor.AttachToPointer();
        }
        else if (cursorName.Length > 0)
        {
            EngineLog.Warning($"Cursor [{cursorName}] doesn't exist!", this);
        }
        if (showHideSystemCursor || cursorName.Length == 0)
        {
            mHidesSystemCursor = mCurrentCursor != null || cursorName.Length == 0;
            UpdateSystemCursor();
        }
    }

    /// <summary>
    /// Hides the system's cursor while this one replaces it. Shows it while the load screen hides this one, because dialogs can
    /// appear above the load screen.
    /// </summary>
    private void UpdateSystemCursor() => Runtime.Current.Screen.IsCursorVisible = !pVisible || !mHidesSystemCursor;
}
