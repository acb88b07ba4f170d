using Veltrix.Inputs;
using Veltrix.Sounds;

namespace Veltrix.Ui;

/// <summary>Picks up a tagged widget under a finger, lets it follow that finger and drops it where the finger goes up.</summary>
public class UIWidgetDragDropController : Component
{
    /// <summary>Tells which widget was dropped, and onto which one.</summary>
    public Action<UIWidget?, UIWidget?>? pWidgetDroppedEvent;

    public Action<UIWidget>? pWidgetSelectedEvent;

    /// <summary>Where a widget that takes the place of the dragged one lies from the pointer.</summary>
    public Vector2 _Offset;

    public string _DragableObjectTag = "";
    public AudioClip? _PickupSFX;

    private const int NO_POINTER = -1;

    private readonly List<PointerHit> mRaycastResults = [];
    private int mPointerID = NO_POINTER;

    public UIWidget? pSelectedWidget { get; private set; }

    /// <summary>The finger of the last drop.</summary>
    public int pPrevPointerID { get; private set; }

    /// <summary>Picks a widget up.</summary>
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

    /// <summary>Drops the dragged widget; whoever listens decides where it ends up.</summary>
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

    /// <summary>Lets another widget take the place of the dragged one.</summary>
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

    /// <summary>The topmost widget under a point that is measured from the top of the screen.</summary>
    private UIWidget? GetWidgetAt(Vector2 position)
    {
        Runtime.Current.Pointer.CastAll(TouchManager.ConvertToScreenPoint(position), mRaycastResults);
        return mRaycastResults.Count == 0 ? null : mRaycastResults[0].Target!.Get<UIWidget>();
    }
}
