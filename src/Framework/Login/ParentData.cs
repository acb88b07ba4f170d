using System.Linq;
using Veltrix.Message;

namespace Veltrix.Accounts;

/// <summary>
/// Data of the parent account to which the player's child account belongs. The token in ProductConfig is the parent's, the one in
/// WebService is the player's; a player without a parent account has one token for both.
/// </summary>
public class ParentData
{
    private static ParentData? mInstance;

    private readonly string mToken = ProductConfig.pToken;
    private CommonInventoryDataInstance? mInventory;
    private UserInfo? mUserInfo;
    private ArrayOfMessageInfo mMessageObject = new();

    public static ParentData? pInstance => mInstance;

    /// <summary>Whether loading has ended. The parent's user data is missing if it could not be loaded.</summary>
    public static bool pIsReady => mInstance is { mInventory.pIsReady: true, pUserInfoReady: true };

    public CommonInventoryDataInstance? pInventory => mInventory;

    public UserInfo? pUserInfo => mUserInfo;

    /// <summary>Whether the parent's messages were received. The game itself never requests them.</summary>
    public bool pUserMessageReady { get; private set; }

    public bool pUserInfoReady { get; private set; }

    public ArrayOfMessageInfo GetMessages => mMessageObject;

    /// <summary>Whether the parent's inventory is not the player's own; only then may the quantities of both be added up.</summary>
    public bool pHasSeparateInventory => !string.Equals(mToken, WebService.pUserToken, StringComparison.OrdinalIgnoreCase);

    /// <summary>Starts loading the parent's data, once for each product token.</summary>
    public static void Init()
    {
        if (mInstance is null || mInstance.mToken != ProductConfig.pToken)
        {
            mInstance = new ParentData();
            mInstance.Load();
        }
    }

    public static void ReInitInventory()
    {
        if (mInstance is not null)
        {
            mInstance.mInventory = CommonInventoryDataInstance.LoadByToken(ProductConfig.pToken);
        }
    }

    /// <summary>Drops the parent's data, also if it is still loading, because the next player has another parent.</summary>
    public static void Reset() => mInstance = null;

    public bool HasItem(int inItemID) => mInventory?.pData?.FindItem(inItemID) is not null;

    public void RemoveMessage(int? inUserMessageQueueID = null)
    {
        if (inUserMessageQueueID is not null)
        {
            mMessageObject = new ArrayOfMessageInfo
            {
                MessageInfo = [.. mMessageObject.MessageInfo.Where(message => message.UserMessageQueueID != inUserMessageQueueID)],
            };
        }
    }

    /// <summary>Whether the parent has reached this age; an unknown age counts as 0.</summary>
    public bool IsAgeEligible(int eligibleAge) => (mUserInfo?.Age ?? 0) >= eligibleAge;

    public void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inType == TempServices.GET_USER_MESSAGE_QUEUE)
        {
            pUserMessageReady = true;
            mMessageObject = inObject as ArrayOfMessageInfo ?? mMessageObject;
        }
        else if (inType == TempServices.GET_USERINFO_BY_TOKEN)
        {
            pUserInfoReady = true;
            mUserInfo = inObject as UserInfo;
        }
    }

    private void Load()
    {
        mInventory = CommonInventoryDataInstance.LoadByToken(mToken);
        if (string.Equals(mToken, UserInfo.pUserToken, StringComparison.OrdinalIgnoreCase) && UserInfo.pIsReady)
        {
            mUserInfo = UserInfo.pInstance;
            pUserInfoReady = true;
            return;
        }
        string userToken = WebService.pUserToken;
        WebService.SetToken(mToken);
        TempServices.GetUserInfoByApiToken(ServiceEventHandler, null);
        WebService.SetToken(userToken);
    }
}
