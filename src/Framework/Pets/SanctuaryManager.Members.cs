namespace Veltrix.Pet;

// What pets, their minds, the shop and the displays ask of the sanctuary. These operations only hold their places so far.
public partial class SanctuaryManager
{
    /// <summary>Another pet is the present one.</summary>
    public Action<SanctuaryPet>? OnPetChanged { get; set; }

    /// <summary>No other pet can take the present one's place.</summary>
    public bool pDisablePetSwitch { get; set; }

    /// <summary>Loads a pet's model. It tells the message object "OnPetReady".</summary>
    public static SanctuaryPetItemData? CreatePet(RaisedPetData pdata, Vector3 pos, Quaternion rot, SceneObject? msgObj, string animSet) =>
        CreatePet(UserInfo.pInstance?.UserID ?? "", pdata, pos, rot, msgObj, animSet);

    /// <summary>The same for another player's pet.</summary>
    public static SanctuaryPetItemData? CreatePet(string userID, RaisedPetData pdata, Vector3 pos, Quaternion rot, SceneObject? msgObj, string animSet) => null;

    /// <summary>Shows a pet for a while in place of the present one.</summary>
    public static void LoadTempPet(SanctuaryPet tempPet, bool cacheInstance)
    {
    }

    public static void ResetToActivePet()
    {
    }

    public static void RefreshPetMeter()
    {
    }

    /// <summary>Loads the present pet anew, and tells "OnPetReloaded" with whether there is one.</summary>
    public void ReloadPet(bool resetFollowFlag, SceneObject? msgObj)
    {
    }

    public void CreateCurrentPet(RaisedPetData inData, int inAge, SceneObject? inTakePictureReceiver, bool inSave, RaisedPetSaveEventHandler? callback)
    {
    }

    /// <summary>Lets the pets do as they like, or rest at a place.</summary>
    public void EnableAllPets(bool enable, Transform? marker)
    {
    }

    public void OnPetReady(SanctuaryPet pet)
    {
    }

    public void InitPetMeter()
    {
    }

    /// <summary>Counts points of the present pet.</summary>
    public void AddXP(int inAmount)
    {
    }

    /// <summary>Makes a portrait, and tells the receiver "OnPetPictureDone" with it.</summary>
    public void TakePicture(SceneObject source, SceneObject? inReceiver, bool inSendPicture)
    {
    }

    public void HandleZzzParticles(bool emit, SanctuaryPet pet)
    {
    }

    public bool DoSleepPrompt(SanctuaryPet pet, bool sleepOnly) => false;

    public void DoGrowPrompt(SanctuaryPet pet)
    {
    }

    public void SendPetToBed(SanctuaryPet pet)
    {
    }
}

/// <summary>Loads the model of a pet.</summary>
public partial class SanctuaryPetItemData;
