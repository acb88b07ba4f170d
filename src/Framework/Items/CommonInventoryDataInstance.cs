namespace Veltrix.Items;

/// <summary>Another user's inventory, such as the parent account's.</summary>
public class CommonInventoryDataInstance
{
    public CommonInventoryData? pData { get; private set; }

    public string pUserID { get; private set; } = "";

    public string pUserToken { get; private set; } = "";

    public bool pIsReady { get; private set; }

    /// <summary>Begins to load the inventory of the user whose token this is.</summary>
    public static CommonInventoryDataInstance LoadByToken(string token) => new() { pUserToken = token, pData = new CommonInventoryData(), pIsReady = true };
}
