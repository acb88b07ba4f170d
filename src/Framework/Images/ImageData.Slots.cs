using System.Globalization;
using System.Linq;

namespace Veltrix.Images;

// The logged-in user's images are stored in numbered slots for each type. The list of used slots is part of the user's pair data, so
// that the slots needn't be requested one by one.
public partial class ImageData
{
    public const int PAIR_DATA_ID = 15742;
    public const string IMAGE_TYPE_DRAWING = "Drawing";
    public const string IMAGE_TYPE_DRAWING_COLOR = "DrawingColor";

    private const char SLOT_SEPARATOR = '|';

    private static Dictionary<string, ImageDataInstance?[]> mImageTypeDataMap = [];
    private static List<string> mImageTypesSlotDataLoadPending = [];
    private static PairData? mPairData;
    private static bool mIsPairDataLoading;

    /// <summary>Creates the slots of an image type and finds out which are used. Has to be called before anything else for that type.</summary>
    public static void Init(string imageType, int numSlots)
    {
        mImageTypeDataMap.TryAdd(imageType, new ImageDataInstance?[numSlots]);
        if (imageType == IMAGE_TYPE_DRAWING)
        {
            mImageTypeDataMap.TryAdd(IMAGE_TYPE_DRAWING_COLOR, new ImageDataInstance?[numSlots]);
        }
        if (mPairData is not null)
        {
            LoadSlots(imageType);
            return;
        }
        mImageTypesSlotDataLoadPending.Add(imageType);
        if (!mIsPairDataLoading)
        {
            mIsPairDataLoading = true;
            PairData.Load(PAIR_DATA_ID, PairDataLoaded);
        }
    }

    public static bool IsReady(string imageType) => mImageTypeDataMap.ContainsKey(imageType) && mPairData is not null;

    /// <summary>Clears the user's images, also those cached on the device.</summary>
    public static void Reset()
    {
        mImageTypeDataMap = [];
        mImageTypeOperationListenerMap = [];
        mImageTypesSlotDataLoadPending = [];
        mPairData = null;
        mIsPairDataLoading = false;
        ClearCache();
    }

    public static ImageDataInstance?[]? GetImageList(string imageType)
    {
        if (mImageTypeDataMap.TryGetValue(imageType, out ImageDataInstance?[]? slots))
        {
            return slots;
        }
        VlxDebug.LogError("Image array " + imageType + " not found ");
        return null;
    }

    public static SlotState GetSlotState(string type, int slotIdx) => GetSlotData(type, slotIdx)?.pSlotState ?? SlotState.FREE;

    public static int GetSlotCountInState(string type, SlotState state) => mImageTypeDataMap[type].Count(slot => (slot?.pSlotState ?? SlotState.FREE) == state);

    public static int GetSavedImageCount(string type) => GetSlotCountInState(type, SlotState.USED) + GetSlotCountInState(type, SlotState.SAVE_PENDING);

    /// <summary>Returns the first free slot, or the number of slots if none is free.</summary>
    public static int GetNextFreeSlotIndex(string type)
    {
        int slots = mImageTypeDataMap[type].Length;
        HashSet<int> used = [.. GetUsedSlots(type)];
        return Enumerable.Range(0, slots).FirstOrDefault(slot => !used.Contains(slot) && GetSlotState(type, slot) == SlotState.FREE, slots);
    }

    /// <summary>Returns the slot of the image at an index in the list of all images; -1 if there is none.</summary>
    public static int GetSlotIndexFromSequentialIndex(string type, int sequentialIdx) =>
        GetSlotSequence(type) is var sequence && sequentialIdx >= 0 && sequentialIdx < sequence.Count ? sequence[sequentialIdx] : -1;

    /// <summary>Returns an image's index in the list of all images; -1 for an empty slot.</summary>
    public static int GetSequentialIndexFromSlotIndex(string type, int slotIdx) => GetSlotSequence(type).IndexOf(slotIdx);

