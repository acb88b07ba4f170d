namespace Brindlemoor.Sanctuary;

/// <summary>A framed portrait in the world. It is inactive until its picture has been loaded.</summary>
public class WallPortrait : Component
{
    public SpriteRenderer _Picture;
    public WorldText _Name;

    public void Show(Texture? picture)
    {
        if (this != null && picture != null)
        {
            _Picture.Sprite = new Sprite(picture, new Rect(0f, 0f, picture.Width, picture.Height));
            Owner.IsActive = true;
        }
    }
}
