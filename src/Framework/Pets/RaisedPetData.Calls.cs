using System.Linq;

namespace Veltrix.Pet;

/// <summary>Receives pets; null if the request failed.</summary>
/// <param name="ptype">Type of the pets; -1 if there are none.</param>
public delegate void RaisedPetGetEventHandler(int ptype, RaisedPetData[]? pdata, object? inUserData);

/// <summary>Receives a new pet; null if it could not be created, or if there is no response yet.</summary>
public delegate void RaisedPetCreateEventHandler(int ptype, RaisedPetData? pdata, object? inUserData);

public delegate void RaisedPetSelectEventHandler(bool success);

public delegate void RaisedPetReleaseEventHandler(bool success);

// Requests about the player's pets, and the handling of the responses.
public partial class RaisedPetData
{
    private const string HATCH_TIME = "HatchTime", PRIORITY = "Priority", FOOD_EFFECT = "FoodEffect", INCUBATOR_ID = "IncubatorID";

    private static RaisedPetSelectEventHandler? mSelectCallback;
    private static RaisedPetReleaseEventHandler? mReleaseCallback;

    private static string pOwnUserID => UserInfo.pInstance?.UserID ?? "";

    /// <summary>
    /// Gets the player's pets of a type, and loads them again if <see cref="ResetActivePets"/> has cleared them. For a type that was
    /// never loaded, only logs an error.
    /// </summary>
    public static void GetActivePets(int ptype, RaisedPetGetEventHandler? callback, object? userData) => GetPets(ptype, isActive: true, callback, userData);

    /// <summary>Gets the player's released pets of a type, in the same way.</summary>
    public static void GetReleasedPets(int ptype, RaisedPetGetEventHandler? callback, object? userData) => GetPets(ptype, isActive: false, callback, userData);

    public static void GetUnselectedPetsByTypes(int[]? ptypes, RaisedPetGetEventHandler? callback, object? userData)
    {
        if (ptypes is not null)
        {
            PetService.GetUnselectedPetsByTypes(pOwnUserID, ptypes, ServiceEventHandler, new RaisedPetGetData(callback, userData));
        }
    }

    /// <summary>Loads the pet that the player has selected, or the others.</summary>
    public static void GetSelectedRaisedPet(bool selected, RaisedPetGetEventHandler? callback, object? userData) =>
        PetService.GetSelectedRaisedPet(pOwnUserID, selected, ServiceEventHandler, new RaisedPetGetData(callback, userData));

    public static void GetAllActivePets(bool active, RaisedPetGetEventHandler? callback, object? userData) =>
        PetService.GetAllActivePetsByuserId(pOwnUserID, active, ServiceEventHandler, new RaisedPetGetData(callback, userData));

    /// <summary>Gets another player's pets of a type.</summary>
    public static void GetUserPetData(int ptype, string userID, bool isActive, RaisedPetGetEventHandler? callback, object? userData) =>
        RequestPets(ptype, userID, isActive, new RaisedPetGetData(callback, userData, ptype, mIsMMOUser: true));

    /// <summary>Creates a pet of which only the type is known.</summary>
    public static void CreateNewPet(int ptype, bool setAsSelectedPet, bool unselectOtherPets, RaisedPetCreateEventHandler? callback, object? userData)
    {
        VlxDebug.Log("New Pet Creating type = " + ptype);
        PetService.CreateRaisedPet(ptype, setAsSelectedPet, unselectOtherPets, ServiceEventHandler, new RaisedPetCreateData(callback, userData, ptype));
    }

    /// <summary>
    /// Creates a pet from its data, and uses up the items that it hatches from. If there is no response, the callback gets null, and
    /// the request is repeated until there is one, also in a later session. A second call with the same data waits for the same
    /// request.
    /// </summary>
    public static void CreateNewPet(
        int ptype,
        bool setAsSelectedPet,
        bool unselectOtherPets,
        RaisedPetData inData,
        CommonInventoryRequest[]? inInventoryRequest,
        RaisedPetCreateEventHandler? callback,
        object? userData)
    {
        VlxDebug.Log("New Pet Creating type = " + ptype);
        NewPets.RequestPet(
            PetService.SerializeCreation(ptype, setAsSelectedPet, unselectOtherPets, inData, inInventoryRequest),
            pet => callback?.Invoke(ptype, pet, userData));
    }

