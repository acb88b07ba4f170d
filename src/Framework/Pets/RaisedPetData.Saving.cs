using System.Globalization;
using System.Linq;

namespace Veltrix.Pet;

/// <summary>Receives the result of saving a pet; null if there is no response yet and the request will be repeated.</summary>
public delegate void RaisedPetSaveEventHandler(SetRaisedPetResponse? response);

// A changed pet is marked and saved a moment later. The requests for one pet are sent one after another.
public partial class RaisedPetData
{
    private readonly List<PendingSave> mPendingSaves = [];
    private bool mIsDirty;

    /// <summary>Whether the last request got no response; the pet is then not saved automatically until <see cref="Resume"/> is called.</summary>
    private bool mHasFailed;

    /// <summary>The name that the server has.</summary>
    private string? mConfirmedName;

    public void SaveData()
    {
        if (pNoSave)
        {
            VlxDebug.Log("Pet save disabled");
            return;
        }
        mIsDirty = true;
    }

    /// <summary>Saves unchanged values too, because the server may have older ones.</summary>
    internal void SaveAllValues()
    {
        mChangedAttributeNames.AddRange((Attributes ?? []).Select(static attribute => attribute.Key ?? ""));
        SaveData();
    }

    /// <summary>Saves the first pet of a type that has changed; the next one follows with the next call.</summary>
    public static void FlushSaveCache(int typeID)
    {
        if (pActivePets.TryGetValue(typeID, out RaisedPetData[]? pets))
        {
            RaisedPetData? pet = Array.Find(pets ?? [], IsDue) ?? Array.Find(pReleasedPets.GetValueOrDefault(typeID) ?? [], IsDue);
            pet?.SaveDataReal();
        }

        static bool IsDue(RaisedPetData pet) => pet is { mIsDirty: true, mHasFailed: false, mPendingSaves.Count: 0 };
    }

    /// <summary>Saves all pets that have changed, including those whose last request failed.</summary>
    public static void Resume()
    {
        foreach (RaisedPetData pet in pKnownPets.ToArray())
        {
            pet.mHasFailed = false;
            if (pet.mIsDirty && pet.mPendingSaves.Count == 0)
            {
                pet.SaveDataReal();
            }
        }
    }

    /// <summary>
    /// When the player logs out, passes everything that the server may not have yet to the <see cref="Outbox"/>, as nothing handles
    /// the responses any more. What can't be sent now is sent after the next login. The record can't be saved after this.
    /// </summary>
    private void SaveOnLogOut()
    {
        PendingSave[] unfinishedSaves = [.. mPendingSaves.Where(static pendingSave => !pendingSave.pIsSent || pendingSave.Items is null)];
        mPendingSaves.Clear();
        if (!pNoSave && (mIsDirty || unfinishedSaves.Length > 0))
        {
            mChangedAttributeNames.AddRange(unfinishedSaves.SelectMany(static pendingSave => pendingSave.pAttributeNames));
            mPendingSaves.Add(new PendingSave(null, [.. unfinishedSaves.SelectMany(static pendingSave => pendingSave.Items ?? [])], isMeterAlone: false));
            Send(mPendingSaves[0]);
        }
        pNoSave = true;
    }

    /// <summary>Returns how many of an item are used up by requests without a response. Until there is one, they are still in the inventory.</summary>
    public static int CountReservedItems(int itemID)
    {
        IEnumerable<PendingSave> waitingSaves = pKnownPets.SelectMany(static pet => pet.mPendingSaves).Where(static pendingSave => !pendingSave.pIsSent);
        return PetChanges.CountUsedItems(itemID) + waitingSaves.Sum(pendingSave => PetChanges.CountUsedItems(pendingSave.Items, itemID));
    }

