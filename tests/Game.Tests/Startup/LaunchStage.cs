/*
 * Runs a whole game against a small web server on this machine and a temporary folder with just
 * enough content to start. The constructor builds these in a fixed order, since the content and
 * the configuration contain the server's address. A test then adds files with Serve, loads the
 * configuration with Configure or creates the start scene with Open, and moves time on with Wait,
 * WaitUntil or Press. Requests are answered by Answer on other threads, from the files that the
 * test has served so far. Dispose ends the game before it takes the server and the folder away.
 */
using System.Globalization;
using System.IO;
using System.Net;
using System.Runtime.CompilerServices;
using System.Text;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Game.Tests.Startup;

/// <summary>A game that has just been started, a server with the files that it requests, and the dialogs that it shows.</summary>
internal sealed class LaunchStage : IDisposable
{
    /// <summary>
    /// Encrypts the served configuration and is written into the product settings, from which the
    /// game takes it to decrypt that file. Both places have to use the same value.
    /// </summary>
    private const string Key = "test key";
    /// <summary>
    /// The version and the name in this path repeat those in ProductSettings_test.asset.xml. If one
    /// changes, the game asks for another path and gets a 404.
    /// </summary>
    private const string Configuration = "/Android/1.2.3/test.xml";

    private readonly string content = Directory.CreateTempSubdirectory("quillhaven-launch-").FullName;
    private readonly HttpListener server;
    private readonly GameProcess process;
    /// <summary>
    /// Field initializers run before the constructor's body, so this still holds the language from
    /// before the test, and Dispose can put it back.
    /// </summary>
    private readonly CultureInfo machineLanguage = CultureInfo.CurrentUICulture;

    public LaunchStage(string language = "en-US")
    {
        // The language is set before the process begins, so that the game already finds it when it
        // starts.
        CultureInfo.CurrentUICulture = CultureInfo.GetCultureInfo(language);
        // The port is known only once the server listens, and the content and the configuration
        // below both need the address.
        server = Listen(out string host);
        WriteContent(host);
        // With this DataURL, a file that the game calls "RS_DATA/x" is served as "/data/x". The
        // only locale is the language of the test.
        Serve(Configuration, TripleDES.EncryptASCII(Utilities.SerializeToXml(new ProductConfig
        {
            DataURL = [host + "/data"],
            ContentServerURL = host + "/",
            Locale = [new Locale { ID = language, Variant = [language] }],
        }), Key)!);
        // Tests work out where to tap from this canvas of 1000 by 1000, so another size would make
        // their taps miss.
        process = GameProcess.Begin(
            new RuntimeOptions { BuiltInContentFolder = content, Input = Hand, CanvasSize = new Vector2(1000f, 1000f) }, AllContent.GameTypes);
        // Pages are written to a list instead of being opened in a browser, and tests compare that
        // list.
        Game.Device.AddressOpener = page => OpenedPages.Add(page.AbsoluteUri);
        new SceneObject("Managers").Add<UIManager>();
    }

    public SimulatedInput Hand { get; } = new();

    public Runtime Game => process.Game;

    public List<string> OpenedPages { get; } = [];

    /// <summary>
    /// Evaluated anew on each use, so it includes errors logged since the last look. WaitUntil adds
    /// them to its failure text.
    /// </summary>
    public IEnumerable<string> Errors => process.Log.Where(static e => e.Kind is LogKind.Error or LogKind.Exception).Select(static e => e.Text);

    /// <summary>
    /// Concurrent because the test adds files while server threads look them up. Paths are compared
    /// with regard to case.
    /// </summary>
    private System.Collections.Concurrent.ConcurrentDictionary<string, string> Files { get; } = new();

    /// <summary>Records the initial values of static fields, before any test of this program changes them.</summary>
    [ModuleInitializer]
    internal static void Record() => Array.ForEach(AllContent.GameTypes, static code => StaticState.Of(code));

    /// <summary>Adds a file to the server; its path begins at the server's root.</summary>
    public void Serve(string path, string text) => Files[path] = text;

    /// <summary>
    /// The product ID has to be the one in the product settings, whose version is 1.2.3. Versions
    /// given here are compared with that.
    /// </summary>
    public void ServeVersion(string version) =>
        Serve("/data/ProductVersion.xml", $"<ProductVersion><Product><ProductID>51</ProductID><Version>{version}</Version></Product></ProductVersion>");

