/*
 * Removes the hub's state machine by destroying its owner; without an instance nothing happens.
 */
namespace Brindlemoor.GameFlow;

/// <summary>The hub's state machine.</summary>
public partial class StateManager : Singleton<StateManager>
{
    public static void DestroyInstance()
    {
        if (pInstance != null)
        {
            Destroy(pInstance.Owner);
        }
    }
}
