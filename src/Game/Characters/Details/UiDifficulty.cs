using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Shows the stars of a difficulty.</summary>
public class UiDifficulty : UIWidget
{
    public ImageElement? _Stars;

    public void SetStars(Sprite sprite)
    {
        if (_Stars != null)
        {
            SetSprite(_Stars, sprite);
        }
    }
}
