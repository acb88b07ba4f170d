using System.Globalization;
using System.Linq;

namespace Veltrix.Images;

// The older way to the same slots: an object is told by a message that its picture is there, and what was changed goes to
// the server when somebody asks for it.
public partial class ImageData
{
    private const int MOST_IMAGES = 20;

    public static int GetMaxDrawings() => MOST_IMAGES;

    public static int GetMaxPhotos() => MOST_IMAGES;

    public static void Load(string iType, int slotIdx, SceneObject? msgObject) => Load(iType, slotIdx, msgObject, "OnImageLoaded");

    /// <summary>Brings a picture into memory and tells the object, which gets its <see cref="ImageDataInstance"/>.</summary>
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
            ImageService.GetImageData(iType, slotIdx, ImageGetEventHandler, new ImageUserData { _Type = iType, _Index = slotIdx, _MsgObject = msgObject, pSlot = slot, pSlots = mImageTypeDataMap[iType] });
        }
    }

    /// <summary>Puts a picture, or none, into a slot; it goes to the server with the next <see cref="UpdateImages(string)"/>.</summary>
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

    /// <summary>Replaces what is known of a picture, on the device only.</summary>
    public static void SetImage(string iType, int slotIdx, ImageData imagedata)
    {
        var image = new ImageDataInstance();
        image.CopyFrom(imagedata);
        SetImage(iType, slotIdx, image);
        image.mIsDirty = false;
    }

    /// <summary>Replaces a slot's picture, or deletes it.</summary>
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

    /// <summary>Sends what was changed. The callback hears whether all pictures have arrived; without a change it hears nothing.</summary>
    public static void UpdateImages(string iType, OnImageSaved? saveCallback) =>
        SendChanged(mImageTypeDataMap[iType], saveCallback is null ? null : new ImageSavedCallback(saveCallback));

    public static void UpdateImages(ImageDataInstance?[] iData, string iType) => SendChanged(iData, null);

    public static string GetImageName(string iType, int slotIdx) => string.Create(CultureInfo.InvariantCulture, $"{iType}/{slotIdx}");

    /// <summary>The slot that a picture's name tells.</summary>
    public static int GetIndexFromImageName(string iname)
    {
        if (iname.Split('/') is [_, var number, ..] && int.TryParse(number, NumberStyles.Integer | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out int slot))
        {
            return slot;
        }
        EngineLog.Error("Wrong string for image index");
        return 0;
    }

    public static ImageDataInstance? FindImage(ImageDataInstance?[]? imageDataArray, string url) => imageDataArray is null ? null : Array.Find(imageDataArray, image => image?.ImageURL == url);

    public static string?[] GetObjectNamesInPhoto(ImageDataInstance pd) => [.. (pd.Decal ?? []).Select(static decal => decal.Name)];

    private static void SendChanged(ImageDataInstance?[] images, ImageSavedCallback? batch)
    {
        foreach (ImageDataInstance slot in images.OfType<ImageDataInstance>().Where(static slot => slot.mIsDirty).ToArray())
        {
            // The server will give the picture another address.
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
            ImageService.SetImageData(slot.mType, slot.mSlotIndex, slot.mIconTexture, MakeRecord(slot), ImageSetOrDeleteHandler, batch);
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
            // It is not loaded, so that the next request tries again.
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
            batch.OnAnswer(serviceEvent == ServiceEvent.COMPLETE && result is true);
        }
    }
}

/// <summary>Hears whether all pictures have reached the server.</summary>
public delegate void OnImageSaved(bool allSaved);

/// <summary>Counts the answers to the pictures that were sent together.</summary>
public class ImageSavedCallback(OnImageSaved callback)
{
    public bool AllImagesSaved = true;
    public int TotalSavingCount;
    public OnImageSaved OnSaveCallback = callback;

    internal void OnAnswer(bool isSaved)
    {
        TotalSavingCount--;
        AllImagesSaved &= isSaved;
        if (TotalSavingCount == 0)
        {
            OnSaveCallback(AllImagesSaved);
        }
    }
}
