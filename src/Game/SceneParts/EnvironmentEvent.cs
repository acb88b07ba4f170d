namespace Brindlemoor.SceneParts;

/// <summary>Another light over the scene, faded in and out: some lights go out, others come up, sky and ambient light change.</summary>
public class EnvironmentEvent
{
    /// <summary>The seconds of each fade.</summary>
    public float _ActiveTime = 20f;

    public List<Light> _LightOff = [];
    public List<Light> _LightOn = [];
    public Color _AmbientLight;
    public Color _SkyColor;

    private readonly List<float> mIntensity = [];
    private Color mAmbientLight;
    private Color mDefaultSkyColor;
    private float mStartTime;
    private bool mIsRunning;

    private static float pNow => Runtime.Current.Time.SinceStart;

    public void Start()
    {
        mIntensity.Clear();
        _LightOff.ForEach(light => mIntensity.Add(light.Intensity));
        mAmbientLight = Runtime.Current.Surroundings.AmbientColor;
        mDefaultSkyColor = Runtime.Current.Surroundings.SkyColor;
        mStartTime = pNow - _ActiveTime;
        VlxDebug.Log("mDefaultSkyColor = " + mDefaultSkyColor, 200);
    }

    public void Activate() => Switch(true, "EnvironmentEvent Activate = ");

    public void DeActivate() => Switch(false, "EnvironmentEvent DeActivate = ");

    public void Update()
    {
        float faded = Math.Clamp((pNow - mStartTime) / _ActiveTime, 0f, 1f);
        float share = mIsRunning ? faded : 1f - faded;
        for (int i = 0; i < _LightOff.Count; i++)
        {
            _LightOff[i].Intensity = mIntensity[i] * (1f - share);
        }
        foreach (Light light in _LightOn)
        {
            light.Intensity = share;
        }
        Runtime.Current.Surroundings.SkyColor = Color.Lerp(mDefaultSkyColor, _SkyColor, share);
        Runtime.Current.Surroundings.AmbientColor = Color.Lerp(mAmbientLight, _AmbientLight, share);
    }

    private void Switch(bool running, string text)
    {
        VlxDebug.Log(text + Runtime.Current.Time.UtcNow.LocalDateTime, 200);
        mStartTime = pNow;
        mIsRunning = running;
    }
}
