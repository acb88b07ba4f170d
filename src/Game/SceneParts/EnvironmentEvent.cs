/*
 * Fades between two looks of a scene with a single blend value from 0 (stored look) to 1 (event
 * look). Start stores the present look and has to run before Update, which reads the stored
 * values. Activate and DeActivate only set the direction and restart the clock; Update, meant for
 * every frame, does the fading.
 */
namespace Brindlemoor.SceneParts;

/// <summary>Fades the scene to other lights, another sky colour and another ambient light, and back.</summary>
public class EnvironmentEvent
{
    /// <summary>Duration of each fade in seconds.</summary>
    public float _ActiveTime = 20f;

    public List<Light> _LightOff = [];
    public List<Light> _LightOn = [];
    public Color _AmbientLight;
    public Color _SkyColor;

    /// <summary>
    /// Parallel to _LightOff, index by index, so that list must not grow after Start.
    /// </summary>
    private readonly List<float> mIntensity = [];
    private Color mAmbientLight;
    private Color mDefaultSkyColor;
    private float mStartTime;
    private bool mIsRunning;

    private static float pNow => Runtime.Current.Time.RealSecondsSinceStart;

    public void Start()
    {
        mIntensity.Clear();
        _LightOff.ForEach(light => mIntensity.Add(light.Intensity));
        mAmbientLight = Runtime.Current.Surroundings.AmbientColor;
        mDefaultSkyColor = Runtime.Current.Surroundings.SkyColor;
        // Backdated by a whole fade, so that progress is already 1 and the first Update keeps the
        // stored look.
        mStartTime = pNow - _ActiveTime;
        VlxDebug.Log("mDefaultSkyColor = " + mDefaultSkyColor, 200);
    }

    public void Activate() => SetRunning(true, "EnvironmentEvent Activate = ");

    public void DeActivate() => SetRunning(false, "EnvironmentEvent DeActivate = ");

    public void Update()
    {
        float progress = Math.Clamp((pNow - mStartTime) / _ActiveTime, 0f, 1f);
        // With 20 seconds, 5 seconds after Activate give 0.25, and 5 seconds after DeActivate give
        // 0.75.
        float blend = mIsRunning ? progress : 1f - progress;
        for (int i = 0; i < _LightOff.Count; i++)
        {
            _LightOff[i].Intensity = mIntensity[i] * (1f - blend);
        }
        foreach (Light light in _LightOn)
        {
            light.Intensity = blend;
        }
        Runtime.Current.Surroundings.SkyColor = Color.Lerp(mDefaultSkyColor, _SkyColor, blend);
        Runtime.Current.Surroundings.AmbientColor = Color.Lerp(mAmbientLight, _AmbientLight, blend);
    }

    private void SetRunning(bool running, string text)
    {
        VlxDebug.Log(text + Runtime.Current.Time.UtcNow.LocalDateTime, 200);
        mStartTime = pNow;
        mIsRunning = running;
    }
}
