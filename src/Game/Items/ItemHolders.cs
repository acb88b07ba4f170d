namespace Brindlemoor.Items;

/// <summary>What the signed-in user owns.</summary>
public static class CommonInventoryData
{
    public static bool pIsReady => true;

    public static void Init()
    {
    }

    public static void Reset()
    {
    }
}

/// <summary>Loads the item stores.</summary>
public static class StoreLoader
{
    public static void Reset()
    {
    }
}
