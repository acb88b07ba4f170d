using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>A wearable item in the menu of the dressing screen.</summary>
public class UIAvatarItemWidget : UIWidget
{
    public TextElement _QuantityText;
    public ImageElement _LockImage;
    public UIWidget _LoadingWidget;

    public bool pIsLoading
    {
        get => _LoadingWidget.pVisible;
        set => _LoadingWidget.pVisible = value;
    }

    public string pQuantityText
    {
        get => _QuantityText.Text;
        set => _QuantityText.Text = value;
    }

    public bool pIsQuantityVisible
    {
        get => _QuantityText.Enabled;
        set => _QuantityText.Enabled = value;
    }

    /// <summary>Whether the lock image covers the item.</summary>
    public bool pIsLocked
    {
        get => _LockImage.Enabled;
        set => _LockImage.Enabled = value;
    }
}
