/*
 * Fills, places and hides a single tooltip. Both public Show overloads reduce their source to an
 * icon and two texts for the private Show, which converts the screen point and lets Place choose a
 * side. OnInitialize has to run first, because it publishes pInstance and measures the widget for
 * Place. A finger-down event hides the tooltip, so Show must come after the touch that leads to
 * it.
 */
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Tooltip for a board modifier or a power-up. It appears next to the finger and closes at the next touch.</summary>
public partial class UiModifierTooltip : UI
{
    /// <summary>Seconds that a press must last before the tooltip appears.</summary>
    public float _Delay = 0.5f;
    public UIWidget _TooltipWidget;
    public UIWidget _Icon;
    public TextElement _NameText;
    public TextElement _DescriptionText;
    public TextElement? _StatText;

    /// <summary>
    /// Measured once in OnInitialize; Place does not notice a later change of size.
    /// </summary>
    private float mWidgetWidth;
    private float mWidgetHeight;

    public static UiModifierTooltip? pInstance { get; private set; }

    public void Show(ScoringModifierData modifier, Vector2 screenPoint) =>
        Show(modifier._ModifierUseSprite, modifier._Name.GetLocalizedString(), modifier._Description.GetLocalizedString(), screenPoint);

    public void Show(PowerUp powerup, Vector2 screenPoint) =>
        Show(powerup._Icon, powerup._Name, powerup._DescriptionText.GetLocalizedString(), screenPoint);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        pInstance = this;
        mWidgetWidth = _TooltipWidget.pRectTransform.Size.X;
        mWidgetHeight = _TooltipWidget.pRectTransform.Size.Y;
        TouchManager.OnFingerDownEvent += OnFingerDown;
        if (_StatText != null)
        {
            _StatText.Enabled = false;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        TouchManager.OnFingerDownEvent -= OnFingerDown;
        // If another tooltip has taken over pInstance meanwhile, its reference must survive.
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
        }
    }

    private void OnFingerDown(int fingerID, Vector2 position) => pVisible = false;

    private void Show(Sprite? icon, string name, string description, Vector2 screenPoint)
    {
        pVisible = true;
        if (icon != null)
        {
            _Icon.pSprite = icon;
        }
        _NameText.Text = name;
        _DescriptionText.Text = description;
        // Subtracting half the size moves the origin to the centre, as Place expects: in an area
        // of 1000 x 600, (900, 550) becomes (400, 250).
        Place(UIUtility.ScreenToLocalPoint(pRectTransform, pCanvas, new Vector3(screenPoint, 0f)) - (pRectTransform.Size / 2f));
    }

    /// <summary>Opens the tooltip above and to the right of the point if there is room, otherwise below or to the left.</summary>
    private void Place(Vector2 point)
    {
        Vector2 halfSize = pRectTransform.Size / 2f;
        Rect screen = Rect.FromCorners(-halfSize, halfSize);
        Vector2 position = Vector2.Zero;
        // Tests the tooltip's far corner for each side. From (400, 250), a 200 x 100 tooltip would
        // reach (600, 350), (600, 150) or (200, 350), all outside; (200, 150) fits and becomes the
        // position. If no side fits, the position stays zero.
        foreach ((float right, float up) in (ReadOnlySpan<(float, float)>)[(1f, 1f), (1f, -1f), (-1f, 1f), (-1f, -1f)])
        {
            if (screen.Contains(point + new Vector2(right * mWidgetWidth, up * mWidgetHeight)))
            {
                position = point + new Vector2(right < 0f ? -mWidgetWidth : 0f, up < 0f ? -mWidgetHeight : 0f);
                break;
            }
        }
        _TooltipWidget.pAnchoredPosition = new Vector3(position, 0f);
    }
}
