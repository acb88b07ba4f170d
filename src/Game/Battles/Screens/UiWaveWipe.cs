using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The transition between two waves. It announces the next wave and covers the screen while the battle changes its background.</summary>
public partial class UiWaveWipe : UI
{
    public UIWidget? _DetailWidget;
    public UIWidget? _CountWidget;
    public LocaleString _BoardClear = new();
    public LocaleString _BossFight = new();

    /// <summary>Seconds between the end of a wave and the transition.</summary>
    public float _Delay;

    /// <summary>Seconds for the movement of the arrow in <see cref="UiWaveProgress"/>.</summary>
    public float _Duration;
    public AudioClip? _WaveStartSFX;

    /// <summary>Index of the wave that the next transition announces.</summary>
    private int mCurrentWave = 1;

    /// <summary>Raised with the index of the next wave and the duration of the arrow's movement.</summary>
    public static event Action<int, float>? WaveWipeBegin;

    /// <summary>Raised when the transition covers the screen, with a number that is one higher than the index of the next wave.</summary>
    public static event Action<int>? WaveReachedHalfway;

    /// <summary>Raised at the end of the transition, with the same number as <see cref="WaveReachedHalfway"/>.</summary>
    public static event Action<int>? WaveWipeEnd;

    public void Play(WaveInfo[] waves)
    {
        Owner.IsActive = true;
        StartRoutine(DoWaveWipe(waves));
    }

    /// <summary>Called by the animation when it covers the screen.</summary>
    public void OnAnimInCenter() => WaveReachedHalfway?.Invoke(mCurrentWave);

    /// <summary>Called by the animation at its end.</summary>
    public void OnAnimComplete()
    {
        Owner.IsActive = false;
        WaveWipeEnd?.Invoke(mCurrentWave);
    }

    protected override void OnInitialize()
    {
        BattleManager.WaveEnded += OnWaveEnded;
        BattleManager.WaveStarted += OnWaveStarted;
    }

    protected override void OnDestroyed()
    {
        BattleManager.WaveEnded -= OnWaveEnded;
        BattleManager.WaveStarted -= OnWaveStarted;
        base.OnDestroyed();
    }

    /// <summary>Hides the transition if the battle has stopped waiting for it.</summary>
    private void OnWaveStarted(bool enemiesBegin) => Owner.IsActive = false;

    private void OnWaveEnded() => Play(GameManager.pInstance!.pCurrentLevelInfo._Level!._Waves);

    private IEnumerator DoWaveWipe(WaveInfo[] waves)
    {
        yield return Wait.Seconds(_Delay);
        BattleSound.Play(_WaveStartSFX);
        WaveInfo wave = waves[mCurrentWave];
        _DetailWidget!.pText = wave.pIsBossWave ? _BossFight.GetLocalizedString() : wave._ClearBoard ? _BoardClear.GetLocalizedString() : "";
        _CountWidget!.pText = $"Wave {mCurrentWave + 1}/{waves.Length}";
        WaveWipeBegin?.Invoke(mCurrentWave, _Duration);
        mCurrentWave++;
        if (TryGet(out GraphPlayer? animator))
        {
            animator.SetTrigger("Enter");
        }
        else
        {
            OnAnimInCenter();
            OnAnimComplete();
        }
    }
}
