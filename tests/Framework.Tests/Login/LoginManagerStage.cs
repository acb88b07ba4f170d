using Veltrix.Ui;

namespace Framework.Tests.Login;

/// <summary>A game before its sign-in, with the shipped login manager and services that know one guest.</summary>
internal sealed class LoginManagerStage : IDisposable
{
    public static readonly string Parent = Guid.NewGuid().ToString();
    public static readonly string Child = Guid.NewGuid().ToString();

    private readonly GameProcess process;

    public LoginManagerStage()
    {
        process = GameProcess.Begin(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn, Input = Hand }, typeof(UserInfo).Assembly);
        Hand.StepGame = seconds => process.Advance(seconds);
        Services = new FakeServices();
        SetSecret("installation");
        Answer("LoginGuest", () => Secret(Login()));
        Answer("LoginParent", () => Secret(Login()));
        Answer("GetUserInfoByApiToken", static () => Utilities.SerializeToString(new UserInfo { UserID = Child }));
        Answer("GetKeyValuePair", static () => "<Pairs/>");
        Answer("SetKeyValuePair", static () => "<boolean>true</boolean>");
        Answer("GetAuthoritativeTime", static () => "<dateTime>2026-03-01T10:00:00Z</dateTime>");
        Answer("GetCommonInventory", static () => "<CI/>");
        Answer("GetUserProfile", static () => "<UserProfileDisplayData/>");
        Answer("SetUserAchievementAndGetReward", static () => "<ArrayOfAchievementReward/>");
        new SceneObject("Managers").Add<UIManager>();
        Manager = EngineObject.Instantiate(process.Game.Assets.LoadBuiltIn<SceneObject>("PfLoginManager")!).Get<LoginManager>()!;
        process.Advance(0.05f);
    }

    public SimulatedInput Hand { get; } = new();

    public FakeServices Services { get; }

    public LoginManager Manager { get; }

    public Runtime Game => process.Game;

    /// <summary>The result of the last operation.</summary>
    public LoginServiceResponse? Response { get; private set; }

    public string Log => string.Join('\n', process.Log.Select(static entry => entry.Text));

    public static ParentLoginInfo Login(MembershipUserStatus status = MembershipUserStatus.Success, bool hasChild = true) => new()
    {
        Status = status,
        UserID = Parent,
        ApiToken = "parent",
        ChildList = hasChild ? [new UserLoginInfo { UserID = Child, ApiToken = "child" }] : [],
    };

    /// <summary>Returns an encrypted response, which only the game can read.</summary>
    public static string Secret(object record) => Text(TripleDES.EncryptUnicode(record as string ?? Utilities.SerializeToString(record), WebService.pSecret)!);

    public static string Text(string text) => $"<string>{text}</string>";

    public static void SetSecret(string secret) => typeof(ProductConfig).GetProperty(nameof(ProductConfig.pSecret))!.SetValue(null, secret);

    public void Answer(string method, Func<string> createResponse) => Services.Answers[method] = _ => createResponse();

    public void Note(LoginServiceResponse response) => Response = response;

    public void LoginAsGuest()
    {
        Manager.LoginGuest("quillhaven", "device", Note);
        WaitForResponses();
    }

    /// <summary>Presses a widget of the topmost screen.</summary>
    public void Press(string name)
    {
        Hand.Tap(UI._GlobalExclusiveUI!.FindWidget(name)!.Owner);
        WaitForResponses();
    }

    /// <summary>Steps frames until the calls that follow from earlier responses have been answered, too.</summary>
    public void WaitForResponses()
    {
        for (int i = 0; i < 4; i++)
        {
            FakeServices.WaitForResponses(process);
        }
    }

    public void Dispose()
    {
        Services.Dispose();
        process.Dispose();
    }
}
