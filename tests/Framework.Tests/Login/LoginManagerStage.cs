/*
 * Sets up a running game with fake services, a UI manager and the login manager's prefab, so that
 * tests can call the manager and read what happened. The constructor installs responses for the
 * calls of an ordinary login, and a test replaces those it wants to differ before it acts.
 * Responses are XML text, with login records encrypted by the web service's secret. Operations
 * finish in later frames, so a test has to wait for responses before it reads Response.
 */
using Veltrix.Ui;

namespace Framework.Tests.Login;

/// <summary>A game before its login, with the shipped login manager and services that know one guest.</summary>
internal sealed class LoginManagerStage : IDisposable
{
    public static readonly string Parent = Guid.NewGuid().ToString();
    public static readonly string Child = Guid.NewGuid().ToString();

    private readonly GameProcess process;

    public LoginManagerStage()
    {
        process = GameProcess.Begin(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn, Input = Hand }, typeof(UserInfo).Assembly);
        // The hand needs the process to step frames and the process needs the hand as its input,
        // so this link is made once both exist.
        Hand.StepGame = seconds => process.Advance(seconds);
        Services = new FakeServices();
        SetSecret("installation");
        SetResponse("LoginGuest", () => Encrypt(CreateLoginInfo()));
        SetResponse("LoginParent", () => Encrypt(CreateLoginInfo()));
        // Names the same player as the child in CreateLoginInfo, so that the loaded user fits the
        // login.
        SetResponse("GetUserInfoByApiToken", static () => Utilities.SerializeToString(new UserInfo { UserID = Child }));
        SetResponse("GetKeyValuePair", static () => "<Pairs/>");
        SetResponse("SetKeyValuePair", static () => "<boolean>true</boolean>");
        SetResponse("GetAuthoritativeTime", static () => "<dateTime>2026-03-01T10:00:00Z</dateTime>");
        SetResponse("GetCommonInventory", static () => "<CI/>");
        SetResponse("GetUserProfile", static () => "<UserProfileDisplayData/>");
        SetResponse("SetUserAchievementAndGetReward", static () => "<ArrayOfAchievementReward/>");
        new SceneObject("Managers").Add<UIManager>();
        Manager = EngineObject.Instantiate(process.Game.Assets.LoadBuiltIn<SceneObject>("PfLoginManager")!).Get<LoginManager>()!;
        // Lets the game run for a moment with the new objects before a test uses them.
        process.Advance(0.05f);
    }

    public SimulatedInput Hand { get; } = new();

    public FakeServices Services { get; }

    public LoginManager Manager { get; }

    public Runtime Game => process.Game;

    /// <summary>The result of the last operation.</summary>
    public LoginServiceResponse? Response { get; private set; }

    public string Log => string.Join('\n', process.Log.Select(static entry => entry.Text));

    /// <summary>
    /// The defaults describe a successful login with one child. Without a child the list is empty,
    /// not null.
    /// </summary>
    public static ParentLoginInfo CreateLoginInfo(MembershipUserStatus status = MembershipUserStatus.Success, bool hasChild = true) => new()
    {
        Status = status,
        UserID = Parent,
        ApiToken = "parent",
        ChildList = hasChild ? [new UserLoginInfo { UserID = Child, ApiToken = "child" }] : [],
    };

    /// <summary>Returns a response with an encrypted record or text.</summary>
    public static string Encrypt(object record) =>
        $"<string>{TripleDES.EncryptUnicode(record as string ?? Utilities.SerializeToString(record), WebService.pSecret)}</string>";

    public static void SetSecret(string secret) => typeof(ProductConfig).GetProperty(nameof(ProductConfig.pSecret))!.SetValue(null, secret);

    /// <summary>
    /// The delegate runs when a call is answered, not here, so a test can vary the response from
    /// call to call.
    /// </summary>
    public void SetResponse(string method, Func<string> createResponse) => Services.Responses[method] = _ => createResponse();

    /// <summary>
    /// Keeps only the latest result; Response is null until a first operation completes, which
    /// tests use to see that one is still pending.
    /// </summary>
    public void OnCompleted(LoginServiceResponse response) => Response = response;

    public void LoginAsGuest()
    {
        Manager.LoginGuest("quillhaven", "device", OnCompleted);
        WaitForResponses();
    }

    /// <summary>Presses a widget of the topmost screen.</summary>
    public void Press(string name)
    {
        // An exclusive screen with this widget must be open, otherwise the test fails here with an
        // exception.
        Hand.Tap(UI._GlobalExclusiveUI!.FindWidget(name)!.Owner);
        WaitForResponses();
    }

    /// <summary>Steps frames until the calls that follow from earlier responses have been answered, too.</summary>
    public void WaitForResponses()
    {
        // Each round answers the pending calls, and those answers may start new ones. The number
        // of rounds is fixed, so a longer chain needs another call of this method.
        for (int i = 0; i < 4; i++)
        {
            FakeServices.WaitForResponses(process);
        }
    }

    public void Dispose()
    {
        // Disposed in the reverse order of their creation.
        Services.Dispose();
        process.Dispose();
    }
}
