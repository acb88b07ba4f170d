namespace Engine;

// How a control shows its state: with the state's own sprite or else a tint, with a label that moves down while the button is
// pressed, and with the animation of the state's name if the object has a graph player.
public partial class Selectable
{
    private static readonly string[] StateNames = Enum.GetNames<ControlState>();

    private Sprite? stateSprite;
    private Sprite? originalSprite;
    private bool isCaptionLowered;
    private Color? originalOutline;
    private Routine? fade;

    /// <summary>The graphic that shows the state; by default the one on the same object.</summary>
    [Authored]
    public Graphic? Face { get; set; }

    /// <summary>Tint while the pointer is over the control. Tints multiply the face's colours, even if these change later.</summary>
    [Authored]
    public Color HoveredTint { get; set; } = Color.White;

    [Authored]
    public Color PressedTint { get; set; } = new(0.85f, 0.85f, 0.85f);

    [Authored]
    public Color SelectedTint { get; set; } = Color.White;

    [Authored]
    public Color DisabledTint { get; set; } = new(0.8f, 0.8f, 0.8f, 0.6f);

    [Authored]
    public float FadeSeconds { get; set; } = 0.08f;

    /// <summary>
    /// Shown instead of the face's own sprite, and without a tint, while the pointer is over the control. A selected control uses
    /// <see cref="SelectedSprite"/> if this is null.
    /// </summary>
    [Authored]
    public Sprite? HoveredSprite { get; set; }

    [Authored]
    public Sprite? PressedSprite { get; set; }

    [Authored]
    public Sprite? SelectedSprite { get; set; }

    [Authored]
    public Sprite? DisabledSprite { get; set; }

    /// <summary>The element that moves down while the control is pressed, usually its label.</summary>
    [Authored]
    public ElementRect? Caption { get; set; }

    [Authored]
    public float CaptionPressDistance { get; set; } = 7f;

    /// <summary>Outline colour of the caption's text while the control is disabled; transparent to keep the usual colour.</summary>
    [Authored]
    public Color DisabledOutline { get; set; }

    /// <summary>Whether the control looks disabled although it can be pressed, for example to explain why something isn't available.</summary>
    public bool LooksDisabled
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                ShowState(isImmediate: true);
            }
        }
    }

    private void ShowState(bool isImmediate)
    {
        if (Owner.IsTemplate)
        {
            return;
        }
        bool isPressedNow = IsActiveAndEnabled && State == ControlState.Pressed;
        ControlState state = LooksDisabled ? ControlState.Disabled : IsActiveAndEnabled ? State : ControlState.Normal;
        Graphic? face = Face != null ? Face : Owner.Get<Graphic>();
        if (face is not null)
        {
            (Color tint, Sprite? sprite) = GetLook(state);
            if (sprite == null && isSelected && state != ControlState.Disabled)
            {
                sprite = SelectedSprite;
            }
            if (face is ImageElement image)
            {
                SwapSprite(image, sprite);
            }
            FadeTo(face, sprite == null ? tint : Color.White, isImmediate);
        }
        MoveCaption(isPressedNow);
        UpdateOutline(state == ControlState.Disabled);
        if (IsActiveAndEnabled && Owner.Get<GraphPlayer>() is { } player && player.HasState(StateNames[(int)state]))
        {
            player.Play(StateNames[(int)state], fadeSeconds: isImmediate ? 0f : FadeSeconds);
        }
    }

    private (Color Tint, Sprite? Sprite) GetLook(ControlState state) => state switch
    {
        ControlState.Hovered => (HoveredTint, HoveredSprite),
        ControlState.Pressed => (PressedTint, PressedSprite),
        ControlState.Selected => (SelectedTint, SelectedSprite),
        ControlState.Disabled => (DisabledTint, DisabledSprite),
        _ => (Color.White, null),
    };

    /// <summary>Shows the sprite of a state. Null restores the image's own sprite, unless the image has been given a new one meanwhile.</summary>
    private void SwapSprite(ImageElement image, Sprite? sprite)
    {
        if (stateSprite != null && ReferenceEquals(image.Sprite, stateSprite))
        {
            image.Sprite = originalSprite;
        }
        stateSprite = sprite;
        if (sprite != null)
        {
            originalSprite = image.Sprite;
            image.Sprite = sprite;
        }
    }

    private void FadeTo(Graphic face, Color tint, bool isImmediate)
    {
        fade?.Stop();
        fade = null;
        if (isImmediate || FadeSeconds <= 0f)
        {
            face.Tint = tint;
        }
        else if (face.Tint != tint)
        {
            fade = StartRoutine(Fade(face, face.Tint, tint));
        }
    }

    private IEnumerator Fade(Graphic face, Color from, Color to)
    {
        for (float elapsed = 0f; elapsed < FadeSeconds; elapsed += Runtime.Current.Time.UnscaledDelta)
        {
            face.Tint = Color.Lerp(from, to, elapsed / FadeSeconds);
            yield return null;
        }
        face.Tint = to;
    }

    private void UpdateOutline(bool isDisabled)
    {
        if (isDisabled == originalOutline.HasValue || DisabledOutline.A <= 0f || Caption == null || Caption.Owner.Get<TextElement>() is not { } text)
        {
            return;
        }
        Color normalColor = originalOutline ?? text.OutlineColor;
        originalOutline = isDisabled ? normalColor : null;
        text.OutlineColor = isDisabled ? DisabledOutline : normalColor;
    }

    private void MoveCaption(bool isLowered)
    {
        if (isLowered != isCaptionLowered && Caption != null)
        {
            isCaptionLowered = isLowered;
            Caption.AnchoredPosition += new Vector2(0f, isLowered ? -CaptionPressDistance : CaptionPressDistance);
        }
    }
}
