/*
 * Passes the party's first member to the energy manager once both exist, and searches the party
 * for items by ID.
 */
namespace Brindlemoor.Characters;

// The least form of what others build; it goes when theirs comes.
public partial class CharacterInventoryManager
{
    private bool mHasEnergy;

    public bool pPartyEditStatus { get; private set; }

    public bool IsItemInAnyParty(int inID) => Party.Exists(member => member.UserInventoryID == inID);

    protected override void OnFrame()
    {
        // Waits frame by frame for party and manager; the flag then limits this to one call, so a
        // later leader isn't passed on here.
        if (!mHasEnergy && Party.Count > 0 && EnergyManager.pInstance != null)
        {
            mHasEnergy = true;
            EnergyManager.pInstance.InitializeLeaderEnergyData(Party[0]);
        }
    }
}

public partial class CharacterTrainingManager
{
    public UserItemData? pCurrentCharacterItem { get; set; }

    private static void ShowNotEnoughResources() => GameUtilities.DisplayGenericDB("PfUIGenericDB", "There is too little stardust.", "Stardust", null, "OnOK");
}
