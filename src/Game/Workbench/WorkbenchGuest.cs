using System.Linq;
using Veltrix.Profile;

namespace Brindlemoor.Workbench;

/// <summary>
/// Signs in a guest of the workbench's own, for pages that need a player. Who has come through the login is one already, and
/// stays as it is. The workbench signs its guest out when the page is closed.
/// </summary>
internal static class WorkbenchGuest
{
    private const string NAME = "Workbench";

    private static string mToken = "";

    /// <summary>One guest's visit; an answer to an earlier one's is let go.</summary>
    private static object mVisit = new();

    private static bool mIsAway;

    public static bool pIsReady => UserInfo.pIsReady && CommonInventoryData.pIsReady;

    /// <summary>Goes on until somebody is there, or the services have failed to bring the guest.</summary>
    public static IEnumerator SignIn()
    {
        if (pIsReady || LaunchSettings.pHost.Length == 0)
        {
            yield break;
        }
        yield return Wait.Until(static () => ProductConfig.pIsReady);
        // What was made up makes room.
        SignOut();
        object visit = mVisit;
        bool isAnswered = false;
        LoginService.LoginGuest(
            ProductSettings.pInstance!._ProductName,
            NAME,
            "en-US",
            (_, serviceEvent, _, answer, _) =>
            {
                isAnswered = serviceEvent.IsFinal();
                if (visit == mVisit && answer is ParentLoginInfo family && family.ChildList?.FirstOrDefault()?.ApiToken is { Length: > 0 } token)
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
        yield return Wait.Until(() => isAnswered);
        yield return Wait.While(static () => WebService.pUserToken.Length > 0 && !pIsReady && !UserInfo.pHasFailed);
    }

    /// <summary>Leads into a scene of the game that opens for a player; the guest is one until the workbench is back.</summary>
    public static IEnumerator Enter(string scene)
    {
        yield return SignIn();
        if (pIsReady)
        {
            mIsAway = true;
            ResourceManager.LoadLevel(scene);
        }
    }

    /// <summary>Gives a purse and a bag to nobody in particular, for pages that need no services. Players use their own.</summary>
    public static void Pretend(UserGameCurrency money, params UserItemData[] items)
    {
        if (!pIsReady)
        {
            Money.InitDefault();
            Money.SetMoney(money);
            CommonInventoryData.Init(new CommonInventoryData { Item = items });
        }
    }

    /// <summary>The workbench is left. Nothing of it goes along, but a guest whom it has sent.</summary>
    public static void Leave()
    {
        if (!mIsAway)
        {
            SignOut();
        }
    }

    /// <summary>Forgets the guest and whatever was made up. A player who has come through the login stays.</summary>
    public static void SignOut()
    {
        mVisit = new object();
        mIsAway = false;
        if (WebService.pUserToken == mToken)
        {
            GameUtilities.Logout(deleteCredential: false);
        }
        mToken = "";
    }
}
