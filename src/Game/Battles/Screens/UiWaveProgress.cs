/*
 * Builds one icon per wave and moves an arrow along them as the battle advances. OnStarted passes
 * the level's waves to SetUpWave, which creates the icons and selects wave 0. After that,
 * UiWaveWipe.WaveWipeBegin calls SetWaveMilestone, which updates the icons and lets MoveArrow set
 * the start and end of a glide that OnFrame carries out. Battle events hide the row during
 * specials and show it again afterwards.
 */
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The waves of the level in a row, with an arrow at the current one.</summary>
public partial class UiWaveProgress : UI
{
    /// <summary>
    /// Name of the child in both wave templates that carries the texture and that the arrow is
    /// attached to.
    /// </summary>
    private const string ICON = "Widget";

    public UIWidget? _ArrowWidget;
    public Texture? _CompletedLevelTexture;
    public Texture? _InCompleteLevelTexture;
    public Texture? _CurrentLevelTexture;
    public Texture? _ExplosionTexture;
    public Texture? _BossTexture;
    public UIWidget? _WaveTemplate;
    public UIWidget? _LastWaveTemplate;
    public UIWidget? _WaveParent;
    public float _YOffset = -30f;
    public Vector2 _SmallIconSize = new(15f, 15f);
    public Vector2 _LargeIconSize = new(35f, 35f);
    public Vector2 _CurrentIconSize = new(35f, 35f);

    /// <summary>Default duration of the arrow's movement in seconds.</summary>
    public float _MoveTimer = 0.5f;

    private readonly List<UIWidget> mWaveWidgets = [];
    /// <summary>
    /// Runs parallel to mWaveWidgets: the same index means the same wave in both.
    /// </summary>
    private WaveInfo[] mWaveInfo = [];
    private UIWidget? mCurrentWaveWidget;
    /// <summary>
    /// True only while the arrow glides; OnFrame does nothing otherwise.
    /// </summary>
    private bool mMove;
    private float mMoveTimer;
    private float mMoveDuration;
    private Vector3 mStartPosition;
    private Vector3 mDestinationPosition;

    /// <summary>Shows a row of waves, with the first as the current one.</summary>
    public void SetUpWave(WaveInfo[] waves)
    {
        mWaveInfo = waves;
        if (_ArrowWidget != null)
        {
            // MoveArrow attaches the arrow to an icon inside the row, so it is taken out before
            // ClearChildren empties the row.
            _ArrowWidget.Transform.SetParent(Transform);
        }
        mWaveWidgets.Clear();
        _WaveParent!.ClearChildren();
        for (int i = 0; i < waves.Length; i++)
        {
            // The last wave has its own template, so a level with a single wave uses only that
            // one.
            UIWidget widget = (i < waves.Length - 1 ? _WaveTemplate : _LastWaveTemplate)!.Duplicate();
            mWaveWidgets.Add(widget);
            _WaveParent.AddWidget(widget);
            widget.Owner.IsActive = true;
            bool isLarge = waves[i]._ClearBoard || waves[i].pIsBossWave;
            // Clearing the board takes precedence over a boss in the choice of texture; both get
            // the large size.
            SetIcon(i, waves[i]._ClearBoard ? _ExplosionTexture : isLarge ? _BossTexture : _InCompleteLevelTexture, isLarge ? _LargeIconSize : _SmallIconSize);
        }
        SetWaveMilestone(0, 0f);
    }

    /// <summary>Moves the arrow to a wave and marks the earlier ones as completed. A duration of 0 uses the default.</summary>
    public void SetWaveMilestone(int wave, float duration)
    {
        // Also covers a level without waves, for which SetUpWave still asks for wave 0.
        if (wave >= mWaveWidgets.Count)
        {
            return;
        }
        mMoveDuration = duration > 0f ? duration : _MoveTimer;
        mCurrentWaveWidget = mWaveWidgets[wave].FindWidget(ICON);
        // For wave 2, icons 0 and 1 become completed and small, and icon 2 becomes the current
        // one. Later icons stay as they are.
        for (int i = 0; i <= wave; i++)
        {
            if (i < wave)
            {
                // A completed boss wave loses its large icon here too.
                SetIcon(i, _CompletedLevelTexture, _SmallIconSize);
            }
            else if (!mWaveInfo[i].pIsBossWave)
            {
                SetIcon(i, _CurrentLevelTexture, _CurrentIconSize);
            }
        }
        MoveArrow(isInstant: wave == 0);
    }

    protected override void OnInitialize()
    {
        if (GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            Destroy(Owner);
            // Leaves before subscribing; the removals in OnDestroyed then have nothing to remove
            // and do no harm.
            return;
        }
        UiWaveWipe.WaveWipeBegin += SetWaveMilestone;
        BattleManager.WaveStarted += OnWaveStarted;
        BattleManager.SpecialStarted += OnSpecialStarted;
        BattleManager.SpecialEnded += OnSpecialEnded;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (StateManager.FindParam<SelectedLevelInfo>() is { _Level: { } level })
        {
            SetUpWave(level._Waves);
        }
    }

    protected override void OnFrame()
    {
        if (!mMove)
        {
            return;
        }
        mMoveTimer += Runtime.Current.Time.Delta;
        // With a duration of 0.5 and 0.125 seconds elapsed, the arrow is a quarter of the way
        // along.
        if (mMoveTimer < mMoveDuration)
        {
            _ArrowWidget!.pPosition = Vector3.Lerp(mStartPosition, mDestinationPosition, mMoveTimer / mMoveDuration);
            return;
        }
        mMoveTimer = 0f;
        mMove = false;
        // The last frame usually overshoots the duration, so the exact destination is set instead
        // of an interpolated point.
        _ArrowWidget!.pPosition = mDestinationPosition;
    }

    protected override void OnDestroyed()
    {
        // These events are static and outlive the widget, so each handler has to be removed.
        UiWaveWipe.WaveWipeBegin -= SetWaveMilestone;
        BattleManager.WaveStarted -= OnWaveStarted;
        BattleManager.SpecialStarted -= OnSpecialStarted;
        BattleManager.SpecialEnded -= OnSpecialEnded;
        base.OnDestroyed();
    }

    private void OnWaveStarted(bool enemiesBegin) => pVisible = true;

    private void OnSpecialStarted(Character caster) => pVisible = false;

    private void OnSpecialEnded() => pVisible = true;

    private void SetIcon(int wave, Texture? texture, Vector2 size)
    {
        UIWidget? icon = mWaveWidgets[wave].FindWidget(ICON);
        if (icon != null)
        {
            icon.pTexture = texture;
            icon.pSize = size;
        }
    }

    private void MoveArrow(bool isInstant)
    {
        // mMove is set only after this check, which is why OnFrame can use the arrow without
        // testing it.
        if (_ArrowWidget == null || mCurrentWaveWidget == null)
        {
            return;
        }
        _ArrowWidget.Transform.SetParent(mCurrentWaveWidget.Transform);
        mMove = !isInstant;
        mMoveTimer = 0f;
        if (isInstant)
        {
            _ArrowWidget.pAnchoredPosition = new Vector3(0f, _YOffset, 0f);
        }
        else
        {
            // The glide starts from wherever the arrow is now, so a call during a running glide
            // continues from that point with the timer back at 0.
            mStartPosition = _ArrowWidget.pPosition;
            // With an offset of -30, an icon at y 100 gives a destination of y 70.
            mDestinationPosition = mCurrentWaveWidget.pPosition + new Vector3(0f, _YOffset, 0f);
        }
    }
}
