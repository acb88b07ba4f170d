/*
 * Keeps two separate lists in static fields, one for the pet that follows the user and one for the
 * adopted pets, and exchanges them with the server through PetService. InitCurrent and InitPets
 * answer at once from a filled field; otherwise they start a request, whose handler fills the
 * field first and then messages the requester. SaveCurrent changes its list locally before sending
 * it whole, while SavePets needs a list that InitPets has loaded. Reset empties both fields, so
 * that the next Init calls ask the server again.
 */
namespace Veltrix.Pet;

// The user's pets are loaded once. The callers' objects are found by name when the response arrives, as they may have been destroyed
// by then.
public partial class PetData
{
    private const string CURRENT_LOADED = "OnCurPetDataLoaded", LOADED = "OnPetDataLoaded", SAVED = "OnPetDataSaved";

    /// <summary>
    /// Null stands for "not loaded" as well as for "no pet", so InitCurrent makes a new request at
    /// each call for a user without one.
    /// </summary>
    private static PetData? mCurPetData;
    private static PetData? mPetData;

    /// <summary>A list that begins with the pet that follows the user; null if there is none.</summary>
    public static PetData? pCurrentPet => mCurPetData;

    public static bool HasCurrentPet() => mCurPetData is not null;

    /// <summary>Loads the pet that follows the user, and sends it to the object as "OnCurPetDataLoaded". If there is none, its Geometry is empty.</summary>
    public static void InitCurrent(SceneObject? msgObj)
    {
        if (mCurPetData is null)
        {
            PetService.GetCurrentPetData(WsGetCurEventHandler, GetName(msgObj));
        }
        else if (msgObj != null)
        {
            msgObj.Send(CURRENT_LOADED, GetFirstPet(mCurPetData));
        }
    }

    /// <summary>Loads the adopted pets, and sends them to the object as "OnPetDataLoaded".</summary>
    public static void InitPets(SceneObject? msgObj)
    {
        if (mPetData is null)
        {
            PetService.GetAdoptedPetData(WsGetEventHandler, GetName(msgObj));
        }
        else if (msgObj != null)
        {
            msgObj.Send(LOADED, mPetData);
        }
    }

    /// <summary>Saves the pet that follows the user; null for none.</summary>
    public static void SaveCurrent(PetDataPet? pd)
    {
        if (pd is null)
        {
            // The field is cleared without waiting for the server, and the handler only logs an
            // error, so HasCurrentPet turns false even if the deletion fails.
            mCurPetData = null;
            PetService.DeleteCurrentPetData(WsSetCurEventHandler, null);
            return;
        }
        mCurPetData ??= new PetData();
        // Only the first entry is the pet that follows the user. Later entries stay in the list
        // and are sent along with it.
        if (mCurPetData.Pet is { Length: > 0 } pets)
        {
            pets[0] = pd;
        }
        else
        {
            mCurPetData.Pet = [pd];
        }
        PetService.SetCurrentPetData(mCurPetData, WsSetCurEventHandler, null);
    }

    /// <summary>Saves the adopted pets, and sends "OnPetDataSaved" to the object, even if saving failed.</summary>
    public static void SavePets(SceneObject? msgObj)
    {
        // Without a loaded list the method ends here, with neither a request nor a message to the
        // object.
        if (mPetData?.Pet is not { } pets)
        {
            return;
        }
        foreach (PetDataPet pet in pets)
        {
            // This alters the loaded pets themselves, not just what is sent: 0 becomes 0.01 and 1
            // becomes 0.99, while 0.5 stays.
            pet.Dirtiness = Math.Clamp(pet.Dirtiness, MIN_DIRT, MAX_DIRT);
        }
        // The object itself is passed along here, not its name as in the Init methods, so
        // WsSetEventHandler casts it instead of searching for it.
        PetService.SetAdoptedPetData(mPetData, WsSetEventHandler, msgObj);
    }

    /// <summary>Clears the data of the user.</summary>
    public static void Reset()
    {
        mCurPetData = null;
        mPetData = null;
    }

    public static void WsGetCurEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        SceneObject? requester = FindRequester(inUserData as string);
        var response = inObject as PetData;
        // A response without a Pet array counts as no pet. The field is set before the message
        // goes out, so the receiver can already read pCurrentPet, and it is set even if the
        // requester can't be found.
        mCurPetData = response?.Pet is null ? null : response;
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("-----WEB SERVICE CALL GeCurPetData FAILED!!!");
            return;
        }
        if (response is null)
        {
            VlxDebug.Log("------WEB SERVICE CALL GetCurPetData RETURNED NO DATA!!!");
        }
        if (requester != null)
        {
            requester.Send(CURRENT_LOADED, GetFirstPet(mCurPetData));
        }
    }

    public static void WsGetEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        SceneObject? requester = FindRequester(inUserData as string);
        mPetData = inObject as PetData;
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("-----WEB SERVICE CALL GeCurPetData FAILED!!!");
            return;
        }
        if (mPetData is null)
        {
            VlxDebug.Log("------WEB SERVICE CALL GetPetData RETURNED NO DATA!!!");
            // An empty list instead of null lets later InitPets calls answer from memory. Errors
            // have returned above, so they don't pass for an empty result.
            mPetData = new PetData();
        }
        if (requester != null)
        {
            requester.Send(LOADED, mPetData);
        }
    }

    public static void WsSetCurEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("-----WEB SERVICE CALL SetCurrentPet FAILED!!!");
        }
        else if (inEvent == ServiceEvent.COMPLETE && inType == PetService.SET_CURRENT_PET)
        {
            VlxDebug.Log("------WEB SERVICE CALL SetCurrentPet RETURNED completed.");
        }
    }

    public static void WsSetEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("-----WEB SERVICE CALL SetPet FAILED!!!");
        }
        else
        {
            VlxDebug.Log("------WEB SERVICE CALL SetPet RETURNED completed.");
        }
        var requester = inUserData as SceneObject;
        if (requester != null)
        {
            requester.Send(SAVED);
        }
    }

    /// <summary>
    /// A missing list, a missing array and an empty array all lead to the same kind of placeholder,
    /// so the receiver gets a pet object in each case.
    /// </summary>
    private static PetDataPet GetFirstPet(PetData? data) => data?.Pet is [var first, ..] ? first : new PetDataPet { Geometry = "" };

    private static string GetName(SceneObject? requester) => requester == null ? "" : requester.Name;

    /// <summary>
    /// An empty name, which GetName gives for a request without an object, returns null silently;
    /// only a name without a match is logged. An object must keep its name until the response
    /// arrives to be found.
    /// </summary>
    private static SceneObject? FindRequester(string? name)
    {
        SceneObject? requester = string.IsNullOrEmpty(name) ? null : Finder.ByName(name);
        if (requester == null && !string.IsNullOrEmpty(name))
        {
            VlxDebug.LogError($"Pet loading notification object [{name}]doesn't exist");
        }
        return requester;
    }
}
