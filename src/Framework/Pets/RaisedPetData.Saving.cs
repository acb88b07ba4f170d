using System.Globalization;
using System.Linq;

namespace Veltrix.Pet;

/// <summary>Hears how a saving ended; none when there is no answer yet, and the services will be asked again.</summary>
public delegate void RaisedPetSaveEventHandler(SetRaisedPetResponse? response);

// A pet is marked when it has changed, and saved a moment later. Its savings go out one after another.
public partial class RaisedPetData
{
    private readonly List<Saving> mSavings = [];
    private bool mIsDirty;

    /// <summary>The last saving was lost: the next one waits until the services may answer again.</summary>
    private bool mHasFailed;

    /// <summary>The name that the services have.</summary>
    private string? mKeptName;

    public void SaveData()
    {
        if (pNoSave)
        {
            VlxDebug.Log("Pet save disabled");
            return;
        }
        mIsDirty = true;
    }

    /// <summary>Saves also what has not changed, as the services may have something older.</summary>
    internal void SaveWhole()
    {
        mChangedAttributeNames.AddRange((Attributes ?? []).Select(static attribute => attribute.Key ?? ""));
        SaveData();
    }

    /// <summary>Saves the first pet of a kind that has changed; the next one's turn comes with the next call.</summary>
    public static void FlushSaveCache(int typeID)
    {
        if (pActivePets.TryGetValue(typeID, out RaisedPetData[]? pets))
        {
            RaisedPetData? pet = Array.Find(pets ?? [], IsDue) ?? Array.Find(pReleasedPets.GetValueOrDefault(typeID) ?? [], IsDue);
            pet?.SaveDataReal();
        }

        static bool IsDue(RaisedPetData pet) => pet is { mIsDirty: true, mHasFailed: false, mSavings.Count: 0 };
    }

    /// <summary>Saves all pets that have changed, also those with which it has failed.</summary>
    public static void Resume()
    {
        foreach (RaisedPetData pet in pKnownPets.ToArray())
        {
            pet.mHasFailed = false;
            if (pet.mIsDirty && pet.mSavings.Count == 0)
            {
                pet.SaveDataReal();
            }
        }
    }

    /// <summary>
    /// Hands what the services may not have yet to the <see cref="Outbox"/>, since nobody hears their answers any more: what does
    /// not arrive now is sent when the player is back. The record has had its day, whoever still holds it.
    /// </summary>
    private void SaveForGood()
    {
        Saving[] open = [.. mSavings.Where(static saving => !saving.pIsSent || saving.Items is null)];
        mSavings.Clear();
        if (!pNoSave && (mIsDirty || open.Length > 0))
        {
            mChangedAttributeNames.AddRange(open.SelectMany(static saving => saving.pAttributeNames));
            mSavings.Add(new Saving(null, [.. open.SelectMany(static saving => saving.Items ?? [])], isMeterAlone: false));
            Send(mSavings[0]);
        }
        pNoSave = true;
    }

    /// <summary>How many of an item go with savings that are still to be answered. The inventory has them until then.</summary>
    public static int CountPromised(int itemID) =>
        PetChanges.CountItems(itemID) + pKnownPets
            .Sum(pet => pet.mSavings.Where(static saving => !saving.pIsSent).Sum(saving => PetChanges.CountItems(saving.Items, itemID)));

    /// <summary>Saves the pet now, or after its savings under way.</summary>
    /// <param name="inInventoryRequest">Used up together with it.</param>
    /// <param name="savePetMeterAlone">Leaves out attributes, colours and skills.</param>
    public void SaveDataReal(RaisedPetSaveEventHandler? callback = null, CommonInventoryRequest[]? inInventoryRequest = null, bool savePetMeterAlone = false)
    {
        if (pNoSave)
        {
            mIsDirty = false;
            VlxDebug.Log("Pet save disabled");
            callback?.Invoke(new SetRaisedPetResponse { RaisedPetSetResult = RaisedPetSetResult.Success });
            return;
        }
        var saving = new Saving(callback, inInventoryRequest, savePetMeterAlone);
        // This one will have all that is in those.
        mSavings.RemoveAll(other => other is { pIsSent: false, pCallback: null, Items: null } && (other.IsMeterAlone || !savePetMeterAlone));
        mSavings.Add(saving);
        if (mSavings.Count == 1)
        {
            Send(saving);
        }
        else if (mSavings[0].pIsUnanswered)
        {
            saving.LetGo();
        }
    }

    /// <summary>Leaves in the record only what the services need of it: for a pet that is about to be created.</summary>
    public void SetupSaveData()
    {
        SetAttrData(HATCH_TIME, TextOf(pHatchEndTime), DataType.STRING);
        SetAttrData(PRIORITY, pPriority.ToString(CultureInfo.InvariantCulture), DataType.INT);
        SetAttrData(FOOD_EFFECT, GetFoodEffectString(), DataType.STRING);
        SetAttrData(INCUBATOR_ID, pIncubatorID.ToString(CultureInfo.InvariantCulture), DataType.INT);
        SetAttrData(NAME_CUSTOMIZED, pIsNameCustomized.ToString(), DataType.BOOL);
        Attributes = Array.FindAll(Attributes!, attribute => mChangedAttributeNames.Contains(attribute.Key!));
        SyncState();
        DumpData();
    }

