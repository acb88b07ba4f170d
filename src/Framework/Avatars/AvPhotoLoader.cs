using Veltrix.Ui;

namespace Veltrix.Avatars;

public delegate void AvPhotoCallback(Texture? tex, object? inUserData);

/// <summary>Somebody who waits for a player's picture.</summary>
public class AvPhotoLoader
{
    public AvPhotoCallback? _Callback;
    public object? _UserData;

    /// <summary>Where the picture is drawn; none for the camera's own target.</summary>
    public Texture? _DstTexture;

    public AvatarPhotoManager _Manager = null!;
    public string _UserID = "";

    /// <summary>The figure while it is being dressed.</summary>
    public AvatarData.InstanceInfo pAvatarInst { get; set; } = null!;

    /// <summary>How many frames the dressed figure still waits.</summary>
    public int pFrameCounter { get; set; } = 3;

    /// <summary>Takes the picture when the figure is dressed; the answer is whether that is done.</summary>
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
            // Somebody else who has waited for the same figure had it taken.
            picture = picture == null ? _DstTexture : picture;
        }
        _Callback?.Invoke(picture, _UserData);
        return true;
    }
}

/// <summary>Puts a picture on a widget, if that still exists.</summary>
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
