namespace Veltrix.Accounts;

// Calls that no service of their own has taken in.
public static partial class TempServices
{
    public const string GET_RANK_ATTRIBUTE_DATA = "GetRankAttributeData";

    /// <summary>What the ranks bring with them.</summary>
    public static void GetRankAttributeData(ServiceEventHandler inCallback, object? inUserData) =>
        ServiceCall<ArrayOfRankAttributeData>.Create(WebService.NewRequest(WebService.mItemStoreURL, GET_RANK_ATTRIBUTE_DATA, inCallback, inUserData)).DoGet();
}