    /// <param name="userData">The pet's record, or null.</param>
    public static void SetSelectedPet(int petID, bool unselectOtherPets, RaisedPetSelectEventHandler? callback, object? userData)
    {
        mSelectCallback = callback;
        PetService.SetSelectedPet(petID, unselectOtherPets, ServiceEventHandler, userData);
    }

    /// <summary>Releases the pet. Only one pet can be released at a time.</summary>
    public void ReleasePet(RaisedPetReleaseEventHandler callback)
    {
        if (mReleaseCallback is not null)
        {
            VlxDebug.LogError("Calling Releasing Pet twice");
            return;
        }
        mReleaseCallback = callback;
        PetService.SetRaisedPetInactive(RaisedPetID, ServiceEventHandler, this);
    }

    /// <summary>Handles all responses about pets, except those to requests that save a pet.</summary>
    public static void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError($"!!!{inType} failed!!!!");
        }
        switch (inUserData)
        {
            case RaisedPetGetData request when inEvent == ServiceEvent.ERROR:
                request.InvokeCallback(request.mType == 0 ? -1 : request.mType, null);
                break;
            case RaisedPetGetData request:
                OnPetsLoaded(inType, inObject as RaisedPetData[], request);
                break;
            case RaisedPetCreateData request:
                AddNewPet(inObject as RaisedPetData, request.mType);
                request.mCallback?.Invoke(request.mType, inObject as RaisedPetData, request.mUserData);
                break;
            default:
                OnSelectedOrReleased(inType, inObject is true, inUserData as RaisedPetData);
                break;
        }
    }

    /// <summary>Adds a pet that the server has created to the player's pets.</summary>
    internal static void AddNewPet(RaisedPetData? pet, int ptype)
    {
        if (pet is null)
        {
            VlxDebug.LogError("Failed creating pet data for type:" + ptype);
            return;
        }
        VlxDebug.Log("New Created Pet Data is ready");
        pet.ResolveLoadedData(isActive: true);
        pet.DumpData();
        AppendToActivePet(pet);
    }

    /// <summary>Clears the player's data. Unsaved changes to the pets are sent now, or when the player logs in again.</summary>
    public static void LogOut()
    {
        Array.ForEach([.. pKnownPets], static pet => pet.SaveOnLogOut());
        Reset();
        mSelectCallback = null;
        mReleaseCallback = null;
    }

    private static void GetPets(int ptype, bool isActive, RaisedPetGetEventHandler? callback, object? userData)
    {
        if (!(isActive ? pActivePets : pReleasedPets).TryGetValue(ptype, out RaisedPetData[]? pets))
        {
            VlxDebug.LogError($"Calling {(isActive ? nameof(GetActivePets) : nameof(GetReleasedPets))} again before the first call returns");
        }
        else if (pets is null)
        {
            RequestPets(ptype, pOwnUserID, isActive, new RaisedPetGetData(callback, userData, ptype));
        }
        else
        {
            callback?.Invoke(ptype, pets, userData);
        }
    }

    private static void RequestPets(int ptype, string userID, bool isActive, RaisedPetGetData request)
    {
        if (isActive)
        {
            PetService.GetActivePet(userID, ptype, ServiceEventHandler, request);
        }
        else
        {
            PetService.GetReleasedPet(userID, ptype, ServiceEventHandler, request);
        }
    }

    private static void OnPetsLoaded(string type, RaisedPetData[]? pets, RaisedPetGetData request)
    {
        bool isReleased = type == PetService.GET_RELEASED_RAISED_PET;
        Array.ForEach(pets ?? [], pet => pet.ResolveLoadedData(!isReleased));
        int ptype = request.mType;
        switch (type)
        {
            case PetService.GET_SELECTED_RAISED_PET:
                ptype = pets is [var first, ..] ? first.PetTypeID : -1;
                Append();
                break;
            case PetService.GET_ALL_ACTIVE_PETS_BY_USER_ID:
                ptype = pets?.LastOrDefault(static pet => pet.IsSelected)?.PetTypeID ?? -1;
                Append();
                break;
            case PetService.GET_UNSELECTED_PETS_BY_TYPES:
                Append();
                break;
            case PetService.GET_ACTIVE_RAISED_PET or PetService.GET_SELECTED_RAISED_PET_BY_TYPE when !request.mIsMMOUser:
                pActivePets[ptype] = pets;
                if (pets is null)
                {
                    VlxDebug.LogError((type == PetService.GET_ACTIVE_RAISED_PET ? "No pet data  for type:" : "No selected pet data  for type:") + ptype);
                }
                break;
            case PetService.GET_RELEASED_RAISED_PET when !request.mIsMMOUser:
                pReleasedPets[ptype] = pets;
                break;
        }
        request.InvokeCallback(ptype, pets);

        void Append()
        {
            if (!request.mIsMMOUser)
            {
                Array.ForEach(pets ?? [], static pet => AppendToActivePet(pet));
            }
        }
    }

    private static void OnSelectedOrReleased(string type, bool isSuccessful, RaisedPetData? pet)
    {
        if (type == PetService.SET_SELECTED_PET)
        {
            if (!isSuccessful)
            {
                VlxDebug.LogError("Select Pet failed");
            }
            else
            {
                SetAllPetUnselected();
                if (pet is not null)
                {
                    pet.IsSelected = true;
                }
            }
            RaisedPetSelectEventHandler? callback = mSelectCallback;
            mSelectCallback = null;
            callback?.Invoke(isSuccessful);
        }
        else if (type == PetService.SET_RAISED_PET_INACTIVE)
        {
            if (!isSuccessful)
            {
                VlxDebug.LogError("Release Pet failed");
            }
            else if (pet is not null)
            {
                VlxDebug.Log("Release Pet successful");
                RemoveFromActivePet(pet);
                if (IsReleasedPetDataReady(pet.PetTypeID))
                {
                    AppendToInactivePet(pet);
                }
            }
            RaisedPetReleaseEventHandler? callback = mReleaseCallback;
            mReleaseCallback = null;
            callback?.Invoke(isSuccessful);
        }
    }

    /// <summary>Applies the changes that the server doesn't have yet, and sets the properties that are stored as attributes.</summary>
    private void ResolveLoadedData(bool isActive)
    {
        pIsActive = isActive;
        mConfirmedName = Name;
        PetChanges.ApplyPendingChanges(this);
        pHatchEndTime = StringUtil.Parse(FindAttrData(HATCH_TIME)?.Value, ServerTime.pCurrentTime);
        pPriority = StringUtil.Parse(FindAttrData(PRIORITY)?.Value, 0);
        SplitFoodEffect(FindAttrData(FOOD_EFFECT)?.Value ?? "", FOOD_SEPARATOR, FOOD_KEY_SEPARATOR);
        pIsSleeping = false;
        pIncubatorID = StringUtil.Parse(FindAttrData(INCUBATOR_ID)?.Value, 0);
        pRank = 1;
        pIsNameCustomized = StringUtil.Parse(FindAttrData(NAME_CUSTOMIZED)?.Value, false);
        SetState(FindStateByName(GrowthState?.Name));
        if (pStage == RaisedPetStage.NONE)
        {
            VlxDebug.LogError("pet state is bad = " + GrowthState?.Name);
        }
    }

    /// <summary>The caller's part of a request for pets.</summary>
    /// <param name="mIsMMOUser">Whether the pets belong to another player.</param>
    private sealed record RaisedPetGetData(RaisedPetGetEventHandler? mCallback, object? mUserData, int mType = 0, bool mIsMMOUser = false)
    {
        public void InvokeCallback(int ptype, RaisedPetData[]? pets) => mCallback?.Invoke(ptype, pets, mUserData);
    }

    private sealed record RaisedPetCreateData(RaisedPetCreateEventHandler? mCallback, object? mUserData, int mType);
}
