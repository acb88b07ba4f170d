using System.Globalization;
using System.Linq;

namespace Veltrix.Images;

// The signed-in user's pictures lie in numbered slots, a row of them for each type. Which slots are used is kept among the
// user's pairs, so that nobody has to ask for each.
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

    /// <summary>Makes the slots of a type, and finds out which are used; needed before anything else of that type.</summary>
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

    /// <summary>Forgets the user's pictures, also those kept on the device.</summary>
    public static void Reset()
    {
        mImageTypeDataMap = [];
        mImageTypeOperationListenerMap = [];
        mImageTypesSlotDataLoadPending = [];
        mPairData = null;
        mIsPairDataLoading = false;
        EmptyCache();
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

    /// <summary>The lowest free slot; the number of slots when none is free.</summary>
    public static int GetNextFreeSlotIndex(string type)
    {
        int slots = mImageTypeDataMap[type].Length;
        HashSet<int> used = [.. GetUsedSlots(type)];
        return Enumerable.Range(0, slots).FirstOrDefault(slot => !used.Contains(slot) && GetSlotState(type, slot) == SlotState.FREE, slots);
    }

    /// <summary>The slot of the picture with a place in the row of all; -1 beyond its end.</summary>
    public static int GetSlotIndexFromSequentialIndex(string type, int sequentialIdx) => GetSequence(type) is var row && sequentialIdx >= 0 && sequentialIdx < row.Count ? row[sequentialIdx] : -1;

    /// <summary>A picture's place in the row of all; -1 for an empty slot.</summary>
    public static int GetSequentialIndexFromSlotIndex(string type, int slotIdx) => GetSequence(type).IndexOf(slotIdx);

    private static void PairDataLoaded(PairData? group, object? userData)
    {
        if (!mIsPairDataLoading)
        {
            return;
        }
        mIsPairDataLoading = false;
        mPairData = group;
        if (group is not null)
        {
            List<string> waiting = mImageTypesSlotDataLoadPending;
            mImageTypesSlotDataLoadPending = [];
            waiting.ForEach(LoadSlots);
        }
    }

    private static void LoadSlots(string imageType)
    {
        ImageDataInstance?[] slots = mImageTypeDataMap[imageType];
        foreach (int slot in GetUsedSlots(imageType))
        {
            // Whoever waits for a slot still gets an answer.
            if (slots[slot] is not { pPendingRequests.Count: > 0 })
            {
                slots[slot] = new ImageDataInstance { mType = imageType, mSlotIndex = slot, pSlotState = SlotState.USED, pPreviousSlotState = SlotState.USED };
            }
        }
    }

    /// <summary>The numbers that the list holds, in its order; those of no slot are passed over.</summary>
    private static List<int> GetUsedSlots(string type)
    {
        int slots = mImageTypeDataMap[type].Length;
        return [.. GetStoredSlots(type)
            .Select(static entry => int.TryParse(entry, CultureInfo.InvariantCulture, out int slot) ? slot : -1)
            .Where(slot => slot >= 0 && slot < slots)];
    }

    private static List<string> GetStoredSlots(string type) => [.. (mPairData?.GetStringValue(type, "") ?? "").Split(SLOT_SEPARATOR, StringSplitOptions.RemoveEmptyEntries)];

    /// <summary>The used slots in the order in which they were filled, and then those that are just being filled.</summary>
    private static List<int> GetSequence(string type) =>
        [.. GetUsedSlots(type).Union(Enumerable.Range(0, mImageTypeDataMap[type].Length).Where(slot => GetSlotState(type, slot) == SlotState.SAVE_PENDING))];

    /// <summary>Whether the user is still the one for whom the request was made; the next one has slots of its own.</summary>
    private static bool IsCurrent(ImageUserData request) => request.pSlots == mImageTypeDataMap.GetValueOrDefault(request._Type);

    private static ImageDataInstance? GetSlotData(string type, int slotIdx) => mImageTypeDataMap.GetValueOrDefault(type)?[slotIdx];

    private static ImageDataInstance GetOrMakeSlotData(string type, int slotIdx) =>
        mImageTypeDataMap[type][slotIdx] ??= new ImageDataInstance { mType = type, mSlotIndex = slotIdx };

    /// <summary>Changes a slot; a slot that is now used or free is so on the server's list, too.</summary>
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
