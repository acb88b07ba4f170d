using System.Reflection;
using Veltrix.Ui;

namespace Framework.Tests.Ads;

/// <summary>The ads manager with providers that a test controls, and a family whose daily counts are stored by the services.</summary>
internal sealed class AdStage : IDisposable
{
    private readonly PassingClock clock = new();
    private readonly GameProcess process;

    public AdStage(string settings, params string[] storedPairs)
    {
        process = GameProcess.Begin(
            new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn, TimeProvider = clock, Seed = 1 }, typeof(AdManager).Assembly);
        Services = new FakeServices
        {
            Responses =
            {
                ["GetAuthoritativeTime"] = _ => FormattableString.Invariant($"<dateTime>{Now:yyyy-MM-ddTHH:mm:ssZ}</dateTime>"),
                ["GetKeyValuePairByUserID"] = call =>
                {
                    IEnumerable<string> pairs = GetStoredPairs(call["userId"])
                        .Select(static pair => $"<Pair><PairKey>{pair.Key}</PairKey><PairValue>{pair.Value}</PairValue></Pair>");
                    return $"<Pairs>{string.Concat(pairs)}</Pairs>";
                },
                ["SetKeyValuePairByUserID"] = Save,
            },
        };
        foreach (string[] pair in storedPairs.Select(static text => text.Split('=')))
        {
            GetStoredPairs("owls")[pair[0]] = pair[1];
        }
        SetStatic("mInstance", new ProductConfig());
        SetStatic("mTokenReady", true);
        Manager = new SceneObject("Ads").Add<AdManager>();
        Requester = new SceneObject("Requester");
        Callbacks = Requester.Add<AdListener>().Callbacks;
        FirstProvider = AddProvider("First");
        AdData.OnLoaded("", ResourceLoadEvent.COMPLETE, 1f, settings.Length == 0 ? "" : $"<AdData>{settings}</AdData>", null);
        ServerTime.Init(inForceInit: false);
        LogIn("owls");
    }

    /// <summary>Noon, so that the date is the same in every time zone.</summary>
    public DateTime Now { get; set; } = new(2026, 6, 10, 12, 0, 0, DateTimeKind.Utc);

    public FakeServices Services { get; }

    public AdManager Manager { get; }

    public AdStageProvider FirstProvider { get; }

    public SceneObject Requester { get; }

    /// <summary>The callbacks that the requesting object has received.</summary>
    public List<string> Callbacks { get; }

    public Runtime Game => process.Game;

    private Dictionary<string, Dictionary<string, string>> PairsByFamily { get; } = [];

    /// <summary>Returns the pairs that the services store for a family.</summary>
    public Dictionary<string, string> GetStoredPairs(string family)
    {
        if (!PairsByFamily.TryGetValue(family, out Dictionary<string, string>? pairs))
        {
            PairsByFamily[family] = pairs = [];
        }
        return pairs;
    }

    public AdStageProvider AddProvider(string name)
    {
        AdStageProvider provider = new SceneObject(name).Add<AdStageProvider>();
        provider._ProviderName = name;
        process.Advance(0.1f);
        return provider;
    }

    public void LogIn(string family)
    {
        LoginManager.pParentInfo = new ParentLoginInfo { UserID = family };
        WaitForResponses();
        // One of the family's players logs in after the parent.
        WebService.SetToken(family);
        WaitForResponses();
    }

    public void SetTime(DateTime now)
    {
        Now = now;
        ServerTime.Init(inForceInit: true);
        WaitForResponses();
    }

    public void WaitForResponses() => FakeServices.WaitForResponses(process);

    public void Wait(float seconds)
    {
        for (float waited = 0f; waited < seconds; waited += 0.25f)
        {
            clock.Passed += TimeSpan.FromSeconds(0.25);
            process.Advance(0.25f);
        }
    }

    /// <summary>Checks whether a rewarded ad is available. Returns "yes", or the text that the player reads if there is none.</summary>
    public string CheckAvailability() => Manager.AdAvailable(AdEventType.SUMMONS, AdType.REWARDED_VIDEO, showErrorMessage: true) ? "yes" : ReadDialog();

    /// <summary>Returns the text of the open dialogs and closes them.</summary>
    public string ReadDialog()
    {
        string text = string.Join(" | ", Finder.AllOfType<UIGenericDB>().Select(static dialog => dialog._TxtDialog!.pText));
        foreach (UIGenericDB dialog in Finder.AllOfType<UIGenericDB>())
        {
            EngineObject.Destroy(dialog.Owner);
        }
        process.Advance(0.1f);
        return text;
    }

    public void Dispose()
    {
        Services.Dispose();
        process.Dispose();
    }

    /// <summary>Sets a field of the product configuration, as if it had been loaded.</summary>
    private static void SetStatic(string field, object value) =>
        typeof(ProductConfig).GetField(field, BindingFlags.NonPublic | BindingFlags.Static)!.SetValue(null, value);

    private string Save(FakeCall call)
    {
        foreach (Pair pair in Utilities.DeserializeFromXml<PairData>(call["contentXML"])!.Pairs ?? [])
        {
            GetStoredPairs(call["userId"])[pair.PairKey] = pair.PairValue;
        }
        return "<boolean>true</boolean>";
    }

    /// <summary>A clock that advances with the frames that a test plays.</summary>
    private sealed class PassingClock : TimeProvider
    {
        public TimeSpan Passed { get; set; }

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public override long GetTimestamp() => Passed.Ticks;
    }
}

/// <summary>An ad provider whose results a test decides.</summary>
public class AdStageProvider : AdPlugin
{
    public List<AdParams> Shown { get; } = [];

    public override bool AdAvailable(AdType adType) => true;

    public override bool ShowAd(AdParams request)
    {
        bool isAccepted = base.ShowAd(request);
        if (isAccepted)
        {
            Shown.Add(request);
        }
        return isAccepted;
    }

    public void Request() => OnAdRequested();

    public void Open() => OnAdOpened();

    public void Finish() => OnAdFinished();

    public void Close() => OnAdClosed();

    public void Skip() => OnAdSkipped();

    public void Fail() => OnShowAdFailed("no film");

    protected override void OnStarted()
    {
        mIsConnected = true;
        AdManager.RegisterPlugin(this);
    }
}

/// <summary>Records the ad callbacks that it receives.</summary>
public class AdListener : Component
{
    public List<string> Callbacks { get; } = [];

    public void OnAdFinished(string reward) => Callbacks.Add("finished " + reward);

    public void OnAdWatched(bool success) => Callbacks.Add("watched " + success);

    public void OnAdClosed() => Callbacks.Add("closed");

    public void OnAdSkipped() => Callbacks.Add("skipped");

    public void OnAdFailed() => Callbacks.Add("failed");

    public void OnAdCancelled() => Callbacks.Add("cancelled");
}
