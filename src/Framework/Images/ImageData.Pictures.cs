/*
 * Serves images from memory, the device cache or the server, and stores or deletes them there. A
 * public method queues an ImageUserData in the slot's pPendingRequests; the first one in the queue
 * starts the web call, whose handler updates slot and cache. Finish then empties the queue and
 * gives one result to the waiting callbacks and the type's listeners. A load may take two steps,
 * GetImageData for the URL and then a download if the cache has no match. Init has to create a
 * type's slots before a save.
 */
namespace Veltrix.Images;

// Loads, saves and deletes images. Only one operation at a time runs on a slot; requests that join it get its result.
public partial class ImageData
{
    /// <summary>
    /// Listeners by image type, in the order they were added. Reset replaces the whole map, so they
    /// have to be added again afterwards.
    /// </summary>
    private static Dictionary<string, List<Action<ImageResult>>> mImageTypeOperationListenerMap = [];

    public static void LoadImage(string type, int slotIdx, Action<ImageResult> onImageLoaded) => LoadPicture(type, slotIdx, isThumbnail: false, onImageLoaded);

    public static void LoadThumbnail(string type, int slotIdx, Action<ImageResult> onImageLoaded) =>
        LoadPicture(type, slotIdx, isThumbnail: true, onImageLoaded);

    /// <summary>
    /// Refuses to start while any request waits on the slot, a load or delete included. That
    /// refusal goes to the caller's callback only, not through Report, so listeners don't hear of
    /// it.
    /// </summary>
    public static void SaveImage(string type, int slotIdx, Texture image, Action<ImageResult> onImageSaved)
    {
        ImageDataInstance slot = GetOrMakeSlotData(type, slotIdx);
        if (slot.pPendingRequests.Count > 0)
        {
            onImageSaved(new ImageResult(ImageOperationType.SAVE, type, slotIdx, "There is already a pending save operation on this slot"));
            return;
        }
        ImageUserData request = AddPendingRequest(slot, isThumbnail: false, onImageSaved);
        // The URL in the slot belongs to the previous image, so a later load has to ask the server
        // again.
        slot.pIsMetadataLoaded = false;
        // While the upload runs, LoadPicture answers from this texture instead of joining the
        // queue.
        slot.mIconTexture = image;
        SetSlotState(type, slotIdx, SlotState.SAVE_PENDING);
        ImageService.SetImageData(type, slotIdx, image, CreateUploadData(slot), SetImageDataWsHandler, request);
    }

    /// <summary>
    /// An empty slot counts as already deleted: the callback gets a success at once, and listeners
    /// are not told.
    /// </summary>
    public static void DeleteImage(string type, int slotIdx, Action<ImageResult> onImageDeleted)
    {
        if (GetSlotData(type, slotIdx) is not { pSlotState: not SlotState.FREE } slot)
        {
            onImageDeleted(new ImageResult(ImageOperationType.DELETE, type, slotIdx));
            return;
        }
        ImageUserData request = AddPendingRequest(slot, isThumbnail: false, onImageDeleted);
        // Only a request that finds the queue empty starts a delete. Otherwise it receives the
        // result of the operation already running, so its pOperationType can be LOAD or SAVE.
        if (slot.pPendingRequests.Count == 1)
        {
            SetSlotState(type, slotIdx, SlotState.DELETE_PENDING);
            ImageService.DeleteImageData(type, slotIdx, DeleteImageDataWsHandler, request);
        }
    }

    /// <summary>Adds a listener that receives the result of every operation on a type's images.</summary>
    public static void AddImageOperationListener(string type, Action<ImageResult> listener)
    {
        if (!mImageTypeOperationListenerMap.TryGetValue(type, out List<Action<ImageResult>>? listeners))
        {
            mImageTypeOperationListenerMap[type] = listeners = [];
        }
        listeners.Add(listener);
    }

    /// <summary>
    /// Removes one entry, so a listener that was added twice is still called once per result. An
    /// unknown type or listener has no effect.
    /// </summary>
    public static void RemoveImageOperationListener(string type, Action<ImageResult> listener) =>
        mImageTypeOperationListenerMap.GetValueOrDefault(type)?.Remove(listener);

    /// <summary>Copies the server's data of an image into a slot.</summary>
    public static void CopyImageMetadata(string type, int slotIdx, ImageData copyFrom)
    {
        ImageDataInstance slot = GetOrMakeSlotData(type, slotIdx);
        slot.CopyFrom(copyFrom);
        // With this flag set, the next load skips GetImageData and goes straight to the cache or
        // download with the copied URL.
        slot.pIsMetadataLoaded = true;
    }

