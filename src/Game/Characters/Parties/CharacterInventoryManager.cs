namespace Brindlemoor.Characters;

/// <summary>The parties of collected characters.</summary>
public partial class CharacterInventoryManager : Singleton<CharacterInventoryManager>
{
    public static bool pIsReady => true;

    public static void DestroyInstance()
    {
        if (pInstance != null)
        {
            Destroy(pInstance.Owner);
        }
    }
}
