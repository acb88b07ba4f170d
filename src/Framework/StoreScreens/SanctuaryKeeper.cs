/*
 * Makes display pets from sanctuary data and reports each through a callback. Both CopyPet and
 * MakePet end in Make, which marks the record as not to be saved, remembers who waits for it and
 * starts the creation with this object's owner as an argument. The entry in mAwaited lives until
 * OnPetReady or OnPetFailed removes it. GiveAccessory bypasses all this and writes to the player's
 * real pet.
 */
using Veltrix.Pet;

namespace Veltrix.Store;

/// <summary>Shows pets of the sanctuary. They only look like pets: they have no record that is kept, and no will of their own.</summary>
public class SanctuaryKeeper : Component, IPetKeeper
{
    /// <summary>Who waits for a pet, by the record that it will show.</summary>
    private readonly Dictionary<RaisedPetData, Action<SceneObject?>> mAwaited = [];

    public int? pPetTypeID => SanctuaryManager.pCurPetData?.PetTypeID;

    public bool pIsBaby => SanctuaryManager.pCurPetData?.pStage == RaisedPetStage.BABY;

    public void CopyPet(Action<SceneObject?> whenMade)
    {
        if (SanctuaryManager.pCurPetData is { } own)
        {
            // A new record is built because Make sets pNoSave on it, which must not happen to the
            // player's own record.
            Make(new RaisedPetData(own), whenMade);
        }
        else
        {
            whenMade(null);
        }
    }

    public void MakePet(int petTypeID, bool isGrown, Action<SceneObject?> whenMade)
    {
        // An unknown type is answered with null at once, before any record is made or filed.
        if (SanctuaryData.FindSanctuaryPetTypeInfo(petTypeID) is not { } kind)
        {
            whenMade(null);
            return;
        }
        var pet = RaisedPetData.CreateCustomizedPetData(petTypeID, isGrown ? RaisedPetStage.ADULT : RaisedPetStage.BABY, null, Gender.Male, null, noColorMap: true);
        pet.Name = kind._Name;
        Make(pet, whenMade);
    }

    public void SetAccessory(SceneObject pet, RaisedPetAccType type, SceneObject accessory) => pet.Get<SanctuaryPet>()!.SetAccessory(type, accessory, null);

    public void GiveAccessory(RaisedPetAccType type, ItemData item)
    {
        if (SanctuaryManager.pCurPetData is not { } own)
        {
            return;
        }
        // Only the first texture's name is used; a missing or empty list gives an empty name.
        own.SetAccessory(type, item.AssetName, item.Texture is [var texture, ..] ? texture.TextureName : "", item.ItemID);
        own.SaveData();
        SanctuaryManager.pPendingMMOPetCheck = true;
        SanctuaryPet? pet = SanctuaryManager.pCurPetInstance;
        if (pet != null)
        {
            // A pet in the scene has to be given the changed record before its picture is taken,
            // or the picture would lack the accessory.
            pet.UpdateData(own, noHat: false);
            SanctuaryManager.pInstance!.TakePicture(pet.gameObject, null, true);
            SanctuaryManager.RefreshPetMeter();
        }
    }

    /// <summary>The message that a pet has its looks.</summary>
    public void OnPetReady(SanctuaryPet pet)
    {
        // A pet whose record is not awaited, or was already answered, is ignored and keeps its
        // behaviour.
        if (pet.pData is null || !mAwaited.Remove(pet.pData, out Action<SceneObject?>? whenMade))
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
        // Without age data the factor is 1, so the size stays as created.
        pet.transform.LocalScale *= pet.pCurAgeData?._UiScale ?? 1f;
        whenMade(pet.gameObject);
    }

    /// <summary>The message that there can't be such a pet.</summary>
    public void OnPetFailed(RaisedPetData pet)
    {
        if (mAwaited.Remove(pet, out Action<SceneObject?>? whenMade))
        {
            whenMade(null);
        }
    }

    protected override void OnDestroyed()
    {
        foreach (RaisedPetData pet in mAwaited.Keys)
        {
            pet.AbortCreation();
        }
    }

    private void Make(RaisedPetData record, Action<SceneObject?> whenMade)
    {
        record.pNoSave = true;
        // Filing comes first because the pet is matched to its callback by this record alone.
        mAwaited[record] = whenMade;
        SanctuaryManager.CreatePet(record, Vector3.Zero, Quaternion.Identity, Owner, "");
    }
}
