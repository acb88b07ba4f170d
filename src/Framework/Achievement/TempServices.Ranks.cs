namespace Veltrix.Accounts;

// Web-service calls that belong to no other service class.
public static partial class TempServices
{
    public const string GET_RANK_ATTRIBUTE_DATA = "GetRankAttributeData";

    /// <summary>Loads the attributes of all ranks.</summary>
    public static void GetRankAttributeData(ServiceEventHandler inCallback, object? inUserData) =>
        ServiceCall<ArrayOfRankAttributeData>.Create(WebService.NewRequest(WebService.mItemStoreURL, GET_RANK_ATTRIBUTE_DATA, inCallback, inUserData)).DoGet();
}
