using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>A tap on a bed asks whether the pet shall go to sleep in it, or wake up.</summary>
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
