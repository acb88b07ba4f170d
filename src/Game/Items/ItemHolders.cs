namespace Brindlemoor.Items;

/// <summary>What the signed-in user owns.</summary>
public partial class CommonInventoryData
{
    public static bool pIsReady => true;

    public static void Reset()
    {
    }
}

/// <summary>Loads the item stores.</summary>
public static partial class StoreLoader
{
    public static void Reset()
    {
    }
}
