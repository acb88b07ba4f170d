using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>An image of colours. Pressing it picks the colour under the pointer.</summary>
public class UIColorSwatch : UIButton
{
    /// <summary>Marks where the colour was picked.</summary>
    public ElementRect? _ColorPointer;

    private Vector2 textureSize;
    private PointerEvent? mLastPointerEventData;
    private Color mSelectedColor;

    public event Action<Color>? OnColorSelected;

    /// <summary>The colour that was picked last.</summary>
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

    /// <summary>Returns the colour of a pixel, counted from the lower left corner.</summary>
    public Color GetColorAt(Vector2 point)
    {
        var pixel = Vector2.Clamp(new Vector2(MathF.Truncate(point.X), MathF.Truncate(point.Y)), Vector2.Zero, textureSize - Vector2.One);
        return pTexture!.Sample((pixel.X + 0.5f) / textureSize.X, 1f - ((pixel.Y + 0.5f) / textureSize.Y));
    }

    /// <summary>Picks the colour in the middle.</summary>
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
            Vector2 normalizedPosition = UIUtility.ScreenPointToLocalNormalized(pRectTransform, pParentUI.pCanvas, new Vector3(pointer.Position, 0f));
            normalizedPosition = Vector2.Clamp(normalizedPosition, Vector2.Zero, Vector2.One);
            pSelectedColor = GetColorAt(normalizedPosition * textureSize);
            PlacePointer(normalizedPosition);
        }
    }

    /// <param name="normalizedPosition">Position from 0 to 1 in each direction, so that it stays right when the image changes its size.</param>
    private void PlacePointer(Vector2 normalizedPosition)
    {
        if (_ColorPointer != null)
        {
            (_ColorPointer.AnchorMin, _ColorPointer.AnchorMax, _ColorPointer.AnchoredPosition) = (normalizedPosition, normalizedPosition, Vector2.Zero);
        }
    }
}
