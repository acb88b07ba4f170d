namespace Veltrix.Ui;

/// <summary>Base class of every screen: its tree of widgets and child screens, its canvas and its events.</summary>
[Requires(typeof(Canvas), typeof(CanvasRaycaster))]
public partial class UI : UIBase
{
    public UIButton? _BackButton;

    private bool mInitialized;
    private bool mOnInitializeCalled;

    /// <summary>The direct child screens.</summary>
    public List<UI> pChildUIs { get; } = [];

    /// <summary>Receives the events of the screen's widgets.</summary>
    public UIEvents pEventReceiver { get; private set; }

    public Canvas pCanvas { get; private set; }

    /// <summary>Any data that the owner of the screen attaches to it.</summary>
    public object? pCustomData { get; set; }

    /// <summary>Connects the screen and everything below it to a parent screen. The first call also collects its widgets and child screens.</summary>
    public virtual void Initialize(UI? parentUI)
    {
        if (!mInitialized)
        {
            mInitialized = true;
            CollectParts();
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

    /// <summary>Calls <see cref="OnInitialize"/> on every screen of the tree that has not been initialised, children before parents.</summary>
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

    /// <summary>Called once, when everything below the screen is ready.</summary>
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

    protected override void OnDestroyed() => UIManager.RemoveModal(this);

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

    private void CollectParts()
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
