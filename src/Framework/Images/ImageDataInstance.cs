namespace Veltrix.Images;

/// <summary>One of the signed-in user's pictures, as the device knows it.</summary>
public class ImageDataInstance : ImageData
{
    public int mSlotIndex = -1;
    public string mType = "";

    /// <summary>Told when the picture is there, by the message <see cref="mReadyMsg"/>.</summary>
    public SceneObject? mMsgObject;

    public string mReadyMsg = "OnImageLoaded";

    /// <summary>The picture, as long as it is held in memory.</summary>
    public Texture? mIconTexture;

    public bool mIsLoaded;
    public bool mIsDownLoading;

    /// <summary>Is to be sent with the next <see cref="ImageData.UpdateImages(string)"/>.</summary>
    public bool mIsDirty;

    /// <summary>Is to be deleted then.</summary>
    public bool mDeleteMe;

    public SlotState pSlotState { get; set; }

    /// <summary>The state to which a failed save returns.</summary>
    public SlotState pPreviousSlotState { get; set; }

    /// <summary>What the server knows of the picture is known here, too.</summary>
    public bool pIsMetadataLoaded { get; set; }

    /// <summary>Those who wait for the operation that runs on the slot; all get its result.</summary>
    public List<ImageUserData> pPendingRequests { get; } = [];

    /// <summary>Tells whoever waits that the picture is there, or that there is none.</summary>
    public void OnReady()
    {
        mIsLoaded = true;
        NotifyTarget();
    }

    /// <summary>The picture in words, for developers.</summary>
    public string GetDebugString()
    {
        string text = $"ImageData : Slot = {mSlotIndex} type = {mType}\nImgeURL = {ImageURL}\n";
        if (mIconTexture != null)
        {
            text += $"Texture Name : {mIconTexture.Name}  Width = {mIconTexture.Width}\n";
        }
        text += $"Template = {TemplateName}\nBorder = {Border}\n";
        for (int i = 0; i < (Decal?.Length ?? 0); i++)
        {
            ImageDataDecal decal = Decal![i];
            text += $"-- decal[{i}] name = {decal.Name}({decal.Position?.X},{decal.Position?.Y},{decal.Width},{decal.Height})\n";
        }
        return text;
    }

    internal void NotifyTarget()
    {
        mIsDownLoading = false;
        SceneObject? target = mMsgObject;
        mMsgObject = null;
        if (target != null)
        {
            target.Send(mReadyMsg, this);
        }
    }
}

public enum SlotState
{
    FREE,
    USED,
    SAVE_PENDING,
    DELETE_PENDING,
}

/// <summary>Somebody's request for a picture.</summary>
public class ImageUserData
{
    public int _Index;
    public string _Type = "";
    public SceneObject? _MsgObject;

    public string pURL { get; set; } = "";

    public bool pIsThumbnail { get; init; }

    public Action<ImageResult>? pOnImageProcessed { get; init; }

    /// <summary>The picture as it was when the request was made; the slot may hold another one by now.</summary>
    internal ImageDataInstance? pSlot { get; init; }

    /// <summary>The slots of the user who made the request.</summary>
    internal ImageDataInstance?[]? pSlots { get; init; }
}

public enum ImageOperationType
{
    LOAD,
    SAVE,
    DELETE,
}

/// <summary>How an operation on a picture has ended.</summary>
public class ImageResult
{
    public ImageResult(ImageOperationType operation, string type, int slotIndex, string error)
    {
        (pOperationType, pType, pSlotIndex, pError) = (operation, type, slotIndex, error);
    }

    public ImageResult(ImageOperationType operation, string type, int slotIndex, Texture? image = null)
    {
        (pSuccess, pOperationType, pType, pSlotIndex, pImage) = (true, operation, type, slotIndex, image);
    }

    public bool pSuccess { get; }

    public ImageOperationType pOperationType { get; }

    public string pType { get; }

    public int pSlotIndex { get; }

    public Texture? pImage { get; }

    public string pError { get; } = "";
}
