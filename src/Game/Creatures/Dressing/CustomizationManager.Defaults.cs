using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Creatures;

public partial class CustomizationManager
{
    private static readonly List<int> mUsualCategories = [ItemCategory.PAINT_BRUSH, ItemCategory.BACKGROUND];

    /// <summary>Returns the items that a creature wears by default: the first that the player owns of each required category.</summary>
    public static int[] GetDefaultEquipment() =>
        [.. (pInstance == null ? mUsualCategories : pInstance._DefaultCategories)
            .Select(static category => CommonInventoryData.pInstance.GetItems(category)?.FirstOrDefault()?.Item.ItemID)
            .OfType<int>()];
}