    /// <summary>Saves the pet now, or after the requests that are under way.</summary>
    /// <param name="inInventoryRequest">Items that are used up together with saving.</param>
    /// <param name="savePetMeterAlone">Whether to leave out attributes, colours and skills.</param>
    public void SaveDataReal(RaisedPetSaveEventHandler? callback = null, CommonInventoryRequest[]? inInventoryRequest = null, bool savePetMeterAlone = false)
    {
        if (pNoSave)
        {
            mIsDirty = false;
            VlxDebug.Log("Pet save disabled");
            callback?.Invoke(new SetRaisedPetResponse { RaisedPetSetResult = RaisedPetSetResult.Success });
            return;
        }
        var pendingSave = new PendingSave(callback, inInventoryRequest, savePetMeterAlone);
        // The new request contains everything that these would have sent.
        mPendingSaves.RemoveAll(other => other is { pIsSent: false, pCallback: null, Items: null } && (other.IsMeterAlone || !savePetMeterAlone));
        mPendingSaves.Add(pendingSave);
        if (mPendingSaves.Count == 1)
        {
            Send(pendingSave);
        }
        else if (mPendingSaves[0].pIsUnanswered)
        {
            pendingSave.ReportNoResponse();
        }
    }

    /// <summary>Prepares the record for sending: updates its attributes, and removes those that haven't changed.</summary>
    public void SetupSaveData()
    {
        SetAttrData(HATCH_TIME, FormatDate(pHatchEndTime), DataType.STRING);
        SetAttrData(PRIORITY, pPriority.ToString(CultureInfo.InvariantCulture), DataType.INT);
        SetAttrData(FOOD_EFFECT, GetFoodEffectString(), DataType.STRING);
        SetAttrData(INCUBATOR_ID, pIncubatorID.ToString(CultureInfo.InvariantCulture), DataType.INT);
        SetAttrData(NAME_CUSTOMIZED, pIsNameCustomized.ToString(), DataType.BOOL);
        Attributes = Array.FindAll(Attributes!, attribute => mChangedAttributeNames.Contains(attribute.Key!));
        SyncState();
        DumpData();
    }

