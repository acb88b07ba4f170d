namespace Veltrix.Ui;

/// <summary>Base of every screen: its tree of widgets and child screens, its canvas and its event hub.</summary>
[Requires(typeof(Canvas), typeof(CanvasRaycaster))]
public partial class UI : UIBase
{
    public UIButton? _BackButton;

    private bool mInitialized;
    private bool mOnInitializeCalled;

    /// <summary>The direct child screens.</summary>
    public List<UI> pChildUIs { get; } = [];

    /// <summary>The hub to which the screen's widgets report.</summary>
    public UIEvents pEventReceiver { get; private set; }

    public Canvas pCanvas { get; private set; }

    /// <summary>Whatever the screen's owner hangs on it.</summary>
    public object? pCustomData { get; set; }

    /// <summary>Binds the screen with all below it to a parent screen; the first time it takes stock of what it consists of.</summary>
    public virtual void Initialize(UI? parentUI)
    {
        if (!mInitialized)
        {
            mInitialized = true;
            TakeStock();
        }
        pParentUI = parentUI;
        ResetHierarchyValues(parentUI);
        foreach (UIWidget widget in pChildWidgets)
        {
            widget.pEventTarget = pEventReceiver;
            widget.Initialize(this, null);
        }
        foreach (UI ui in pChildUIs)
        {
            ui.pEventTarget = pEventReceiver;
            ui.Initialize(this);
        }
    }

    /// <summary>Runs the first-time hook of every screen of the tree, children before parents.</summary>
    public void TriggerOnInitializeRecursive()
    {
        foreach (UI ui in pChildUIs.ToArray())
        {
            ui.TriggerOnInitializeRecursive();
        }
        if (!mOnInitializeCalled)
        {
            mOnInitializeCalled = true;
            OnInitialize();
        }
    }

    /// <summary>Runs once, when the screen's whole tree is ready.</summary>
    protected virtual void OnInitialize()
    {
    }

    protected override void OnCreated()
    {
        Transform? parent = Transform.Parent;
        bool isRoot = parent == null || parent.GetAbove<UI>(includeInactive: true) == null;
        if (isRoot)
        {
            Initialize(null);
            TriggerOnInitializeRecursive();
        }
    }

    protected override void OnDestroyed() => UIManager.Forget(this);

    protected override void UpdateVisibleInHierarchy()
    {
        base.UpdateVisibleInHierarchy();
        for (int i = 0; i < pChildUIs.Count; i++)
        {
            pChildUIs[i].OnParentSetVisible(pVisibleInHierarchy);
        }
    }

    protected override void UpdateStateInHierarchy()
    {
        base.UpdateStateInHierarchy();
        for (int i = 0; i < pChildUIs.Count; i++)
        {
            pChildUIs[i].OnParentSetState(pStateInHierarchy);
        }
    }

    protected override void OnVisibleInHierarchyChanged(bool newVisible) => UpdateEngineComponents();

    protected override void OnStateInHierarchyChanged(WidgetState previousState, WidgetState newState) => UpdateEngineComponents();

    protected override void UpdateEngineComponents()
    {
        base.UpdateEngineComponents();
        if (!mInitialized)
        {
            return;
        }
        pCanvas.Enabled = pVisibleInHierarchy;
    }

    private void TakeStock()
    {
        pRectTransform = (ElementRect)Transform;
        if (_ProxyTransform == null)
        {
            _ProxyTransform = pRectTransform;
        }
        pCanvas = Get<Canvas>()!;
        if (UIManager.pInstance == null)
        {
            VlxDebug.LogError("No UIManager in the scene");
        }
        pEventReceiver = new UIEvents();
        SubscribeHandlers(pEventReceiver);
        CollectContent(_ProxyTransform, pChildUIs, static _ => { });
    }
}
