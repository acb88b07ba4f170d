namespace Veltrix.Items;

/// <summary>One entry of the player's inventory.</summary>
public partial class UserItemData
{
    /// <summary>The entry's id; -1 until the server has confirmed it.</summary>
    public int UserInventoryID = -1;
    public int Quantity;
    public int Uses;
    public ItemData Item = new();
    public PairData? UserItemAttributes;
}
