using System.Globalization;
using System.Linq;

namespace Veltrix.Images;

// The older way to use the same slots: an object receives a message when its image is loaded, and changes are only uploaded by a
// call of UpdateImages.
public partial class ImageData
{
    private const int MAX_IMAGES = 20;

    public static int GetMaxDrawings() => MAX_IMAGES;

    public static int GetMaxPhotos() => MAX_IMAGES;

    public static void Load(string iType, int slotIdx, SceneObject? msgObject) => Load(iType, slotIdx, msgObject, "OnImageLoaded");

    /// <summary>Loads an image and sends the message to the object, with the <see cref="ImageDataInstance"/> as its argument.</summary>
    public static void Load(string iType, int slotIdx, SceneObject? msgObject, string readyMsg)
    {
        ImageDataInstance slot = GetOrMakeSlotData(iType, slotIdx);
        (slot.mMsgObject, slot.mReadyMsg) = (msgObject, readyMsg);
        if (slot.mIsLoaded)
        {
            slot.OnReady();
            return;
        }
        if (!slot.mIsDownLoading)
        {
            (slot.mIconTexture, slot.mDeleteMe, slot.mIsDirty, slot.mIsDownLoading) = (null, false, false, true);
            ImageService.GetImageData(
                iType,
                slotIdx,
                ImageGetEventHandler,
                new ImageUserData { _Type = iType, _Index = slotIdx, _MsgObject = msgObject, pSlot = slot, pSlots = mImageTypeDataMap[iType] });
        }
    }

    /// <summary>Puts an image into a slot, or removes it if null. The next <see cref="UpdateImages(string)"/> sends the change to the server.</summary>
    public static void Save(string iType, int slotIdx, Texture? tex)
    {
        bool isNew = GetSlotData(iType, slotIdx) is null;
        ImageDataInstance slot = GetOrMakeSlotData(iType, slotIdx);
        slot.mIsLoaded = true;
        if (isNew && tex == null)
        {
            ImageService.DeleteImageData(iType, slotIdx, null, null);
            return;
        }
        slot.mDeleteMe = tex == null && slot.mIconTexture != null;
        slot.mIconTexture = tex;
        slot.mIsDirty = true;
    }

    public static ImageDataInstance? GetImage(string iType, int slotIdx) =>
        mImageTypeDataMap.GetValueOrDefault(iType) is { } slots && slotIdx >= 0 && slotIdx < slots.Length ? slots[slotIdx] : null;

    /// <summary>Replaces the data of an image on this device only.</summary>
    public static void SetImage(string iType, int slotIdx, ImageData imagedata)
    {
        var image = new ImageDataInstance();
        image.CopyFrom(imagedata);
        SetImage(iType, slotIdx, image);
        image.mIsDirty = false;
    }

    /// <summary>Replaces a slot's image, or marks it as deleted.</summary>
    public static void SetImage(string iType, int slotIdx, ImageDataInstance? newImage)
    {
        bool isDeleted = newImage is null || (newImage.mIconTexture == null && GetSlotData(iType, slotIdx) is not null);
        newImage ??= new ImageDataInstance();
        if (newImage.mIconTexture != null)
        {
            newImage.mIconTexture.Name = GetImageName(iType, slotIdx);
        }
        (newImage.mDeleteMe, newImage.mType, newImage.mSlotIndex, newImage.mIsDirty, newImage.mIsLoaded) = (isDeleted, iType, slotIdx, true, true);
        mImageTypeDataMap[iType][slotIdx] = newImage;
    }

    public static void UpdateImages(string iType) => UpdateImages(iType, null);

    /// <summary>Sends the changed images to the server. The callback receives whether all were saved; it is not called if there is no image to send.</summary>
    public static void UpdateImages(string iType, OnImageSaved? saveCallback) =>
        SendChanged(mImageTypeDataMap[iType], saveCallback is null ? null : new ImageSavedCallback(saveCallback));

