using System.Linq;
using Veltrix.Profile;

namespace Brindlemoor.Workbench;

/// <summary>
/// Logs in a guest for pages of the workbench that need a player. If a player has come through the login, that player is used and
/// stays logged in. The guest is logged out when the page closes.
/// </summary>
internal static class WorkbenchGuest
{
    private const string NAME = "Workbench";

    private static string mToken = "";

    /// <summary>Identifies the current guest, so that responses for an earlier one are ignored.</summary>
    private static object mSession = new();

    private static bool mIsInGameScene;

    public static bool pIsReady => UserInfo.pIsReady && CommonInventoryData.pIsReady;

    /// <summary>Waits until a player is logged in, or logging in the guest has failed.</summary>
    public static IEnumerator LogIn()
    {
        if (pIsReady || LaunchSettings.pHost.Length == 0)
        {
            yield break;
        }
        yield return Wait.Until(static () => ProductConfig.pIsReady);
        // Removes made-up data first.
        LogOut();
        object session = mSession;
        bool hasResponse = false;
        LoginService.LoginGuest(
            ProductSettings.pInstance!._ProductName,
            NAME,
            "en-US",
            (_, serviceEvent, _, response, _) =>
            {
                hasResponse = serviceEvent.IsFinal();
                if (session == mSession && response is ParentLoginInfo family && family.ChildList?.FirstOrDefault()?.ApiToken is { Length: > 0 } token)
                {
                    LoginManager.pParentInfo = family;
                    mToken = token;
                    WebService.SetToken(token);
                    UserInfo.Init();
                    UserProfile.Init();
                    CommonInventoryData.Init();
                }
            },
            new UserPolicy { TermsAndConditions = true, PrivacyPolicy = true },
            null);
        yield return Wait.Until(() => hasResponse);
        yield return Wait.While(static () => WebService.pUserToken.Length > 0 && !pIsReady && !UserInfo.pHasFailed);
    }

    /// <summary>Loads a scene of the game that needs a player. The guest stays logged in until the workbench is opened again.</summary>
    public static IEnumerator LoadGameScene(string scene)
    {
        yield return LogIn();
        if (pIsReady)
        {
            mIsInGameScene = true;
            ResourceManager.LoadLevel(scene);
        }
    }

    /// <summary>Sets made-up money and items, for pages that need no server. Players who are logged in use their own.</summary>
    public static void SetSampleData(UserGameCurrency money, params UserItemData[] items)
    {
        if (!pIsReady)
        {
            Money.InitDefault();
            Money.SetMoney(money);
            CommonInventoryData.Init(new CommonInventoryData { Item = items });
        }
    }

    /// <summary>Called when the workbench is closed. Logs the guest out, unless <see cref="LoadGameScene"/> has loaded a scene of the game.</summary>
    public static void OnWorkbenchClosed()
    {
        if (!mIsInGameScene)
        {
            LogOut();
        }
    }

    /// <summary>Logs the guest out and removes made-up data. A player who has come through the login stays logged in.</summary>
    public static void LogOut()
    {
        mSession = new object();
        mIsInGameScene = false;
        if (WebService.pUserToken == mToken)
        {
            GameUtilities.Logout(deleteCredential: false);
        }
        mToken = "";
    }
}