    private static void LoadPicture(string type, int slotIdx, bool isThumbnail, Action<ImageResult> callback)
    {
        // A slot without data holds no image; this is reported as a successful load with a null
        // pImage, not as an error.
        if (GetSlotData(type, slotIdx) is not { } slot)
        {
            Report(new ImageResult(ImageOperationType.LOAD, type, slotIdx), callback);
            return;
        }
        Texture? image = slot.mIconTexture;
        if (slot.pSlotState == SlotState.SAVE_PENDING && image != null)
        {
            // The callbacks that wait for the upload are called later.
            Report(new ImageResult(ImageOperationType.LOAD, type, slotIdx, isThumbnail ? CreateThumbnail(image) : image), callback);
            return;
        }
        ImageUserData request = AddPendingRequest(slot, isThumbnail, callback);
        // An earlier request is already running on the slot, and its Finish will call this
        // callback too.
        if (slot.pPendingRequests.Count > 1)
        {
            return;
        }
        // Slots that LoadSlots creates from the stored list have no URL yet, so their first load
        // begins with the server's data.
        if (!slot.pIsMetadataLoaded)
        {
            ImageService.GetImageData(type, slotIdx, GetImageDataWsHandler, request);
        }
        else if (!FinishFromCache(request, slot.ImageURL))
        {
            Download(request);
        }
    }

    /// <summary>
    /// Ties the request to the current slot object and slot array. SetSlotState removes a freed
    /// slot from the array, but Finish still reaches its queue through pSlot. IsCurrent compares
    /// pSlots with the array now in the map, which is a different one after Reset, so replies for
    /// the earlier user are dropped.
    /// </summary>
    private static ImageUserData AddPendingRequest(ImageDataInstance slot, bool isThumbnail, Action<ImageResult> callback)
    {
        var request = new ImageUserData
        {
            _Type = slot.mType,
            _Index = slot.mSlotIndex,
            pIsThumbnail = isThumbnail,
            pOnImageProcessed = callback,
            pSlot = slot,
            pSlots = mImageTypeDataMap[slot.mType],
        };
        slot.pPendingRequests.Add(request);
        return request;
    }

    private static bool FinishFromCache(ImageUserData request, string url)
    {
        // Set before the lookup because after a miss the caller passes the same request to
        // Download, which reads pURL.
        request.pURL = url;
        Texture? cachedImage = GetCachedImage(GetImageFilename(request._Type, request._Index, url), request.pIsThumbnail);
        if (cachedImage == null)
        {
            return false;
        }
        FinishLoading(request, cachedImage);
        return true;
    }

    private static void Download(ImageUserData request) => ResourceManager.Load(request.pURL, ImageLoadHandler, inUserData: request);

    private static void GetImageDataWsHandler(string method, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        var request = (ImageUserData)userData!;
        if (!serviceEvent.IsFinal() || !IsCurrent(request))
        {
            return;
        }
        if (serviceEvent == ServiceEvent.ERROR)
        {
            Fail(request, ImageOperationType.LOAD, "Failed to load image from the server");
        }
        else if (result is not ImageData record)
        {
            // The server has no image here, so the slot is also taken off the stored list. The
            // load still succeeds, with a null image.
            SetSlotState(request._Type, request._Index, SlotState.FREE);
            FinishLoading(request, null);
        }
        else
        {
            CopyImageMetadata(request._Type, request._Index, record);
            SetSlotState(request._Type, request._Index, SlotState.USED);
            if (!FinishFromCache(request, record.ImageURL))
            {
                // Nothing is cached for the new URL, so what the slot still has in the cache is
                // removed before the download adds the current image.
                DeleteCachedImage(request._Type, request._Index);
                Download(request);
            }
        }
    }

    private static void ImageLoadHandler(string url, ResourceLoadEvent loadEvent, float progress, object? loaded, object? userData)
    {
        var request = (ImageUserData)userData!;
        if (!loadEvent.IsFinal())
        {
            return;
        }
        var download = loaded as Texture;
        if (download != null && IsCurrent(request))
        {
            // The download is unloaded below, together with its texture.
            Texture image = new(download.Width, download.Height, (byte[])download.Pixels.Clone(), download.Name);
            Texture thumbnail = CreateThumbnail(image);
            CacheImage(GetImageFilename(request._Type, request._Index, request.pURL), image, thumbnail);
            // Both sizes go to the cache, but the callbacks receive just one, so the other is
            // destroyed once it has been cached.
            Destroy(request.pIsThumbnail ? image : thumbnail);
            FinishLoading(request, request.pIsThumbnail ? thumbnail : image);
        }
        else if (IsCurrent(request))
        {
            Fail(request, ImageOperationType.LOAD, "Could not load image from " + request.pURL);
        }
        // Runs for outdated requests as well, since their download also has to be released. It
        // comes after the pixels are cloned.
        if (loadEvent == ResourceLoadEvent.COMPLETE)
        {
            ResourceManager.Unload(url);
        }
    }