    /// <summary>Handles the response to the current request.</summary>
    public void SetPetEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || mPendingSaves is not [{ pIsSent: true } pendingSave, ..])
        {
            return;
        }
        mPendingSaves.RemoveAt(0);
        var response = inObject as SetRaisedPetResponse;
        if (response?.RaisedPetSetResult != RaisedPetSetResult.Success)
        {
            VlxDebug.LogError("Raised Pet data set failed");
            mChangedAttributeNames.AddRange(pendingSave.pAttributeNames);
            // Saves the other changes again, without the items that were refused.
            mIsDirty |= pendingSave is { Items: not null, IsMeterAlone: false };
        }
        mHasFailed = response is null;
        mIsDirty |= mHasFailed;
        if (response is not null)
        {
            UpdateConfirmedName(pendingSave.pName, response, pendingSave.Items);
        }
        if (pendingSave.pCallback is { } callback)
        {
            callback(inEvent == ServiceEvent.ERROR ? new SetRaisedPetResponse() : response);
        }
        else if (response?.RaisedPetSetResult == RaisedPetSetResult.InvalidPetName)
        {
            // Everything else can be saved without the rejected name.
            mIsDirty = true;
        }
        if (mPendingSaves is [{ pIsSent: false } next, ..])
        {
            Send(next);
        }
    }

    /// <summary>
    /// Called when the current request got no response. It is repeated until there is one, but callers no longer have to wait,
    /// including those of later requests.
    /// </summary>
    internal void OnUnanswered()
    {
        mPendingSaves[0].pIsUnanswered = true;
        Array.ForEach(mPendingSaves.ToArray(), static pendingSave => pendingSave.ReportNoResponse());
    }

    /// <summary>Stores the name that the server has now. If the new name or the item that it costs was refused, the pet gets its old name back.</summary>
    /// <param name="name">The name that was sent.</param>
    /// <param name="response">The response of the server.</param>
    /// <param name="items">The items that were to be used up for it.</param>
    internal void UpdateConfirmedName(string? name, SetRaisedPetResponse response, CommonInventoryRequest[]? items)
    {
        if (response.RaisedPetSetResult == RaisedPetSetResult.Success)
        {
            // If no name was sent, the server keeps the old one.
            mConfirmedName = name ?? mConfirmedName;
        }
        else if (Name == name && (response.RaisedPetSetResult == RaisedPetSetResult.InvalidPetName || items is { Length: > 0 }))
        {
            Name = mConfirmedName;
            if (SanctuaryManager.pInstance is var sanctuary && sanctuary != null && sanctuary.pPetMeter != null)
            {
                sanctuary.pPetMeter.SetPetName("");
            }
        }
    }

    /// <summary>
    /// Takes over the values of another record of the same pet, as the server does when saving: null values change nothing, and
    /// attributes are merged by key. The pet's IDs and whether it is selected or released stay as they are.
    /// </summary>
    public void Merge(RaisedPetData change)
    {
        Name = change.Name ?? Name;
        PetTypeID = change.PetTypeID;
        GrowthState = change.GrowthState ?? GrowthState;
        pStage = FindStateByName(GrowthState?.Name);
        ImagePosition = change.ImagePosition ?? ImagePosition;
        Geometry = change.Geometry ?? Geometry;
        Texture = change.Texture ?? Texture;
        Gender = change.Gender;
        Accessories = change.Accessories ?? Accessories;
        Colors = change.Colors ?? Colors;
        Skills = change.Skills ?? Skills;
        States = change.States ?? States;
        if (change.Attributes is { } attributes)
        {
            Attributes = [.. (Attributes ?? []).Where(own => !Array.Exists(attributes, attribute => attribute.Key == own.Key)), .. attributes];
        }
    }

    private void Send(PendingSave pendingSave)
    {
        (pendingSave.pIsSent, pendingSave.pName) = (true, Name);
        (RaisedPetAttribute[]? attributes, RaisedPetColor[]? colors, RaisedPetSkill[]? skills) = (Attributes, Colors, Skills);
        if (pendingSave.IsMeterAlone)
        {
            // Null values are not sent. The real ones are restored below, when the request has been written.
            (Attributes, Colors, Skills) = (null, null, null);
            SyncState();
            DumpData();
        }
        else
        {
            mIsDirty = false;
            SetupSaveData();
            pendingSave.pAttributeNames = [.. mChangedAttributeNames];
            mChangedAttributeNames.Clear();
        }
        string? change = pendingSave.Items is null ? null : PetService.SerializeChange(this, pendingSave.Items);
        if (change is null)
        {
            PetService.SetRaisedPet(this, null, SetPetEventHandler, pendingSave.IsMeterAlone);
        }
        pTextureUpdated = false;
        (Attributes, Colors, Skills) = (attributes ?? Attributes, colors, skills);
        if (change is not null)
        {
            PetChanges.Send(change, this);
        }
    }

    private sealed class PendingSave(RaisedPetSaveEventHandler? callback, CommonInventoryRequest[]? items, bool isMeterAlone)
    {
        /// <summary>Called once with the response.</summary>
        public RaisedPetSaveEventHandler? pCallback { get; set; } = callback;

        public CommonInventoryRequest[]? Items => items;

        public bool IsMeterAlone => isMeterAlone;

        public bool pIsSent { get; set; }

        /// <summary>Whether the first attempt got no response.</summary>
        public bool pIsUnanswered { get; set; }

        /// <summary>The name that was sent.</summary>
        public string? pName { get; set; }

        /// <summary>Names of the attributes that were sent.</summary>
        public string[] pAttributeNames { get; set; } = [];

        /// <summary>Calls the callback with null, because there is no response yet.</summary>
        public void ReportNoResponse()
        {
            RaisedPetSaveEventHandler? waitingCallback = pCallback;
            pCallback = null;
            waitingCallback?.Invoke(null);
        }
    }
}
