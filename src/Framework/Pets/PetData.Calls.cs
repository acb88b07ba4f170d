namespace Veltrix.Pet;

// The user's pets are loaded once. Whoever waits for them is told by the name of its object, which may have gone by then.
public partial class PetData
{
    private const string CURRENT_LOADED = "OnCurPetDataLoaded", LOADED = "OnPetDataLoaded", SAVED = "OnPetDataSaved";

    private static PetData? mCurPetData;
    private static PetData? mPetData;

    /// <summary>The pet that follows the user is its first.</summary>
    public static PetData? pCurrentPet => mCurPetData;

    public static bool HasCurrentPet() => mCurPetData is not null;

    /// <summary>Tells "OnCurPetDataLoaded" with the pet that follows the user; without one its model has no path.</summary>
    public static void InitCurrent(SceneObject? msgObj)
    {
        if (mCurPetData is null)
        {
            PetService.GetCurrentPetData(WsGetCurEventHandler, NameOf(msgObj));
        }
        else if (msgObj != null)
        {
            msgObj.Send(CURRENT_LOADED, FirstOf(mCurPetData));
        }
    }

    /// <summary>Tells "OnPetDataLoaded" with the adopted pets.</summary>
    public static void InitPets(SceneObject? msgObj)
    {
        if (mPetData is null)
        {
            PetService.GetAdoptedPetData(WsGetEventHandler, NameOf(msgObj));
        }
        else if (msgObj != null)
        {
            msgObj.Send(LOADED, mPetData);
        }
    }

    /// <summary>Lets another pet follow the user, or none.</summary>
    public static void SaveCurrent(PetDataPet? pd)
    {
        if (pd is null)
        {
            mCurPetData = null;
            PetService.DeleteCurrentPetData(WsSetCurEventHandler, null);
            return;
        }
        mCurPetData ??= new PetData();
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

    /// <summary>Tells "OnPetDataSaved" when the adopted pets are saved, or could not be.</summary>
    public static void SavePets(SceneObject? msgObj)
    {
        if (mPetData?.Pet is not { } pets)
        {
            return;
        }
        foreach (PetDataPet pet in pets)
        {
            pet.Dirtiness = Math.Clamp(pet.Dirtiness, LEAST_DIRT, MOST_DIRT);
        }
        PetService.SetAdoptedPetData(mPetData, WsSetEventHandler, msgObj);
    }

    /// <summary>Forgets the user.</summary>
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
        SceneObject? asker = FindAsker(inUserData as string);
        var answer = inObject as PetData;
        mCurPetData = answer?.Pet is null ? null : answer;
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("-----WEB SERVICE CALL GeCurPetData FAILED!!!");
            return;
        }
        if (answer is null)
        {
            VlxDebug.Log("------WEB SERVICE CALL GetCurPetData RETURNED NO DATA!!!");
        }
        if (asker != null)
        {
            asker.Send(CURRENT_LOADED, FirstOf(mCurPetData));
        }
    }

    public static void WsGetEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        SceneObject? asker = FindAsker(inUserData as string);
        mPetData = inObject as PetData;
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("-----WEB SERVICE CALL GeCurPetData FAILED!!!");
            return;
        }
        if (mPetData is null)
        {
            VlxDebug.Log("------WEB SERVICE CALL GetPetData RETURNED NO DATA!!!");
            mPetData = new PetData();
        }
        if (asker != null)
        {
            asker.Send(LOADED, mPetData);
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
        var asker = inUserData as SceneObject;
        if (asker != null)
        {
            asker.Send(SAVED);
        }
    }

    private static PetDataPet FirstOf(PetData? data) => data?.Pet is [var first, ..] ? first : new PetDataPet { Geometry = "" };

    private static string NameOf(SceneObject? asker) => asker == null ? "" : asker.Name;

    private static SceneObject? FindAsker(string? name)
    {
        SceneObject? asker = string.IsNullOrEmpty(name) ? null : Finder.ByName(name);
        if (asker == null && !string.IsNullOrEmpty(name))
        {
            VlxDebug.LogError($"Pet loading notification object [{name}]doesn't exist");
        }
        return asker;
    }
}
