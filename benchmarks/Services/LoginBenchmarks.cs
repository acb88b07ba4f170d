using Veltrix.Accounts;
using Veltrix.Currency;
using Veltrix.Items;
using Veltrix.Util;

namespace Benchmarks.Services;

/// <summary>Measures the time from the login until all of the player's data is loaded.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class LoginBenchmarks
{
    private const string Name = "Robin";
    private const string Password = "feather";

    private ServedGame game = null!;
    private LoginManager manager = null!;

    [GlobalSetup]
    public void Begin()
    {
        game = new ServedGame();
        manager = EngineObject.Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>("PfLoginManager")!).Get<LoginManager>()!;
        game.Frame();
        // The user who logs in below has accepted the terms before.
        bool hasAgreed = false;
        var agreement = new UserPolicy { TermsAndConditions = true, PrivacyPolicy = true };
        LoginService.LoginGuest("benchmarks", "a device", "en-US", (_, _, _, answer, _) => hasAgreed |= answer is ParentLoginInfo, agreement, null);
        game.StepUntil(() => hasAgreed);
        Finish(end => manager.RegisterParent(null, "benchmarks", "robin@example.com", Password, Name, "", agreement, syncGuestAccount: false, end));
    }

    [GlobalCleanup]
    public void End() => game.Dispose();

    [Benchmark]
    public void LogInGuest()
    {
        GameUtilities.Logout();
        Finish(end => manager.LoginGuest("benchmarks", "a device", end));
        WaitForPlayer();
    }

    /// <summary>Logs in with a password, whose check is slow on purpose.</summary>
    [Benchmark]
    public void LogInByPassword()
    {
        Finish(end => manager.LoginParent(Name, Password, "", "", end));
        ParentLoginInfo parent = LoginManager.pParentInfo!;
        Finish(end => manager.LoginChild(parent.ApiToken, parent.ChildList[0].UserID, "en-US", null, end));
        WaitForPlayer();
    }

    private void Finish(Action<LoginManager.Callback> begin)
    {
        LoginServiceResponse? response = null;
        begin(answer => response = answer);
        game.StepUntil(() => response is not null);
        if (!response!._Status)
        {
            throw new InvalidOperationException(response._Message);
        }
    }

    private void WaitForPlayer() =>
        game.StepUntil(static () => UserInfo.pIsReady && UserState.pIsReady && CommonInventoryData.pIsReady && Money.pIsReady && ParentData.pIsReady);
}