    private static void SetImageDataWsHandler(string method, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        var request = (ImageUserData)userData!;
        if (!serviceEvent.IsFinal() || !IsCurrent(request))
        {
            return;
        }
        ImageDataInstance slot = request.pSlot!;
        Texture image = slot.mIconTexture!;
        // Ends the shortcut in LoadPicture; from here on loads use the cache or the server. The
        // local variable keeps the image for caching.
        slot.mIconTexture = null;
        // A call that completes with a result other than true counts as a failed save, just like
        // an error.
        if (serviceEvent == ServiceEvent.COMPLETE && result is true)
        {
            DeleteCachedImage(request._Type, request._Index);
            Texture thumbnail = CreateThumbnail(image);
            // The new URL isn't known yet, so the image is cached under a name made without one;
            // GetUploadedImageDataWsHandler renames it later.
            CacheImage(GetImageFilename(request._Type, request._Index, null), image, thumbnail);
            Destroy(thumbnail);
            SetSlotState(request._Type, request._Index, SlotState.USED);
            slot.pIsMetadataLoaded = false;
            // This call reuses the request but isn't in the queue, so the save is reported without
            // waiting for it, and the slot can take new operations meanwhile.
            ImageService.GetImageData(request._Type, request._Index, GetUploadedImageDataWsHandler, request);
            Finish(request, new ImageResult(ImageOperationType.SAVE, request._Type, request._Index));
        }
        else
        {
            // A slot that was empty before the save returns to FREE, one that held an image to
            // USED. The stored list was not changed by SAVE_PENDING, so it needs no repair.
            RevertSlotStateToPrevious(request._Type, request._Index);
            Fail(request, ImageOperationType.SAVE, "Image Save failed");
        }
        ResourceManager.UnloadUnusedAssets(canGCCollect: true);
    }

    /// <summary>Stores the URL that the server has given the new image.</summary>
    private static void GetUploadedImageDataWsHandler(string method, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        var request = (ImageUserData)userData!;
        // If no record arrives, pIsMetadataLoaded stays false and the next load asks for the data
        // again.
        if (result is ImageData record && IsCurrent(request))
        {
            CopyImageMetadata(request._Type, request._Index, record);
            request.pURL = record.ImageURL;
            RenameTimeStampPendingImage(request._Type, request._Index, GetTimeStampFromURL(record.ImageURL));
        }
    }

    private static void DeleteImageDataWsHandler(string method, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        var request = (ImageUserData)userData!;
        if (!serviceEvent.IsFinal() || !IsCurrent(request))
        {
            return;
        }
        if (serviceEvent == ServiceEvent.ERROR)
        {
            Fail(request, ImageOperationType.DELETE, "Image Delete failed");
            return;
        }
        DeleteCachedImage(request._Type, request._Index);
        SetSlotState(request._Type, request._Index, SlotState.FREE);
        // The slot is freed first, so a callback that reads its state or saves a new image finds
        // it empty.
        Finish(request, new ImageResult(ImageOperationType.DELETE, request._Type, request._Index));
    }

    private static void FinishLoading(ImageUserData request, Texture? image) =>
        Finish(request, new ImageResult(ImageOperationType.LOAD, request._Type, request._Index, image));

    private static void Fail(ImageUserData request, ImageOperationType operation, string error) =>
        Finish(request, new ImageResult(operation, request._Type, request._Index, error));

    /// <summary>Passes the result to all requests that wait for the slot. The list is cleared first, because a callback may start a new operation.</summary>
    private static void Finish(ImageUserData request, ImageResult result)
    {
        ImageUserData[] requests = [.. request.pSlot!.pPendingRequests];
        request.pSlot.pPendingRequests.Clear();
        Report(result, Array.ConvertAll(requests, static pendingRequest => pendingRequest.pOnImageProcessed));
    }

    /// <summary>
    /// Calls the callbacks first, then each listener once: with three joined requests, three
    /// callbacks run but a listener gets a single call. The listeners are copied to an array so
    /// that one may add or remove listeners while it is called.
    /// </summary>
    private static void Report(ImageResult result, params Action<ImageResult>?[] callbacks)
    {
        foreach (Action<ImageResult>? callback in callbacks)
        {
            callback?.Invoke(result);
        }
        foreach (Action<ImageResult> listener in mImageTypeOperationListenerMap.GetValueOrDefault(result.pType)?.ToArray() ?? [])
        {
            listener(result);
        }
    }

    /// <summary>Creates the image data that is sent to the server.</summary>
    private static ImageData CreateUploadData(ImageDataInstance slot)
    {
        // A plain ImageData rather than the slot itself, so that local fields such as mIconTexture
        // and the pending requests aren't sent.
        var record = new ImageData();
        record.CopyFrom(slot);
        record.ImageURL = "";
        record.TemplateName = string.IsNullOrEmpty(slot.TemplateName) ? "T" : slot.TemplateName;
        return record;
    }

    /// <summary>
    /// Copies the server's fields only, leaving a slot's index, type and state alone. The Decal
    /// array is shared with the source, not cloned. A new server field has to be added to both
    /// tuples, in the same position.
    /// </summary>
    private void CopyFrom(ImageData source) =>
        (ImageURL, TemplateName, SubType, PhotoFrame, PhotoFrameMask, Border, Decal) =
            (source.ImageURL, source.TemplateName, source.SubType, source.PhotoFrame, source.PhotoFrameMask, source.Border, source.Decal);
}
