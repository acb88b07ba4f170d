/*
 * Turns pet creation that reports by message into callbacks for a preview. CopyPet and MakePet
 * each prepare a data record and hand it to CreatePreviewPet, which files the callback under that
 * record and starts the creation. OnPetReady or OnPetFailed then takes the callback out and calls
 * it with the pet's object or null. AddBoughtAccessory stands apart, as it changes and saves the
 * player's current pet.
 */
using Veltrix.Pet;

namespace Veltrix.Store;

/// <summary>Creates sanctuary pets for a preview. They only look like pets: their data is not saved and they do not act by themselves.</summary>
public class PreviewPetCreator : Component, IPreviewPets
{
    /// <summary>Callbacks that wait for a pet, by the pet's data.</summary>
    private readonly Dictionary<RaisedPetData, Action<SceneObject?>> mPendingCallbacks = [];

    public int? pPetTypeID => SanctuaryManager.pCurPetData?.PetTypeID;

    /// <summary>
    /// Without a current pet the comparison is null against BABY, which gives false.
    /// </summary>
    public bool pIsBaby => SanctuaryManager.pCurPetData?.pStage == RaisedPetStage.BABY;

    public void CopyPet(Action<SceneObject?> onCreated)
    {
        if (SanctuaryManager.pCurPetData is { } currentPet)
        {
            CreatePreviewPet(new RaisedPetData(currentPet), onCreated);
        }
        else
        {
            onCreated(null);
        }
    }

    public void MakePet(int petTypeID, bool isGrown, Action<SceneObject?> onCreated)
    {
        if (SanctuaryData.FindSanctuaryPetTypeInfo(petTypeID) is not { } typeInfo)
        {
            onCreated(null);
            return;
        }
        var pet = RaisedPetData.CreateCustomizedPetData(
            petTypeID, isGrown ? RaisedPetStage.ADULT : RaisedPetStage.BABY, null, Gender.Male, null, noColorMap: true);
        pet.Name = typeInfo._Name;
        CreatePreviewPet(pet, onCreated);
    }

    public void SetAccessory(SceneObject pet, RaisedPetAccType type, SceneObject accessory) => pet.Get<SanctuaryPet>()!.SetAccessory(type, accessory, null);

    public void AddBoughtAccessory(RaisedPetAccType type, ItemData item)
    {
        if (SanctuaryManager.pCurPetData is not { } currentPet)
        {
            return;
        }
        // An item with a null or empty texture list is stored with an empty texture name.
        currentPet.SetAccessory(type, item.AssetName, item.Texture is [var texture, ..] ? texture.TextureName : "", item.ItemID);
        currentPet.SaveData();
        SanctuaryManager.pPendingMMOPetCheck = true;
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        // The data is already saved here, so the purchase is kept even when no pet object exists
        // to be redrawn.
        if (pet != null)
        {
            pet.UpdateData(currentPet, noHat: false);
            SanctuaryManager.pInstance!.TakePicture(pet.gameObject, null, true);
            SanctuaryManager.RefreshPetMeter();
        }
    }

    /// <summary>Called by a message when a pet has been created with its full appearance.</summary>
    public void OnPetReady(SanctuaryPet pet)
    {
        // Removing the entry limits each callback to one call, and pets that were not requested
        // here are left untouched.
        if (pet.pData is null || !mPendingCallbacks.Remove(pet.pData, out Action<SceneObject?>? onCreated))
        {
            return;
        }
        pet.SetFollowAvatar(false);
        pet.pMeterPaused = true;
        pet.SetMoodParticleIgnore(true);
        if (pet.AIActor != null)
        {
            pet.AIActor.Enabled = false;
        }
        pet.SetState(Character_State.idle);
        pet.StopLookAtObject();
        pet.PlayAnimLoop(pet._AnimNameIdle);
        // The scale is multiplied before the callback runs, so PetPreview's own factor comes on
        // top: 0.5 here and 2 there give 1.
        pet.transform.LocalScale *= pet.pCurAgeData?._UiScale ?? 1f;
        onCreated(pet.gameObject);
    }

    /// <summary>Called by a message when a pet cannot be created.</summary>
    public void OnPetFailed(RaisedPetData pet)
    {
        if (mPendingCallbacks.Remove(pet, out Action<SceneObject?>? onCreated))
        {
            onCreated(null);
        }
    }

    protected override void OnDestroyed()
    {
        // Creations still pending are aborted, and their callbacks are not called.
        foreach (RaisedPetData pet in mPendingCallbacks.Keys)
        {
            pet.AbortCreation();
        }
    }

    private void CreatePreviewPet(RaisedPetData record, Action<SceneObject?> onCreated)
    {
        record.pNoSave = true;
        // The callback must be filed before CreatePet, so that a message sent during that call
        // already finds it.
        mPendingCallbacks[record] = onCreated;
        SanctuaryManager.CreatePet(record, Vector3.Zero, Quaternion.Identity, Owner, "");
    }
}
