/*
 * Exposes one icon graphic as a sprite or a texture, depending on its type; the property that
 * doesn't match reads null and ignores writes.
 */
namespace Veltrix.Ui;

/// <summary>A button with an icon.</summary>
public class UIButton : UIWidget
{
    public Graphic? _IconGraphic;

    public Sprite? pIconSprite
    {
        get => _IconGraphic is ImageElement image ? image.Sprite : null;
        set
        {
            if (_IconGraphic is ImageElement image)
            {
                // Goes through SetSprite, so that an effect that ends restores this icon.
                SetSprite(image, value);
            }
        }
    }

    public Texture? pIconTexture
    {
        get => _IconGraphic is RawImageElement image ? image.Texture : null;
        set
        {
            if (_IconGraphic is RawImageElement image)
            {
                image.Texture = value;
            }
        }
    }
}
