using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>A picture of colours: whoever presses it takes the one under the pointer.</summary>
public class UIColorSwatch : UIButton
{
    /// <summary>Marks where the colour was taken.</summary>
    public ElementRect? _ColorPointer;

    private Vector2 textureSize;
    private PointerEvent? mLastPointerEventData;
    private Color mSelectedColor;

    public event Action<Color>? OnColorSelected;

    /// <summary>The colour that was taken last.</summary>
    public Color pSelectedColor
    {
        get => mSelectedColor;
        private set
        {
            if (mSelectedColor != value)
            {
                mSelectedColor = value;
                OnColorSelected?.Invoke(value);
            }
        }
    }

    /// <summary>The colour of a pixel, counted from the lower left.</summary>
    public Color GetColorAt(Vector2 point)
    {
        var pixel = Vector2.Clamp(new Vector2(MathF.Truncate(point.X), MathF.Truncate(point.Y)), Vector2.Zero, textureSize - Vector2.One);
        return pTexture!.Sample((pixel.X + 0.5f) / textureSize.X, 1f - ((pixel.Y + 0.5f) / textureSize.Y));
    }

    /// <summary>Takes the colour in the middle.</summary>
    public void ResetColor()
    {
        PlacePointer(new Vector2(0.5f));
        pSelectedColor = GetColorAt(textureSize / 2f);
    }

    public override void Initialize(UI? parentUI, UIWidget? parentWidget)
    {
        base.Initialize(parentUI, parentWidget);
        textureSize = new Vector2(pTexture!.Width, pTexture.Height);
        ResetColor();
    }

    public override void OnPointerDown(PointerEvent eventData)
    {
        base.OnPointerDown(eventData);
        if (pInteractableInHierarchy)
        {
            mLastPointerEventData = eventData;
        }
    }

    public override void OnPointerUp(PointerEvent eventData)
    {
        base.OnPointerUp(eventData);
        mLastPointerEventData = null;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mLastPointerEventData is { } pointer && pParentUI != null)
        {
            Vector2 place = UIUtility.ScreenPointToLocalNormalized(pRectTransform, pParentUI.pCanvas, new Vector3(pointer.Position, 0f));
            place = Vector2.Clamp(place, Vector2.Zero, Vector2.One);
            pSelectedColor = GetColorAt(place * textureSize);
            PlacePointer(place);
        }
    }

    /// <param name="place">In shares of the picture, so that it stays right when that changes its size.</param>
    private void PlacePointer(Vector2 place)
    {
        if (_ColorPointer != null)
        {
            (_ColorPointer.AnchorMin, _ColorPointer.AnchorMax, _ColorPointer.AnchoredPosition) = (place, place, Vector2.Zero);
        }
    }
}
