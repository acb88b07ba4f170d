using System.Linq;
using Veltrix.Message;

namespace Veltrix.Accounts;

/// <summary>
/// What the game reads of the parent account, under which a child plays. The product's token is the parent's, and the
/// services' token the player's own; a player without a parent account has one token for both.
/// </summary>
public class ParentData
{
    private static ParentData? mInstance;

    private readonly string mToken = ProductConfig.pToken;
    private CommonInventoryDataInstance? mInventory;
    private UserInfo? mUserInfo;
    private ArrayOfMessageInfo mMessageObject = new();

    public static ParentData? pInstance => mInstance;

    /// <summary>Whether all is there; the parent's record can be missing, when it could not be fetched.</summary>
    public static bool pIsReady => mInstance is { mInventory.pIsReady: true, pUserInfoReady: true };

    public CommonInventoryDataInstance? pInventory => mInventory;

    public UserInfo? pUserInfo => mUserInfo;

    public bool pUserMessageReady { get; private set; }

    public bool pUserInfoReady { get; private set; }

    public ArrayOfMessageInfo GetMessages => mMessageObject;

    /// <summary>Whether the inventory is another user's than the player's: only then do both count together.</summary>
    public bool pHasOwnInventory => !string.Equals(mToken, WebService.pUserToken, StringComparison.OrdinalIgnoreCase);

    /// <summary>Begins to load the parent's side, once for each product token.</summary>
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

    /// <summary>Forgets the parent, also one that is still loading: the next player has another.</summary>
    public static void Reset() => mInstance = null;

    public bool HasItem(int inItemID) => mInventory?.pData?.FindItem(inItemID) is not null;

    public void RemoveMessage(int? inUserMessageQueueID = null)
    {
        if (inUserMessageQueueID is not null)
        {
            mMessageObject = new ArrayOfMessageInfo { MessageInfo = [.. mMessageObject.MessageInfo.Where(message => message.UserMessageQueueID != inUserMessageQueueID)] };
        }
    }

    /// <summary>Whether the parent is old enough; one of unknown age is so only where no age is asked for.</summary>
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
