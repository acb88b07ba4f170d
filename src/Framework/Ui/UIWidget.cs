namespace Veltrix.Ui;

/// <summary>An element that shows something and takes pointer input: a button, a label, a list row, a letter tile.</summary>
public partial class UIWidget : UIBase
{
    public Vector3 _RotationPerSecond;
    public TextElement? _Text;
    public ImageElement? _Background;
    public RawImageElement? _RawImageBackground;

    private Selectable? mSelectable;
    private NonDrawableGraphic? mRaycastCaptureGraphic;
    private bool mInitialized;

    /// <summary>The widget that contains this one; null directly below a screen.</summary>
    public UIWidget? pParentWidget { get; private set; }

    /// <summary>Any data that the owner of the widget attaches to it.</summary>
    public object? pData { get; set; }

    public virtual string pText
    {
        get => _Text!.Text;
        set => _Text!.Text = value;
    }

    public Color pTextColor
    {
        get => _Text!.Color;
        set => SetColor(_Text!, value);
    }

    public Color pColor
    {
        get => _Background!.Color;
        set => SetColor(_Background!, value);
    }

    public float pAlpha
    {
        get => pColor.A;
        set
        {
            _Background!.Color = pColor.WithAlpha(value);
            if (FindGraphicState(_Background) is { } state)
            {
                // The colour of an effect must not become the original colour.
                state.pOriginalColor = (state.pColoredBy is null ? _Background.Color : state.pOriginalColor).WithAlpha(value);
            }
        }
    }

    public Sprite? pSprite
    {
        get => _Background == null ? null : _Background.Sprite;
        set => SetSprite(_Background!, value);
    }

    public Texture? pTexture
    {
        get => _RawImageBackground!.Texture;
        set => _RawImageBackground!.Texture = value;
    }

    public Color pTextureColor
    {
        get => _RawImageBackground!.Color;
        set => SetColor(_RawImageBackground!, value);
    }

    /// <summary>Whether the widget catches the pointer.</summary>
    public bool pCanReceiveInput
    {
        get => mRaycastCaptureGraphic!.CatchesPointer;
        set => mRaycastCaptureGraphic!.CatchesPointer = value;
    }

    public void SetTextByID(int textID, string defaultText) => pText = StringTable.GetStringData(textID, defaultText);

    /// <summary>Connects the widget and everything below it to an owner. The first call also collects its child widgets and graphics.</summary>
    public virtual void Initialize(UI? parentUI, UIWidget? parentWidget)
    {
        if (!mInitialized)
        {
            mInitialized = true;
            CollectParts();
        }
        pParentUI = parentUI;
        pParentWidget = parentWidget;
        ResetHierarchyValues(parentWidget != null ? parentWidget : parentUI);
        foreach (UIWidget child in pChildWidgets)
        {
            child.pEventTarget = pEventTarget;
            child.Initialize(parentUI, this);
        }
    }

    /// <summary>Override to restore the state that the widget had before it was used.</summary>
    public virtual void Reset()
    {
    }

    protected override void OnVisibleInHierarchyChanged(bool newVisible)
    {
        UpdateEngineComponents();
        SelectEffect();
    }

    protected override void OnStateInHierarchyChanged(WidgetState previousState, WidgetState newState)
    {
        UpdateEngineComponents();
        if ((previousState == WidgetState.DISABLED) != (newState == WidgetState.DISABLED))
        {
            SelectEffect();
        }
    }

    protected override void UpdateEngineComponents()
    {
        base.UpdateEngineComponents();
        if (mSelectable != null)
        {
            // A widget that is not interactive keeps its normal look: it is shown neither pressed nor disabled.
            // If both properties change, the widget must not look disabled in between.
            bool isEnabled = pVisibleInHierarchy && pStateInHierarchy != WidgetState.NOT_INTERACTIVE;
            mSelectable.Enabled &= isEnabled;
            mSelectable.IsInteractable = pStateInHierarchy == WidgetState.INTERACTIVE;
            mSelectable.Enabled = isEnabled;
        }
        if (mRaycastCaptureGraphic != null)
        {
            mRaycastCaptureGraphic.Enabled = pVisibleInHierarchy;
        }
    }

    /// <summary>Sets the sprite of an image. Effects return to this sprite when they end.</summary>
    protected void SetSprite(ImageElement image, Sprite? sprite)
    {
        image.Sprite = sprite;
        if (FindGraphicState(image) is { } state)
        {
            state.pOriginalSprite = sprite;
        }
    }

    private void CollectParts()
    {
        pRectTransform = (ElementRect)Transform;
        if (_ProxyTransform == null)
        {
            _ProxyTransform = pRectTransform;
        }
        mSelectable = Get<Selectable>();
        mRaycastCaptureGraphic = Get<NonDrawableGraphic>();
        bool isSelectable = mSelectable != null;
        CollectContent(Transform, null, state =>
        {
            Graphic graphic = state.pGraphic;
            // Without a Selectable, the widget also enables graphics that are disabled in the content.
            state.pOriginallyEnabled = graphic.Enabled || !isSelectable;
            state.pOriginalPosition = graphic.Transform.LocalPosition;
            state.pOriginalScale = graphic.Transform.LocalScale;
            state.pOriginalColor = graphic.Color;
            state.pOriginalSprite = graphic is ImageElement image ? image.Sprite : null;
        });
    }

    /// <summary>Sets the colour of a graphic. Effects return to this colour when they end.</summary>
    private void SetColor(Graphic graphic, Color color)
    {
        graphic.Color = color;
        if (FindGraphicState(graphic) is { } state)
        {
            state.pOriginalColor = color;
        }
    }
}
