namespace Veltrix.Images;

/// <summary>An image slot of the logged-in user, with its state on this device.</summary>
public class ImageDataInstance : ImageData
{
    public int mSlotIndex = -1;
    public string mType = "";

    /// <summary>Receives the message <see cref="mReadyMsg"/> when the image is loaded.</summary>
    public SceneObject? mMsgObject;

    public string mReadyMsg = "OnImageLoaded";

    /// <summary>The image, while it is in memory.</summary>
    public Texture? mIconTexture;

    public bool mIsLoaded;
    public bool mIsDownLoading;

    /// <summary>Whether the next <see cref="ImageData.UpdateImages(string)"/> sends it to the server.</summary>
    public bool mIsDirty;

    /// <summary>Whether that call deletes it instead.</summary>
    public bool mDeleteMe;

    public SlotState pSlotState { get; set; }

    /// <summary>The state to which a failed save returns.</summary>
    public SlotState pPreviousSlotState { get; set; }

    /// <summary>Whether the server's data about the image is loaded.</summary>
    public bool pIsMetadataLoaded { get; set; }

    /// <summary>The requests that wait for the slot's current operation; all get its result.</summary>
    public List<ImageUserData> pPendingRequests { get; } = [];

    /// <summary>Marks the image as loaded, or as missing on the server, and notifies the waiting object.</summary>
    public void OnReady()
    {
        mIsLoaded = true;
        NotifyTarget();
    }

    /// <summary>Returns a description of the image for debugging.</summary>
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

/// <summary>A request for an image.</summary>
public class ImageUserData
{
    public int _Index;
    public string _Type = "";
    public SceneObject? _MsgObject;

    public string pURL { get; set; } = "";

    public bool pIsThumbnail { get; init; }

    public Action<ImageResult>? pOnImageProcessed { get; init; }

    /// <summary>The slot's data when the request was made; the slot may have other data by now.</summary>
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

/// <summary>The result of an operation on an image.</summary>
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
