using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Creatures;

public partial class CustomizationManager
{
    private static readonly List<int> mUsualCategories = [ItemCategory.PAINT_BRUSH, ItemCategory.BACKGROUND];

    /// <summary>What a creature wears for which nobody has chosen: of each category that it can't do without, the first that the player owns.</summary>
    public static int[] GetDefaultEquipment() =>
        [.. (pInstance == null ? mUsualCategories : pInstance._DefaultCategories).Select(static category => CommonInventoryData.pInstance.GetItems(category)?.FirstOrDefault()?.Item.ItemID).OfType<int>()];
}
