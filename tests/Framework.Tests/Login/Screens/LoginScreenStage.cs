using System.IO;
using System.Reflection;
using System.Text.RegularExpressions;
using Veltrix.Ui;

namespace Framework.Tests.Login.Screens;

/// <summary>The login screens with a simulated hand that uses them, and services that respond as a test says.</summary>
internal sealed class LoginScreenStage : IDisposable
{
    private static readonly Regex AccountCalls = new("Login|Register|Authenticate|ChildList");

    private readonly GameProcess process;

    public LoginScreenStage()
    {
        process = GameProcess.Begin(new RuntimeOptions { Input = Hand, BuiltInContentFolder = AllContent.BuiltIn }, typeof(UserInfo).Assembly);
        Hand.StepGame = seconds => process.Advance(seconds);
        // Normally the configuration comes from the server; it is requested again after a login.
        ProductDetails details = ProductSettings.pInstance!.GetProductDetails()!;
        details._Secret = "a secret";
        typeof(ProductConfig).GetProperty(nameof(ProductConfig.pSecret))!.SetValue(null, details._Secret);
        typeof(ProductConfig).GetProperty(nameof(ProductConfig.pApiKey))!.SetValue(null, details._ApiKey);
        typeof(WebService).GetField("mSecret", BindingFlags.NonPublic | BindingFlags.Static)!.SetValue(null, details._Secret);
        Services = new FakeServices();
        new SceneObject("Managers").Add<UIManager>();
        Manager = Create<LoginManager>("PfLoginManager");
        Manager._AutoChildLogin = true;
        Create<UI>("PfLoginScreens");
        Hand.Wait(0.1f);
        SetResponse("LoginParent", CreateFamily("Robin"));
        Services.Responses["GetChildList"] = static _ => $"<ArrayOfString xmlns=\"{XmlNamespaces.ACCOUNTS}\"><string>robin-id,Robin</string></ArrayOfString>";
        Services.Responses["LoginChild"] = static _ => Encrypt("child-token");
    }

    public SimulatedInput Hand { get; } = new();

    public FakeServices Services { get; }

    public LoginManager Manager { get; }

    public static UILoginRegisterCommon Screens => UILoginRegisterCommon.pInstance!;

    public static DeviceStore Store => Runtime.Current.Store;

    /// <summary>The names of the calls about accounts, in their order. Other calls follow after a login.</summary>
    public string Calls => string.Join(" ", Services.Calls.Select(static call => call.Method).Where(static method => AccountCalls.IsMatch(method)));

    /// <summary>The text of the open dialog, or null if there is none.</summary>
    public static string? DialogText => Finder.AllOfType<UIGenericDB>().Select(static dialog => dialog._TxtDialog!.pText).FirstOrDefault();

    public static ParentLoginInfo CreateFamily(params string[] names) => new()
    {
        ApiToken = "parent-token",
        UserID = "parent-id",
        ChildList = [.. names.Select(static name => new UserLoginInfo { UserName = name, UserID = name.ToLowerInvariant() + "-id", ApiToken = "unused" })],
    };

    public static T Create<T>(string template) where T : Component => Create<T>(Runtime.Current.Assets.LoadBuiltIn<SceneObject>(template)!);

    /// <summary>Creates an object from a template of a bundle.</summary>
    public static T Create<T>(string bundle, string template) where T : Component
    {
        var source = new FolderSource(Path.Combine(AllContent.Folder, "bundles", "data", bundle));
        return Create<T>(new AssetSet(source, Runtime.Current.Assets).Load<SceneObject>(template)!);
    }

    /// <summary>Lets a method respond with an encrypted record.</summary>
    public void SetResponse(string method, object record) => Services.Responses[method] = _ => Encrypt(Utilities.SerializeToString(record)!);

    /// <summary>Returns the record that the last call of a method sent in an encrypted field.</summary>
    public T GetSentRecord<T>(string method, string field) =>
        (T)Utilities.DeserializeFromXml(TripleDES.DecryptUnicode(Services.Calls.Last(call => call.Method == method)[field], WebService.pSecret), typeof(T))!;

    public void Show(UI screen)
    {
        Screens.pVisible = true;
        Screens.ShowUI(screen, showBackButton: true, enableTabs: true);
        Hand.Wait(0.1f);
    }

    public void Tap(UIWidget widget)
    {
        Hand.Wait(0.05f);
        Hand.Tap(widget);
        WaitForResponses();
    }

    /// <summary>Steps frames until all calls are answered; each response leads to the next call.</summary>
    public void WaitForResponses()
    {
        for (int call = 0; call < 5; call++)
        {
            FakeServices.WaitForResponses(process);
        }
    }

    /// <summary>Presses the OK button of the open dialog.</summary>
    public void CloseDialog() => Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);

    public void Login(string name, string password)
    {
        Show(Screens._UILogin);
        Screens._UILogin._TxtEmail.pText = name;
        Screens._UILogin._TxtPassword.pText = password;
        Tap(Screens._UILogin._BtnLogin);
    }

    public void Register(string name, string email, string password)
    {
        Show(Screens._UIRegister);
        Screens._UIRegister._TxtPlayerFirstName.pText = name;
        Screens._UIRegister._TxtEmail.pText = email;
        Screens._UIRegister._TxtPassword.pText = password;
        Tap(Screens._UIRegister._BtnRegister);
    }

    public void Dispose()
    {
        Services.Dispose();
        process.Dispose();
    }

    private static T Create<T>(SceneObject template) where T : Component => EngineObject.Instantiate(template).Get<T>()!;

    private static string Encrypt(string text) => $"<string>{TripleDES.EncryptUnicode(text, WebService.pSecret)}</string>";
}
