namespace Veltrix.Ui;

/// <summary>
/// Base class of screens and widgets with their visibility and interactive state. Both are inherited: an element combines its own
/// values with those of its parent, and passes changes on to its children.
/// </summary>
public abstract partial class UIBase : Component
{
    /// <summary>Whether clicks are ignored until the next press, so that a press causes only one click across all widgets.</summary>
    public static bool IgnoreClick = true;

    public ElementRect? _ProxyTransform;
    public bool _Visible = true;
    public WidgetState _State = WidgetState.INTERACTIVE;

    protected bool mParentVisible = true;
    protected WidgetState mParentState = WidgetState.INTERACTIVE;

    private bool mVisible = true;
    private WidgetState mState = WidgetState.INTERACTIVE;

    public ElementRect pRectTransform { get; protected set; }

    /// <summary>Receives the events of this element.</summary>
    public UIEvents? pEventTarget { get; set; }

    /// <summary>The screen that owns the element.</summary>
    public UI? pParentUI { get; protected set; }

    /// <summary>The direct child widgets, in order.</summary>
    public List<UIWidget> pChildWidgets { get; } = [];

    public virtual bool pVisible
    {
        get => mVisible;
        set
        {
            _Visible = value;
            if (mVisible == value)
            {
                return;
            }
            mVisible = value;
            UpdateVisibleInHierarchy();
            OnVisibleChanged(value);
        }
    }

    public virtual WidgetState pState
    {
        get => mState;
        set
        {
            _State = value;
            if (mState == value)
            {
                return;
            }
            WidgetState previous = mState;
            mState = value;
            OnStateChanged(previous, value);
            UpdateStateInHierarchy();
        }
    }

    public bool pVisibleInHierarchy { get; private set; } = true;

    public WidgetState pStateInHierarchy { get; private set; } = WidgetState.INTERACTIVE;

    public bool pInteractable => mVisible && mState == WidgetState.INTERACTIVE;

    public bool pInteractableInHierarchy => pVisibleInHierarchy && pStateInHierarchy == WidgetState.INTERACTIVE;

    public void OnParentSetVisible(bool parentVisible)
    {
        if (mParentVisible != parentVisible)
        {
            mParentVisible = parentVisible;
            UpdateVisibleInHierarchy();
        }
    }

    public void OnParentSetState(WidgetState parentState)
    {
        if (mParentState != parentState)
        {
            mParentState = parentState;
            UpdateStateInHierarchy();
        }
    }

    protected virtual void OnStateChanged(WidgetState previousState, WidgetState newState)
    {
    }

    protected virtual void OnVisibleChanged(bool newVisible)
    {
    }

    protected virtual void OnVisibleInHierarchyChanged(bool newVisible)
    {
    }

    protected virtual void OnStateInHierarchyChanged(WidgetState previousState, WidgetState newState)
    {
    }

    protected virtual void UpdateVisibleInHierarchy()
    {
        bool visible = mParentVisible && mVisible;
        if (visible == pVisibleInHierarchy)
        {
            return;
        }
        pVisibleInHierarchy = visible;
        for (int i = 0; i < pChildWidgets.Count; i++)
        {
            pChildWidgets[i].OnParentSetVisible(visible);
        }
        OnVisibleInHierarchyChanged(visible);
    }

    protected virtual void UpdateStateInHierarchy()
    {
        WidgetState previous = pStateInHierarchy;
        WidgetState state = GetLower(mParentState, mState);
        if (state == previous)
        {
            return;
        }
        pStateInHierarchy = state;
        for (int i = 0; i < pChildWidgets.Count; i++)
        {
            pChildWidgets[i].OnParentSetState(state);
        }
        OnStateInHierarchyChanged(previous, state);
    }

    protected override void OnStarted() => SetParamsFromPublicVariables();

    /// <summary>Applies the values that content has set. Uses the property setters, because subclasses can override them.</summary>
    protected virtual void SetParamsFromPublicVariables()
    {
        pState = _State;
        pVisible = _Visible;
    }

    /// <summary>
    /// Resets the element to the values from content and from its parent. The change handlers are always called, even if nothing has
    /// changed.
    /// </summary>
    protected void ResetHierarchyValues(UIBase? parent)
    {
        mState = _State;
        mVisible = _Visible;
        if (parent != null)
        {
            mParentState = parent.pStateInHierarchy;
            mParentVisible = parent.pVisibleInHierarchy;
        }
        WidgetState previous = pStateInHierarchy;
        pStateInHierarchy = GetLower(mParentState, mState);
        pVisibleInHierarchy = mParentVisible && mVisible;
        OnStateInHierarchyChanged(previous, pStateInHierarchy);
        OnVisibleInHierarchyChanged(pVisibleInHierarchy);
    }

    private static WidgetState GetLower(WidgetState a, WidgetState b) => a < b ? a : b;
}