    public static void UpdateImages(ImageDataInstance?[] iData, string iType) => SendChanged(iData, null);

    public static string GetImageName(string iType, int slotIdx) => string.Create(CultureInfo.InvariantCulture, $"{iType}/{slotIdx}");

    /// <summary>Returns the slot index from an image name.</summary>
    public static int GetIndexFromImageName(string iname)
    {
        if (iname.Split('/') is [_, var number, ..]
            && int.TryParse(number, NumberStyles.Integer | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out int slot))
        {
            return slot;
        }
        EngineLog.Error("Wrong string for image index");
        return 0;
    }

    public static ImageDataInstance? FindImage(ImageDataInstance?[]? imageDataArray, string url) =>
        imageDataArray is null ? null : Array.Find(imageDataArray, image => image?.ImageURL == url);

    public static string?[] GetObjectNamesInPhoto(ImageDataInstance pd) => [.. (pd.Decal ?? []).Select(static decal => decal.Name)];

    private static void SendChanged(ImageDataInstance?[] images, ImageSavedCallback? batch)
    {
        foreach (ImageDataInstance slot in images.OfType<ImageDataInstance>().Where(static slot => slot.mIsDirty).ToArray())
        {
            // The server will give the image another URL.
            (slot.mIsLoaded, slot.mIsDirty, slot.pIsMetadataLoaded) = (true, false, false);
            if (slot.mDeleteMe || slot.mIconTexture == null)
            {
                slot.mDeleteMe = false;
                ImageService.DeleteImageData(slot.mType, slot.mSlotIndex, null, null);
                continue;
            }
            if (batch is not null)
            {
                batch.TotalSavingCount++;
            }
            ImageService.SetImageData(slot.mType, slot.mSlotIndex, slot.mIconTexture, CreateUploadData(slot), ImageSetOrDeleteHandler, batch);
        }
    }

    private static void ImageGetEventHandler(string method, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        var request = (ImageUserData)userData!;
        if (!serviceEvent.IsFinal() || !IsCurrent(request))
        {
            return;
        }
        if (serviceEvent == ServiceEvent.ERROR)
        {
            // It isn't marked as loaded, so that the next request tries again.
            request.pSlot!.NotifyTarget();
        }
        else if (result is ImageData record)
        {
            request.pSlot!.CopyFrom(record);
            request.pSlot.pIsMetadataLoaded = true;
            ResourceManager.Load(record.ImageURL, OnTextureReady, inDontDestroy: true, inUserData: request);
        }
        else
        {
            request.pSlot!.OnReady();
        }
    }

    private static void OnTextureReady(string url, ResourceLoadEvent loadEvent, float progress, object? loaded, object? userData)
    {
        var request = (ImageUserData)userData!;
        if (!loadEvent.IsFinal() || !IsCurrent(request))
        {
            return;
        }
        request.pSlot!.mIconTexture = loaded as Texture;
        if (request.pSlot.mIconTexture != null)
        {
            request.pSlot.mIconTexture.Name = GetImageName(request._Type, request._Index);
        }
        request.pSlot.OnReady();
    }

    private static void ImageSetOrDeleteHandler(string method, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        if (serviceEvent.IsFinal() && userData is ImageSavedCallback batch)
        {
            batch.OnSlotSaved(serviceEvent == ServiceEvent.COMPLETE && result is true);
        }
    }
}

/// <summary>Receives whether all images were saved on the server.</summary>
public delegate void OnImageSaved(bool allSaved);

/// <summary>Counts the responses for images that were sent together.</summary>
public class ImageSavedCallback(OnImageSaved callback)
{
    public bool AllImagesSaved = true;
    public int TotalSavingCount;
    public OnImageSaved OnSaveCallback = callback;

    internal void OnSlotSaved(bool isSaved)
    {
        TotalSavingCount--;
        AllImagesSaved &= isSaved;
        if (TotalSavingCount == 0)
        {
            OnSaveCallback(AllImagesSaved);
        }
    }
}
