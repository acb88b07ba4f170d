/*
 * Shows a fraction from 0 to 1 through the image's fill amount if its type is filled, and
 * otherwise through its scale along one axis. Scaling works from the pivot, so Initialize moves
 * that to the edge that stays fixed. Initialize accepts a missing image, but pProgress needs one.
 */
namespace Veltrix.Ui;

/// <summary>The edge from which a bar grows.</summary>
public enum FillDirection
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom,
}

/// <summary>A bar that shows a fraction, by the fill amount of its image or by scaling the image from one edge.</summary>
public class UIProgressBar : UIWidget
{
    public ImageElement? _FillImage;
    public FillDirection _FillDirection;

    public float pProgress
    {
        get
        {
            if (pIsFilledImage)
            {
                return _FillImage!.FillAmount;
            }
            return Math.Clamp(_FillImage!.Transform.LocalScale[pAxis], 0f, 1f);
        }
        set
        {
            float progress = Math.Clamp(value, 0f, 1f);
            if (pIsFilledImage)
            {
                _FillImage!.FillAmount = progress;
                return;
            }
            Vector3 scale = _FillImage!.Transform.LocalScale;
            scale[pAxis] = progress;
            _FillImage.Transform.LocalScale = scale;
        }
    }

    private bool pIsFilledImage => _FillImage!.Type == ImageType.Filled;

    /// <summary>
    /// Index into the scale and pivot vectors: 0 is x, 1 is y.
    /// </summary>
    private int pAxis => _FillDirection is FillDirection.LeftToRight or FillDirection.RightToLeft ? 0 : 1;

    /// <summary>Shows a count and its maximum, such as 3/10.</summary>
    public void ShowCount(int count, int maximum)
    {
        // The cast prevents integer division, so 3 of 10 gives 0.3. With 12 of 10 the setter
        // clamps 1.2 to 1, while the text still reads 12/10.
        pProgress = maximum > 0 ? (float)count / maximum : 0f;
        pText = $"{GameUtilities.FormatNumber(count)}/{GameUtilities.FormatNumber(maximum)}";
    }

    public override void Initialize(UI? parentUI, UIWidget? parentWidget)
    {
        base.Initialize(parentUI, parentWidget);
        if (_FillImage == null || pIsFilledImage)
        {
            return;
        }
        // The offsets are read before the pivot changes and written back after it, so the image
        // keeps its edges.
        var fill = (ElementRect)_FillImage.Transform;
        (Vector2 min, Vector2 max) = (fill.OffsetMin, fill.OffsetMax);
        Vector2 pivot = fill.Pivot;
        pivot[pAxis] = _FillDirection is FillDirection.LeftToRight or FillDirection.BottomToTop ? 0f : 1f;
        fill.Pivot = pivot;
        fill.OffsetMin = min;
        fill.OffsetMax = max;
    }
}
