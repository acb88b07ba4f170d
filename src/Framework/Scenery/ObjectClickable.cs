using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Scenery;

public delegate void ObjectClickedDelegate(SceneObject clicked);

public delegate void ActivatedEventHandler(SceneObject activated);

/// <summary>
/// Makes a thing in the world answer the pointer: it shows that it can be clicked, tells others by messages, and a click
/// leads to another scene or switches something on. It needs a collider.
/// </summary>
public partial class ObjectClickable : VlxBehaviour, IDragHandler, IPressHandler, IReleaseHandler, IEnterHandler, IExitHandler
{
    private const string VO_POOL = "VO_Pool";

    /// <summary>Seconds between two looks at whether the object can still be clicked.</summary>
    private const float UPDATE_INTERVAL = 0.25f;

    /// <summary>Shows developers the range and the place to walk to.</summary>
    public bool _Draw;

    public bool _Active = true;

    /// <summary>Obeys <see cref="pGlobalActive"/>.</summary>
    public bool _UseGlobalActive = true;

    /// <summary>Can be chosen from afar, since the player's figure walks there.</summary>
    public bool _AvatarWalkTo = true;

    /// <summary>The scene to which a click leads.</summary>
    public string _LoadLevel = "";

    public string _StartMarker = "";

    /// <summary>What a click switches on when it leads to no scene.</summary>
    public SceneObject? _ActivateObject;

    /// <summary>Who is told what the pointer does here.</summary>
    public SceneObject? _MessageObject;

    /// <summary>How near the player's figure has to be; 0 for no matter where. With a range, the object is lit while it is in sight.</summary>
    public float _Range;

    public float _RangeAngle = 20f;
    public Vector3 _RangeOffset;

    /// <summary>The place to walk to, from the object.</summary>
    public Vector3 _Offset;

    public Sound? _ClickSound;

    /// <summary>A click that counts ends what is being said.</summary>
    public bool _StopVOPoolOnClick = true;

    /// <summary>Called with each click, before the messages.</summary>
    public ObjectClickedDelegate? _ObjectClickedCallback;

    private static SceneObject? mMouseOverObject;

    private bool mMouseOver;
    private bool mMousePressed;

    /// <summary>The pointer left while the object was not active.</summary>
    private bool mHasLeft;

    private float mLastUpdateTime;

    private static event ActivatedEventHandler? OnActivated;

    /// <summary>The switch for all clickable things.</summary>
    public static bool pGlobalActive { get; set; } = true;

    /// <summary>The thing that the pointer is over.</summary>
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

    /// <summary>What a click does.</summary>
    public virtual void ProcessMouseUp()
    {
        _ObjectClickedCallback?.Invoke(gameObject);
        Tell("OnClick");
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
            Tell("OnPointerDrag");
        }
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (mMouseOver && IsActive())
        {
            mMousePressed = true;
            Tell("OnPress");
        }
    }

    /// <summary>Received as a message after a click within range; others can send it, too.</summary>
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
        CountRollover(Runtime.Current.Time.Delta);
        float now = Runtime.Current.Time.UnscaledNow;
        if (now - mLastUpdateTime < UPDATE_INTERVAL)
        {
            return;
        }
        // Spreads many objects over the frames.
        mLastUpdateTime = now + (Runtime.Current.Random.Value * 0.1f * UPDATE_INTERVAL);
        bool inRange = WithinRange();
        LightInSight(inRange && _Range != 0f && WithinSight());
        if (mMouseOver && (mHasLeft || !IsActive() || (!_AvatarWalkTo && !inRange)))
        {
            ProcessMouseExit();
        }
    }

    /// <summary>For things that are only seen from some places.</summary>
    public virtual bool WithinSight() => true;

    /// <summary>For things that are only reached from some places.</summary>
    public virtual bool WithinRange() => true;

    private void Tell(string message)
    {
        if (_MessageObject != null)
        {
            _MessageObject.Send(message, gameObject);
        }
    }
}
