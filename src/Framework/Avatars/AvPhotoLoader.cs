using Veltrix.Ui;

namespace Veltrix.Avatars;

public delegate void AvPhotoCallback(Texture? tex, object? inUserData);

/// <summary>A pending request for a player's picture.</summary>
public class AvPhotoLoader
{
    public AvPhotoCallback? _Callback;
    public object? _UserData;

    /// <summary>Texture that receives the picture; null for the camera's own target.</summary>
    public Texture? _DstTexture;

    public AvatarPhotoManager _Manager = null!;
    public string _UserID = "";

    /// <summary>The figure while it is being dressed.</summary>
    public AvatarData.InstanceInfo pAvatarInst { get; set; } = null!;

    /// <summary>Number of frames to wait after the figure is dressed.</summary>
    public int pFrameCounter { get; set; } = 3;

    /// <summary>Takes the picture once the figure is dressed. Returns whether the request is finished.</summary>
    public bool Update()
    {
        if (!pAvatarInst.pIsReady)
        {
            return false;
        }
        if (pFrameCounter >= 1)
        {
            pFrameCounter--;
            return false;
        }
        if (!_Manager.pPictureCache.TryGetValue(_UserID, out Texture? picture))
        {
            picture = _Manager.TakeAShot(pAvatarInst.mAvatar, _DstTexture, _UserID, isMovingAllowed: true);
            // The figure is gone if another request for the same player has already taken the picture.
            picture = picture == null ? _DstTexture : picture;
        }
        _Callback?.Invoke(picture, _UserData);
        return true;
    }
}

/// <summary>Shows a picture on a widget, if the widget still exists.</summary>
public class AvPhotoSetter(UIWidget item)
{
    private readonly UIWidget mItem = item;

    public void PhotoCallback(Texture? tex, object? inUserData)
    {
        if (mItem != null)
        {
            mItem.pTexture = tex;
        }
    }
}
