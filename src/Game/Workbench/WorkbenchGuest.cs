using System.Linq;
using Veltrix.Profile;

namespace Brindlemoor.Workbench;

/// <summary>Signs in a guest of the workbench's own, for pages that need the services. The player's account stays as it is.</summary>
internal static class WorkbenchGuest
{
    private const string NAME = "Workbench";

    private static string mToken = "";

    public static bool pIsReady => UserInfo.pIsReady && CommonInventoryData.pIsReady;

    /// <summary>Signs in unless somebody is there already, the guest or a player.</summary>
    public static IEnumerator SignInOnce()
    {
        if (!pIsReady)
        {
            yield return SignIn();
        }
    }

    /// <summary>Goes on until the guest is there, or the services have failed to bring it.</summary>
    public static IEnumerator SignIn()
    {
        ProductConfig.Init();
        yield return Wait.Until(static () => ProductConfig.pIsReady);
        bool isAnswered = false;
        LoginService.LoginGuest(
            ProductSettings.pInstance!._ProductName,
            NAME,
            "en-US",
            (_, serviceEvent, _, answer, _) =>
            {
                isAnswered = serviceEvent.IsFinal();
                if (answer is ParentLoginInfo family && family.ChildList?.FirstOrDefault()?.ApiToken is { Length: > 0 } token)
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

    /// <summary>Forgets the guest, and all that a scene has loaded for it. A player who has come through the login stays.</summary>
    public static void SignOut()
    {
        if (mToken.Length > 0 && WebService.pUserToken == mToken)
        {
            GameUtilities.pSubjects = Subjects.Table;
            GameUtilities.Logout(deleteCredential: false);
        }
        mToken = "";
    }
}