    /// <summary>Hears the answer to the saving under way.</summary>
    public void SetPetEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || mSavings is not [{ pIsSent: true } saving, ..])
        {
            return;
        }
        mSavings.RemoveAt(0);
        var response = inObject as SetRaisedPetResponse;
        if (response?.RaisedPetSetResult != RaisedPetSetResult.Success)
        {
            VlxDebug.LogError("Raised Pet data set failed");
            mChangedAttributeNames.AddRange(saving.pAttributeNames);
            // What else has changed is saved without the items that were refused.
            mIsDirty |= saving is { Items: not null, IsMeterAlone: false };
        }
        mHasFailed = response is null;
        mIsDirty |= mHasFailed;
        if (response is not null)
        {
            SettleName(saving.pName, response, saving.Items);
        }
        if (saving.pCallback is { } callback)
        {
            callback(inEvent == ServiceEvent.ERROR ? new SetRaisedPetResponse() : response);
        }
        else if (response?.RaisedPetSetResult == RaisedPetSetResult.InvalidPetName)
        {
            // Everything else can be saved without it.
            mIsDirty = true;
        }
        if (mSavings is [{ pIsSent: false } next, ..])
        {
            Send(next);
        }
    }

    /// <summary>The saving under way goes on until it is answered; nobody has to wait for that, nor for those that come after it.</summary>
    internal void OnUnanswered()
    {
        mSavings[0].pIsUnanswered = true;
        Array.ForEach(mSavings.ToArray(), static saving => saving.LetGo());
    }

    /// <summary>Notes the name that the services have now. The pet gets it back if the new one, or what that costs, was refused.</summary>
    /// <param name="name">The name as it was sent.</param>
    /// <param name="answer">What the services say to it.</param>
    /// <param name="items">What was to be used up for it.</param>
    internal void SettleName(string? name, SetRaisedPetResponse answer, CommonInventoryRequest[]? items)
    {
        if (answer.RaisedPetSetResult == RaisedPetSetResult.Success)
        {
            // Without a name in it, a saving leaves the one that they have.
            mKeptName = name ?? mKeptName;
        }
        else if (Name == name && (answer.RaisedPetSetResult == RaisedPetSetResult.InvalidPetName || items is { Length: > 0 }))
        {
            Name = mKeptName;
            if (SanctuaryManager.pInstance is var sanctuary && sanctuary != null && sanctuary.pPetMeter != null)
            {
                sanctuary.pPetMeter.SetPetName("");
            }
        }
    }

    /// <summary>
    /// Takes over what another record of the pet has, as a saving does: what is absent there stays, and attributes go by their keys.
    /// Who the pet is doesn't change, nor whether it is chosen or released.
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

    private void Send(Saving saving)
    {
        (saving.pIsSent, saving.pName) = (true, Name);
        (RaisedPetAttribute[]? attributes, RaisedPetColor[]? colors, RaisedPetSkill[]? skills) = (Attributes, Colors, Skills);
        if (saving.IsMeterAlone)
        {
            (Attributes, Colors, Skills) = (null, null, null);
            SyncState();
            DumpData();
        }
        else
        {
            mIsDirty = false;
            SetupSaveData();
            saving.pAttributeNames = [.. mChangedAttributeNames];
            mChangedAttributeNames.Clear();
        }
        string? change = saving.Items is null ? null : PetService.DescribeChange(this, saving.Items);
        if (change is null)
        {
            PetService.SetRaisedPet(this, null, SetPetEventHandler, saving.IsMeterAlone);
        }
        pTextureUpdated = false;
        (Attributes, Colors, Skills) = (attributes ?? Attributes, colors, skills);
        if (change is not null)
        {
            PetChanges.Send(change, this);
        }
    }

    private sealed class Saving(RaisedPetSaveEventHandler? callback, CommonInventoryRequest[]? items, bool isMeterAlone)
    {
        /// <summary>Hears the answer, once.</summary>
        public RaisedPetSaveEventHandler? pCallback { get; set; } = callback;

        public CommonInventoryRequest[]? Items => items;

        public bool IsMeterAlone => isMeterAlone;

        public bool pIsSent { get; set; }

        /// <summary>A first try has brought no answer.</summary>
        public bool pIsUnanswered { get; set; }

        /// <summary>The name that went with it.</summary>
        public string? pName { get; set; }

        /// <summary>The attributes that went with it.</summary>
        public string[] pAttributeNames { get; set; } = [];

        /// <summary>Tells whoever waits that there is no answer yet.</summary>
        public void LetGo()
        {
            RaisedPetSaveEventHandler? waiting = pCallback;
            pCallback = null;
            waiting?.Invoke(null);
        }
    }
}
