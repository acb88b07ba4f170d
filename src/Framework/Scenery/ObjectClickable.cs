using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Scenery;

public delegate void ObjectClickedDelegate(SceneObject clicked);

public delegate void ActivatedEventHandler(SceneObject activated);

/// <summary>
/// Makes an object react to the pointer: hovering and clicks send messages, and a click can load another scene or activate an object.
/// Needs a collider.
/// </summary>
public partial class ObjectClickable : VlxBehaviour, IDragHandler, IPressHandler, IReleaseHandler, IEnterHandler, IExitHandler
{
    private const string VO_POOL = "VO_Pool";

    /// <summary>Seconds between two checks whether the object can still be clicked.</summary>
    private const float UPDATE_INTERVAL = 0.25f;

    /// <summary>Whether the range and <see cref="_Offset"/> are drawn, for debugging.</summary>
    public bool _Draw;

    public bool _Active = true;

    /// <summary>Whether <see cref="pGlobalActive"/> can switch this object off.</summary>
    public bool _UseGlobalActive = true;

    /// <summary>Whether the object can also be clicked from outside its range, because the avatar walks to it.</summary>
    public bool _AvatarWalkTo = true;

    /// <summary>Scene that a click loads; empty for none.</summary>
    public string _LoadLevel = "";

    public string _StartMarker = "";

    /// <summary>Object that a click activates if <see cref="_LoadLevel"/> is empty.</summary>
    public SceneObject? _ActivateObject;

    /// <summary>Receives a message for each pointer event, such as OnClick or OnHoverEnter.</summary>
    public SceneObject? _MessageObject;

    /// <summary>Distance within which the avatar must be; 0 for any. With a range, the object is highlighted while it is in range and in sight.</summary>
    public float _Range;

    public float _RangeAngle = 20f;
    public Vector3 _RangeOffset;

    /// <summary>Position that the avatar walks to, relative to the object.</summary>
    public Vector3 _Offset;

    public Sound? _ClickSound;

    /// <summary>Whether a click within range stops the voice-over.</summary>
    public bool _StopVOPoolOnClick = true;

    /// <summary>Called on each click, before the messages are sent.</summary>
    public ObjectClickedDelegate? _ObjectClickedCallback;

    private static SceneObject? mMouseOverObject;

    private bool mMouseOver;
    private bool mMousePressed;

    /// <summary>Whether the pointer left while the object could not be clicked; hovering then ends at the next check.</summary>
    private bool mHasPointerLeft;

    private float mLastUpdateTime;

    private static event ActivatedEventHandler? OnActivated;

    /// <summary>Whether clickable objects react to the pointer; applies to those with <see cref="_UseGlobalActive"/>.</summary>
    public static bool pGlobalActive { get; set; } = true;

    /// <summary>The object under the pointer, or null.</summary>
    public static SceneObject? pMouseOverObject
    {
        get => mMouseOverObject == null ? null : mMouseOverObject;
        set => mMouseOverObject = value;
    }

    public bool pMouseOver => mMouseOver;

    public bool pMousePressed => mMousePressed;

    public static void AddActivatedEventHandler(ActivatedEventHandler handler) => OnActivated += handler;

    public static void RemoveActivatedEventHandler(ActivatedEventHandler handler) => OnActivated -= handler;

    /// <summary>Whether the object can be clicked now.</summary>
    public virtual bool IsActive() =>
        !UICursorManager.IsCursorHidden() && UI._GlobalExclusiveUI == null && (!_UseGlobalActive || pGlobalActive) && _Active;

    /// <summary>Handles a click: calls the callback, sends the messages and plays the sound.</summary>
    public virtual void ProcessMouseUp()
    {
        _ObjectClickedCallback?.Invoke(gameObject);
        NotifyMessageObject("OnClick");
        if (_ClickSound is { } sound && sound._AudioClip != null)
        {
            sound.Play();
        }
        if (WithinRange())
        {
            if (_StopVOPoolOnClick)
            {
                SoundChannel.StopPool(VO_POOL);
            }
            Send(nameof(OnActivate));
        }
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        mMousePressed = false;
        if (mMouseOver && IsActive())
        {
            ProcessMouseUp();
        }
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (mMousePressed && mMouseOver && IsActive())
        {
            NotifyMessageObject("OnPointerDrag");
        }
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (mMouseOver && IsActive())
        {
            mMousePressed = true;
            NotifyMessageObject("OnPress");
        }
    }

    /// <summary>
    /// Loads the scene or activates the object. Called by a message, which is sent after a click within range; other objects can send
    /// it too.
    /// </summary>
    public virtual void OnActivate()
    {
        OnActivated?.Invoke(gameObject);
        StopRolloverSound();
        mRolloverTime = NOT_PENDING;
        if (_LoadLevel.Length > 0)
        {
            UICursorManager.SetCursor("Loading", true);
            ResourceManager.LoadLevel(_LoadLevel);
        }
        else if (_ActivateObject != null)
        {
            _ActivateObject.IsActive = true;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        UpdateRolloverTimers(Runtime.Current.Time.Delta);
        if (_Draw)
        {
            DrawRange();
        }
        else if (mLines.Count > 0)
        {
            RemoveLines();
        }
        float now = Runtime.Current.Time.UnscaledNow;
        if (now - mLastUpdateTime < UPDATE_INTERVAL)
        {
            return;
        }
        // The random part keeps many objects from being checked in the same frame.
        mLastUpdateTime = now + (Runtime.Current.Random.Value * 0.1f * UPDATE_INTERVAL);
        bool inRange = WithinRange();
        HighlightInSight(inRange && _Range != 0f && WithinSight());
        if (mMouseOver && (mHasPointerLeft || !IsActive() || (!_AvatarWalkTo && !inRange)))
        {
            EndHover();
        }
    }

    /// <summary>Whether the object is in sight; true unless overridden.</summary>
    public virtual bool WithinSight() => true;

    /// <summary>Whether the avatar is near enough; true unless overridden.</summary>
    public virtual bool WithinRange() => true;

    private void NotifyMessageObject(string message)
    {
        if (_MessageObject != null)
        {
            _MessageObject.Send(message, gameObject);
        }
    }
}
