namespace Brindlemoor.Sanctuary;

/// <summary>A framed picture in the world. The frame hangs there when its picture has come; in the template it is off.</summary>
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
