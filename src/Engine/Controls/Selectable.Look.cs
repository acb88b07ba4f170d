namespace Engine;

// How a control shows its state: a state's own sprite on the face, otherwise a tint; a label that sinks with a pressed
// button; and, where the object has a graph player with a state of that name, that animation.
public partial class Selectable
{
    private static readonly string[] StateNames = Enum.GetNames<ControlState>();

    private Sprite? swapped;
    private Sprite? spriteBefore;
    private bool isSunk;
    private Color? outlineBefore;
    private Routine? fade;

    /// <summary>The graphic that shows the state; the one on the own object where none is given.</summary>
    [Authored]
    public Graphic? Face { get; set; }

    /// <summary>Tints multiply the face's colours, also while they are changed.</summary>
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

    /// <summary>A state with a sprite of its own shows that in place of the face's, and no tint. The selected one's serves also while the pointer is over it.</summary>
    [Authored]
    public Sprite? HoveredSprite { get; set; }

    [Authored]
    public Sprite? PressedSprite { get; set; }

    [Authored]
    public Sprite? SelectedSprite { get; set; }

    [Authored]
    public Sprite? DisabledSprite { get; set; }

    /// <summary>What goes down with the pressed control, usually its label.</summary>
    [Authored]
    public ElementRect? Caption { get; set; }

    [Authored]
    public float CaptionSinks { get; set; } = 7f;

    /// <summary>The outline of the caption's text while the control is disabled; clear for the usual one.</summary>
    [Authored]
    public Color DisabledOutline { get; set; }

    /// <summary>Looks disabled though it can be pressed: for what can't be had and tells why.</summary>
    public bool LooksDisabled
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                ShowState(atOnce: true);
            }
        }
    }

    private void ShowState(bool atOnce)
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
            (Color tint, Sprite? sprite) = LookOf(state);
            if (sprite == null && isSelected && state != ControlState.Disabled)
            {
                sprite = SelectedSprite;
            }
            if (face is ImageElement image)
            {
                Swap(image, sprite);
            }
            FadeTo(face, sprite == null ? tint : Color.White, atOnce);
        }
        Sink(isPressedNow);
        Outline(state == ControlState.Disabled);
        if (IsActiveAndEnabled && Owner.Get<GraphPlayer>() is { } player && player.HasState(StateNames[(int)state]))
        {
            player.Play(StateNames[(int)state], fadeSeconds: atOnce ? 0f : FadeSeconds);
        }
    }

    private (Color Tint, Sprite? Sprite) LookOf(ControlState state) => state switch
    {
        ControlState.Hovered => (HoveredTint, HoveredSprite),
        ControlState.Pressed => (PressedTint, PressedSprite),
        ControlState.Selected => (SelectedTint, SelectedSprite),
        ControlState.Disabled => (DisabledTint, DisabledSprite),
        _ => (Color.White, null),
    };

    /// <summary>Shows another sprite, and later the former one again, unless the image was given a new one meanwhile.</summary>
    private void Swap(ImageElement image, Sprite? sprite)
    {
        if (swapped != null && ReferenceEquals(image.Sprite, swapped))
        {
            image.Sprite = spriteBefore;
        }
        swapped = sprite;
        if (sprite != null)
        {
            spriteBefore = image.Sprite;
            image.Sprite = sprite;
        }
    }

    private void FadeTo(Graphic face, Color tint, bool atOnce)
    {
        fade?.Stop();
        fade = null;
        if (atOnce || FadeSeconds <= 0f)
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
        for (float passed = 0f; passed < FadeSeconds; passed += Runtime.Current.Time.UnscaledDelta)
        {
            face.Tint = Color.Lerp(from, to, passed / FadeSeconds);
            yield return null;
        }
        face.Tint = to;
    }

    private void Outline(bool isDisabled)
    {
        if (isDisabled == outlineBefore.HasValue || DisabledOutline.A <= 0f || Caption == null || Caption.Owner.Get<TextElement>() is not { } text)
        {
            return;
        }
        Color usual = outlineBefore ?? text.OutlineColor;
        outlineBefore = isDisabled ? usual : null;
        text.OutlineColor = isDisabled ? DisabledOutline : usual;
    }

    private void Sink(bool sinks)
    {
        if (sinks != isSunk && Caption != null)
        {
            isSunk = sinks;
            Caption.AnchoredPosition += new Vector2(0f, sinks ? -CaptionSinks : CaptionSinks);
        }
    }
}