    private static void PairDataLoaded(PairData? pairData, object? userData)
    {
        if (!mIsPairDataLoading)
        {
            return;
        }
        mIsPairDataLoading = false;
        mPairData = pairData;
        if (pairData is not null)
        {
            List<string> imageTypes = mImageTypesSlotDataLoadPending;
            mImageTypesSlotDataLoadPending = [];
            imageTypes.ForEach(LoadSlots);
        }
    }

    private static void LoadSlots(string imageType)
    {
        ImageDataInstance?[] slots = mImageTypeDataMap[imageType];
        foreach (int slot in GetUsedSlots(imageType))
        {
            // A slot with pending requests is kept, so that their callbacks are still called.
            if (slots[slot] is not { pPendingRequests.Count: > 0 })
            {
                slots[slot] = new ImageDataInstance { mType = imageType, mSlotIndex = slot, pSlotState = SlotState.USED, pPreviousSlotState = SlotState.USED };
            }
        }
    }

    /// <summary>Returns the slot numbers in the stored list, in its order; invalid ones are left out.</summary>
    private static List<int> GetUsedSlots(string type)
    {
        int slots = mImageTypeDataMap[type].Length;
        return [.. GetStoredSlots(type)
            .Select(static entry => int.TryParse(entry, CultureInfo.InvariantCulture, out int slot) ? slot : -1)
            .Where(slot => slot >= 0 && slot < slots)];
    }

    private static List<string> GetStoredSlots(string type) =>
        [.. (mPairData?.GetStringValue(type, "") ?? "").Split(SLOT_SEPARATOR, StringSplitOptions.RemoveEmptyEntries)];

    /// <summary>Returns the used slots in the order in which they were filled, followed by those that are being saved.</summary>
    private static List<int> GetSlotSequence(string type) =>
        [.. GetUsedSlots(type).Union(Enumerable.Range(0, mImageTypeDataMap[type].Length).Where(slot => GetSlotState(type, slot) == SlotState.SAVE_PENDING))];

    /// <summary>Whether the user who made the request is still logged in; another user has other slots.</summary>
    private static bool IsCurrent(ImageUserData request) => request.pSlots == mImageTypeDataMap.GetValueOrDefault(request._Type);

    private static ImageDataInstance? GetSlotData(string type, int slotIdx) => mImageTypeDataMap.GetValueOrDefault(type)?[slotIdx];

    private static ImageDataInstance GetOrMakeSlotData(string type, int slotIdx) =>
        mImageTypeDataMap[type][slotIdx] ??= new ImageDataInstance { mType = type, mSlotIndex = slotIdx };

    /// <summary>Sets the state of a slot. If it is now used or free, the list on the server is updated too.</summary>
    private static void SetSlotState(string type, int slotIdx, SlotState state)
    {
        if (state == SlotState.FREE)
        {
            mImageTypeDataMap[type][slotIdx] = null;
        }
        else
        {
            GetOrMakeSlotData(type, slotIdx).pSlotState = state;
        }
        if (state is SlotState.SAVE_PENDING or SlotState.DELETE_PENDING)
        {
            return;
        }
        // Other entries stay as they are, also those of slots that this device doesn't have.
        List<string> entries = GetStoredSlots(type);
        string entry = slotIdx.ToString(CultureInfo.InvariantCulture);
        if (state == SlotState.FREE)
        {
            entries.RemoveAll(stored => stored == entry);
        }
        else
        {
            GetOrMakeSlotData(type, slotIdx).pPreviousSlotState = SlotState.USED;
            entries = [.. entries.Union([entry])];
        }
        mPairData?.SetValueAndSave(type, string.Concat(entries.Select(static stored => stored + SLOT_SEPARATOR)));
    }

    private static void RevertSlotStateToPrevious(string type, int slotIdx)
    {
        ImageDataInstance slot = GetOrMakeSlotData(type, slotIdx);
        slot.pSlotState = slot.pPreviousSlotState;
    }
}
