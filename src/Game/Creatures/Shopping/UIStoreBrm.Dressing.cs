/*
 * Passes the item and its part on to CustomizationManager, and does nothing while there is no
 * instance.
 */
using Brindlemoor.Creatures;

namespace Brindlemoor.Items;

public partial class UIStoreBrm
{
    partial void PutOn(ItemData item, int part)
    {
        if (CustomizationManager.pInstance != null)
        {
            CustomizationManager.pInstance.EquipItemOnActiveWumble(item, part);
        }
    }
}
