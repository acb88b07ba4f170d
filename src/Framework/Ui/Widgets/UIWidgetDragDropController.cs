using Veltrix.Inputs;
using Veltrix.Sounds;

namespace Veltrix.Ui;

/// <summary>
/// Drag and drop for widgets with a certain tag: picks up the widget under a finger, moves it with the finger and drops it when the
/// finger is lifted.
/// </summary>
public class UIWidgetDragDropController : Component
{
    /// <summary>Called with the dropped widget and the widget under it, which can be null.</summary>
    public Action<UIWidget?, UIWidget?>? pWidgetDroppedEvent;

    public Action<UIWidget>? pWidgetSelectedEvent;

    /// <summary>Distance from the pointer for a widget that replaces the dragged one.</summary>
    public Vector2 _Offset;

    public string _DragableObjectTag = "";
    public AudioClip? _PickupSFX;

    private const int NO_POINTER = -1;

    private readonly List<PointerHit> mRaycastResults = [];
    private int mPointerID = NO_POINTER;

    public UIWidget? pSelectedWidget { get; private set; }

    /// <summary>ID of the finger that dropped a widget last.</summary>
    public int pPrevPointerID { get; private set; }

    /// <summary>Starts to drag a widget.</summary>
    public void AttachWidgetToPointer(UIWidget? widget, int pointerID)
    {
        if (widget == null || widget.pIsAttachedToPointer)
        {
            return;
        }
        pSelectedWidget = widget;
        widget.AttachToPointer(Vector2.Zero, pointerID);
        mPointerID = pointerID;
        pWidgetSelectedEvent?.Invoke(widget);
    }

    /// <summary>Drops the dragged widget. Handlers of <see cref="pWidgetDroppedEvent"/> decide where it goes.</summary>
    public void DetachWidgetFromPointer(UIWidget? target)
    {
        UIWidget? dropped = pSelectedWidget;
        if (dropped != null)
        {
            dropped.DetachFromPointer();
        }
        pSelectedWidget = null;
        mPointerID = NO_POINTER;
        pWidgetDroppedEvent?.Invoke(dropped, target);
    }

    /// <summary>Replaces the dragged widget by another one.</summary>
    public void UpdateSelectedWidget(UIWidget widget)
    {
        if (pSelectedWidget != null)
        {
            pSelectedWidget.DetachFromPointer();
        }
        pSelectedWidget = widget;
        widget.AttachToPointer(_Offset, mPointerID);
    }

    protected override void OnStarted()
    {
        TouchManager.OnFingerDownEvent += OnFingerDown;
        TouchManager.OnFingerUpEvent += OnFingerUp;
    }

    protected override void OnDestroyed()
    {
        TouchManager.OnFingerDownEvent -= OnFingerDown;
        TouchManager.OnFingerUpEvent -= OnFingerUp;
    }

    private void OnFingerDown(int fingerID, Vector2 position)
    {
        if (pSelectedWidget != null)
        {
            return;
        }
        UIWidget? widget = GetWidgetAt(position);
        if (widget == null || widget.pState != WidgetState.INTERACTIVE || widget.Owner.Tag != _DragableObjectTag)
        {
            return;
        }
        AttachWidgetToPointer(widget, fingerID);
        if (_PickupSFX != null)
        {
            SoundChannel.Play(_PickupSFX, "SFX_Pool", 0, true);
        }
    }

    private void OnFingerUp(int fingerID, Vector2 position)
    {
        if (fingerID == mPointerID && pSelectedWidget != null)
        {
            pPrevPointerID = fingerID;
            DetachWidgetFromPointer(GetWidgetAt(position));
        }
    }

    /// <summary>Returns the topmost widget at a position that is measured from the top of the screen.</summary>
    private UIWidget? GetWidgetAt(Vector2 position)
    {
        Runtime.Current.Pointer.CastAll(TouchManager.ConvertToScreenPoint(position), mRaycastResults);
        return mRaycastResults.Count == 0 ? null : mRaycastResults[0].Target!.Get<UIWidget>();
    }
}
