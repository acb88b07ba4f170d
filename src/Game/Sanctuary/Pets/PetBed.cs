using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>Asks whether the pet should go to sleep or wake up, when the bed is tapped.</summary>
public class PetBed : Component
{
    public void OnActivate()
    {
        if (SanctuaryManager.pInstance != null && SanctuaryManager.pCurPetInstance is var pet && pet != null && !pet.pIsMounted)
        {
            SanctuaryManager.pInstance.DoSleepPrompt(pet, sleepOnly: false);
        }
    }
}
