using System.Linq;

namespace Veltrix.Pet;

/// <summary>Gets pets; none when they could not be asked for.</summary>
/// <param name="ptype">Their kind, -1 without any pet.</param>
public delegate void RaisedPetGetEventHandler(int ptype, RaisedPetData[]? pdata, object? inUserData);

/// <summary>Gets a new pet; none when it could not be made, or not yet.</summary>
public delegate void RaisedPetCreateEventHandler(int ptype, RaisedPetData? pdata, object? inUserData);

public delegate void RaisedPetSelectEventHandler(bool success);

public delegate void RaisedPetReleaseEventHandler(bool success);

// What is asked of the services about the player's pets, and what becomes of the answers.
public partial class RaisedPetData
{
    private const string HATCH_TIME = "HatchTime", PRIORITY = "Priority", FOOD_EFFECT = "FoodEffect", INCUBATOR_ID = "IncubatorID";

    private static RaisedPetSelectEventHandler? mSelectCallback;
    private static RaisedPetReleaseEventHandler? mReleaseCallback;

    private static string pOwnUserID => UserInfo.pInstance?.UserID ?? "";

    /// <summary>Gets the player's pets of a kind that is known, and loads them if need be.</summary>
    public static void GetActivePets(int ptype, RaisedPetGetEventHandler? callback, object? userData) => GetPets(ptype, isActive: true, callback, userData);

    /// <summary>The same for those that the player has released.</summary>
    public static void GetReleasedPets(int ptype, RaisedPetGetEventHandler? callback, object? userData) => GetPets(ptype, isActive: false, callback, userData);

    public static void GetUnselectedPetsByTypes(int[]? ptypes, RaisedPetGetEventHandler? callback, object? userData)
    {
        if (ptypes is not null)
        {
            PetService.GetUnselectedPetsByTypes(pOwnUserID, ptypes, ServiceEventHandler, new RaisedPetGetData(callback, userData));
        }
    }

    /// <summary>Loads the pet that the player has chosen, or the others.</summary>
    public static void GetSelectedRaisedPet(bool selected, RaisedPetGetEventHandler? callback, object? userData) =>
        PetService.GetSelectedRaisedPet(pOwnUserID, selected, ServiceEventHandler, new RaisedPetGetData(callback, userData));

    public static void GetAllActivePets(bool active, RaisedPetGetEventHandler? callback, object? userData) =>
        PetService.GetAllActivePetsByuserId(pOwnUserID, active, ServiceEventHandler, new RaisedPetGetData(callback, userData));

    /// <summary>Gets another player's pets of a kind.</summary>
    public static void GetUserPetData(int ptype, string userID, bool isActive, RaisedPetGetEventHandler? callback, object? userData) =>
        AskForPets(ptype, userID, isActive, new RaisedPetGetData(callback, userData, ptype, mIsMMOUser: true));

    /// <summary>Makes a pet of which only the kind is known.</summary>
    public static void CreateNewPet(int ptype, bool setAsSelectedPet, bool unselectOtherPets, RaisedPetCreateEventHandler? callback, object? userData)
    {
        VlxDebug.Log("New Pet Creating type = " + ptype);
        PetService.CreateRaisedPet(ptype, setAsSelectedPet, unselectOtherPets, ServiceEventHandler, new RaisedPetCreateData(callback, userData, ptype));
    }