    /// <summary>Creates the objects of the start scene.</summary>
    public (ProductStartup Startup, UIStartup Screen) Open(Action<UIStartup>? prepare = null)
    {
        ProductStartup startup = new SceneObject("Startup").Add<ProductStartup>();
        return (startup, AddScreen("Start", prepare));
    }

    /// <summary>Loads the configuration, without which no file can be loaded.</summary>
    public void Configure()
    {
        ProductConfig.Init();
        WaitUntil(() => ProductConfig.pIsReady);
    }

    public TScreen AddScreen<TScreen>(string name, Action<TScreen>? prepare = null) where TScreen : UI
    {
        SceneObject owner = SceneObject.NewElement(name, null);
        // The object stays inactive until the callback has filled in the fields, so that the
        // screen does not become active half set up.
        owner.IsActive = false;
        TScreen screen = owner.Add<TScreen>();
        prepare?.Invoke(screen);
        owner.IsActive = true;
        return screen;
    }

    /// <summary>Plays frames until a condition is true, for at most ten seconds of game time.</summary>
    /// <param name="condition">What to wait for.</param>
    /// <param name="conditionCode">The condition as written in the test; set by the compiler.</param>
    public void WaitUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string conditionCode = "")
    {
        // The condition is tested before each frame, so no time passes if it is true already. A
        // hundred frames of 0.1 seconds make the ten seconds.
        for (int frame = 0; frame < 100 && !condition(); frame++)
        {
            Wait(0.1f);
        }
        Assert.True(condition(), $"Not true after ten seconds: {conditionCode}. The startup is at {ProductStartup.pState}. {string.Join("; ", Errors)}");
    }

    public void Wait(float seconds)
    {
        // Plays steps of 0.1 seconds and rounds up: 0.25 gives three frames. The 0.01 absorbs
        // rounding errors in the sum, which could otherwise add a frame to a wait such as 0.5.
        for (float elapsed = 0f; elapsed < seconds - 0.01f; elapsed += 0.1f)
        {
            // Lets background work such as requests finish in real time before game time moves on,
            // so that results depend less on the speed of the machine.
            Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            Game.Step(0.1f);
        }
    }

    /// <summary>Waits for a dialog, and returns its text followed by the names of its buttons.</summary>
    public string ReadDialog()
    {
        WaitUntil(() => FindDialog() != null);
        UIGenericDB dialog = FindDialog()!;
        // Only visible buttons count, in this fixed order and not by position. A question reads
        // "text|Yes|No", and a dialog without buttons gives its text alone.
        IEnumerable<UIButton> buttons = new[] { dialog._BtnYes!, dialog._BtnNo!, dialog._BtnOK!, dialog._BtnClose! }.Where(static b => b.pVisible);
        return string.Join("|", buttons.Select(static b => b.Name).Prepend(dialog._TxtDialog!.pText));
    }

    /// <summary>
    /// Needs an open dialog with a button of this name. The two frames afterwards let the game
    /// react before the test goes on.
    /// </summary>
    public void Press(string button)
    {
        Hand.Tap(FindDialog()!.FindWidget(button)!);
        Wait(0.2f);
    }

    public static UIGenericDB? FindDialog() => Finder.OfType<UIGenericDB>();

    public void Dispose()
    {
        // The game ends first, so that it no longer needs the server or the folder when they go.
        process.Dispose();
        CultureInfo.CurrentUICulture = machineLanguage;
        server.Close();
        Directory.Delete(content, recursive: true);
    }

    private HttpListener Listen(out string host)
    {
        // Tries ports from 41000 upwards until one is free, so that test runs can share a machine.
        // At 42000 the filter of the catch no longer applies and the exception reaches the test.
        for (int port = 41000; ; port++)
        {
            host = "http://127.0.0.1:" + port;
            var listener = new HttpListener { Prefixes = { host + "/" } };
            try
            {
                listener.Start();
            }
            catch (HttpListenerException) when (port < 42000)
            {
                continue;
            }
            listener.BeginGetContext(Answer, listener);
            return listener;
        }
    }

    /// <summary>
    /// Answers one request with a served file, or with 404 and an empty body. Closing the server
    /// also completes the pending call, and EndGetContext then throws; that ends the chain of
    /// calls.
    /// </summary>
    private void Answer(IAsyncResult result)
    {
        try
        {
            var listener = (HttpListener)result.AsyncState!;
            HttpListenerContext context = listener.EndGetContext(result);
            // The next request is accepted before this one is answered, so a slow answer does not
            // hold up the others.
            listener.BeginGetContext(Answer, listener);
            // AbsolutePath leaves out the query, so "/a.xml?x=1" finds "/a.xml".
            bool isFound = Files.TryGetValue(context.Request.Url!.AbsolutePath, out string? text);
            context.Response.StatusCode = isFound ? 200 : 404;
            context.Response.Close(Encoding.UTF8.GetBytes(text ?? ""), willBlock: true);
        }
        catch (Exception failure) when (failure is HttpListenerException or ObjectDisposedException)
        {
            // The server was closed at the end of the test.
        }
    }

    private void WriteContent(string host)
    {
        Write("ProjectConfig.asset.xml", """<ProjectConfig _ProjectName="test" _ProductNames="test"/>""");
        Write("GameConfig.asset.xml", """
            <GameConfig>
              <_KeyData><Item _Key="GameDataConfigFile" _Web="RS_DATA/GameDataConfig.xml"/><Item _Key="LoginScene" _Web="Login"/></_KeyData>
            </GameConfig>
            """);
        // Ties the content to the server: the path, key, version and product name here decide
        // which configuration is requested and whether it can be read.
        Write("ProductSettings_test.asset.xml", $"""
            <ProductSettings _ProductName="test" _AssetVersionFileName="AssetVersions.xml" _NonBundledLevels="Transition, Login">
              <_ProductDetails><Item _Platform="ANDROID_GOOGLE" _ProductID="51" _ProductName="test" _ProductVersion="1.2.3"/></_ProductDetails>
              <_EnvironmentDetails><Item _Environment="LIVE" _MainXMLPath="{host}/" _MainXMLEncryptionKey="{Key}"/></_EnvironmentDetails>
            </ProductSettings>
            """);
        Write("Transition.scene.xml", """<Scene><Object name="Transition"><Transition/></Object></Scene>""");
        Write("Login.scene.xml", """<Scene><Object name="Login"/></Scene>""");
        Write("PfUiLoadScreenLow.template.xml", """<Object rect="fill"><UiLoadingScreen/></Object>""");
        // Each button is 90 wide and they stand 100 apart, so a tap in the middle of one cannot
        // hit its neighbour.
        IEnumerable<string> buttons = new[] { "Yes", "No", "OK", "Close" }
            .Select((name, i) => $"""<Object name="{name}" rect="left {i * 100}, top 0, 90x90"><NonDrawableGraphic/><UIButton/></Object>""");
        // The references such as "#Yes" have to match the object names below, and ReadDialog and
        // Press use the same names.
        Write("PfUIGenericDB.template.xml", $"""
            <Object rect="fill">
              <UIGenericDB _BtnYes="#Yes" _BtnNo="#No" _BtnOK="#OK" _BtnClose="#Close" _TxtDialog="#Message" _TxtTitle="#Title"/>
              {string.Concat(buttons)}
              <Object name="Message" rect="100x50"><UIWidget _Text="#."/><TextElement text="authored text"/></Object>
              <Object name="Title" rect="100x50, y 100"><UIWidget _Text="#."/><TextElement/></Object>
            </Object>
            """);
        // The connectivity tests look up OKBtn and TxtDialog by name.
        Write("PfUIErrorHandler.template.xml", """
            <Object rect="fill">
              <UIErrorHandler><_ErrorMessages><Item _MessageType="PREFETCH_ERROR" _Priority="5"/></_ErrorMessages></UIErrorHandler>
              <Object name="OKBtn" rect="90x90"><NonDrawableGraphic/><UIButton/></Object>
              <Object name="TxtDialog" rect="100x50, y 200"><UIWidget _Text="#."/><TextElement/></Object>
            </Object>
            """);
    }

    private void Write(string name, string text) => File.WriteAllText(Path.Combine(content, name), text);
}
