namespace Veltrix.Analytics;

/// <summary>Has crashes reported; without the reporter's template it does nothing.</summary>
public class AppCenterSetup : Component
{
    public SceneObject? _AppCenterTemplate;

    /// <summary>Under which secret the program is known to those who read the reports, for each platform.</summary>
    public string _AndroidSandbox = "";
    public string _AndroidLive = "";
    public string _IOSSandbox = "";
    public string _IOSLive = "";
    public string _UWPSandbox = "";
    public string _UWPLive = "";

    public string GetAppID() => _AndroidLive;

    protected override void OnStarted()
    {
        if (_AppCenterTemplate == null)
        {
            return;
        }
        SceneObject reporter = Instantiate(_AppCenterTemplate);
        reporter.Name = "PfAppCenterSDK";
        reporter.Get<CrashReporter>()!.pAndroidSecret = _AndroidLive;
        Runtime.Current.Scenes.Keep(reporter);
    }
}