    /// <summary>
    /// Makes a pet as it is described, and uses up what it hatches from. Without an answer this is sent until there is one, also in
    /// a later game: the callback gets none then, and whoever asks for the same pet again waits for this one.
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
        NewPets.Fetch(
            PetService.DescribeCreation(ptype, setAsSelectedPet, unselectOtherPets, inData, inInventoryRequest),
            pet => callback?.Invoke(ptype, pet, userData));
    }

    /// <param name="userData">The pet's record, or none.</param>
    public static void SetSelectedPet(int petID, bool unselectOtherPets, RaisedPetSelectEventHandler? callback, object? userData)
    {
        mSelectCallback = callback;
        PetService.SetSelectedPet(petID, unselectOtherPets, ServiceEventHandler, userData);
    }

    /// <summary>Lets the pet go; one at a time.</summary>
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

    /// <summary>Hears all answers about pets but those to savings.</summary>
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
            case RaisedPetGetData asked when inEvent == ServiceEvent.ERROR:
                asked.Answer(asked.mType == 0 ? -1 : asked.mType, null);
                break;
            case RaisedPetGetData asked:
                OnPets(inType, inObject as RaisedPetData[], asked);
                break;
            case RaisedPetCreateData asked:
                TakeNewPet(inObject as RaisedPetData, asked.mType);
                asked.mCallback?.Invoke(asked.mType, inObject as RaisedPetData, asked.mUserData);
                break;
            default:
                OnFlag(inType, inObject is true, inUserData as RaisedPetData);
                break;
        }
    }

    /// <summary>Adds a pet that the services have made to the player's others.</summary>
    internal static void TakeNewPet(RaisedPetData? pet, int ptype)
    {
        if (pet is null)
        {
            VlxDebug.LogError("Failed creating pet data for type:" + ptype);
            return;
        }
        VlxDebug.Log("New Created Pet Data is ready");
        pet.ResolveLoadedData(isactive: true);
        pet.DumpData();
        AppendToActivePet(pet);
    }

    /// <summary>Forgets the player. What has become of the pets is saved, now or when the player is back.</summary>
    public static void SignOut()
    {
        Array.ForEach([.. pKnownPets], static pet => pet.SaveForGood());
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
            AskForPets(ptype, pOwnUserID, isActive, new RaisedPetGetData(callback, userData, ptype));
        }
        else
        {
            callback?.Invoke(ptype, pets, userData);
        }
    }

    private static void AskForPets(int ptype, string userID, bool isActive, RaisedPetGetData asked)
    {
        if (isActive)
        {
            PetService.GetActivePet(userID, ptype, ServiceEventHandler, asked);
        }
        else
        {
            PetService.GetReleasedPet(userID, ptype, ServiceEventHandler, asked);
        }
    }

    private static void OnPets(string type, RaisedPetData[]? pets, RaisedPetGetData asked)
    {
        bool isReleased = type == PetService.GET_RELEASED_RAISED_PET;
        Array.ForEach(pets ?? [], pet => pet.ResolveLoadedData(!isReleased));
        int ptype = asked.mType;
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
            case PetService.GET_ACTIVE_RAISED_PET or PetService.GET_SELECTED_RAISED_PET_BY_TYPE when !asked.mIsMMOUser:
                pActivePets[ptype] = pets;
                if (pets is null)
                {
                    VlxDebug.LogError((type == PetService.GET_ACTIVE_RAISED_PET ? "No pet data  for type:" : "No selected pet data  for type:") + ptype);
                }
                break;
            case PetService.GET_RELEASED_RAISED_PET when !asked.mIsMMOUser:
                pReleasedPets[ptype] = pets;
                break;
        }
        asked.Answer(ptype, pets);

        void Append()
        {
            if (!asked.mIsMMOUser)
            {
                Array.ForEach(pets ?? [], static pet => AppendToActivePet(pet));
            }
        }
    }

    private static void OnFlag(string type, bool isDone, RaisedPetData? pet)
    {
        if (type == PetService.SET_SELECTED_PET)
        {
            if (!isDone)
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
            callback?.Invoke(isDone);
        }
        else if (type == PetService.SET_RAISED_PET_INACTIVE)
        {
            if (!isDone)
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
            callback?.Invoke(isDone);
        }
    }

    /// <summary>Reads what the attributes hold.</summary>
    private void ResolveLoadedData(bool isactive)
    {
        pIsActive = isactive;
        mKeptName = Name;
        PetChanges.Complete(this);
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

    /// <summary>Who has asked for pets.</summary>
    /// <param name="mIsMMOUser">They are another player's.</param>
    private sealed record RaisedPetGetData(RaisedPetGetEventHandler? mCallback, object? mUserData, int mType = 0, bool mIsMMOUser = false)
    {
        public void Answer(int ptype, RaisedPetData[]? pets) => mCallback?.Invoke(ptype, pets, mUserData);
    }

    private sealed record RaisedPetCreateData(RaisedPetCreateEventHandler? mCallback, object? mUserData, int mType);
}
