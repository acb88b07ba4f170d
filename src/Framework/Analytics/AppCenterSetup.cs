namespace Veltrix.Analytics;

/// <summary>Creates the crash reporter from its template; does nothing without one.</summary>
public class AppCenterSetup : Component
{
    public SceneObject? _AppCenterTemplate;

    /// <summary>Secrets that identify the program in crash reports, one for each platform and environment.</summary>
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
        Runtime.Current.Scenes.KeepOnSceneChange(reporter);
    }
}
