/*
 * Loads one inventory container on request: Init remembers the id and sends the call, and OnLoaded
 * turns the final response into pInstance, which pIsReady checks.
 */
namespace Veltrix.Items;

/// <summary>Another container of the logged-in user's inventory.</summary>
public class UserCommonInventoryData
{
    private int mContainerID;

    public CommonInventoryData? pInstance { get; private set; }

    public bool pIsReady => pInstance is not null;

    /// <summary>Starts loading a container.</summary>
    public void Init(int containerid)
    {
        // Set before the call, because OnLoaded reads it to create the inventory.
        mContainerID = containerid;
        CommonInventoryService.GetCommonInventoryData(containerid, OnLoaded, null);
    }

    private void OnLoaded(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        // Progress events are skipped, so pInstance keeps its previous value until loading ends.
        if (inEvent.IsFinal())
        {
            CommonInventoryData.LogIfFailed(inEvent);
            pInstance = CommonInventoryData.CreateInventory(inObject, mContainerID);
        }
    }
}
