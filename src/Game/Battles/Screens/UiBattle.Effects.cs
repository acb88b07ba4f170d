using Veltrix.Ui;

namespace Brindlemoor.Battles;

// Short effects and texts. Their prefabs destroy themselves.
public partial class UiBattle
{
    /// <summary>Minimum distance between a tip's centre and the edges of the screen; long texts need more.</summary>
    private const float MIN_TIP_MARGIN = 130f;

    /// <summary>Scale that a tip reaches when it appears.</summary>
    private const float MAX_TIP_SCALE = 1.35f;

    /// <summary>Height that a tip's text reaches above the point at which the tip appears.</summary>
    private const float TIP_RISE = 235f;

    /// <summary>Height that an icon above the text adds to <see cref="TIP_RISE"/>.</summary>
    private const float TIP_ICON_RISE = 40f;

    /// <summary>Minimum vertical distance between tips that appear over a fighter at about the same time.</summary>
    private const float TIP_DISTANCE = 80f;

    /// <summary>Seconds after which a tip has risen far enough for another one to appear at the same position.</summary>
    private const float TIP_CLEARING_TIME = 0.4f;

    /// <summary>Positions of the last tips, with the time at which each appeared.</summary>
    private readonly List<(Vector3 Position, float Time)> mRecentTips = [];

    public UIWidget? _FloatingTextTemplate;

    /// <summary>Template for numbers that are shown with the icon of their stat.</summary>
    public UIWidget? _FloatingStatTemplate;
    public UIWidget? _WordTurnTierTemplate;
    public ElementRect? _WordSubmitEnergyBolt;

    /// <summary>Announces the quality of a word above the board. Better words get a larger text.</summary>
    public void ShowTurnTier(WordTurnTierData tier)
    {
        if (_WordTurnTierTemplate == null)
        {
            return;
        }
        ScrabbleManager? board = ScrabbleManager.pInstance;
        Transform holder = board == null || board._UiScrabble == null ? Transform : board._UiScrabble.Transform;
        UIWidget banner = Instantiate(_WordTurnTierTemplate, holder);
        banner.Transform.LocalScale *= 0.75f + (0.03f * tier._Amount);
        banner.pText = tier._Descriptor.GetLocalizedString();
        BattleSound.Play(tier._SFX);
    }

    public void ShowFloatingTip(FloatingText text)
    {
        StatChangeEffects? effects = text.mStatChangeEffects;
        // The icon is beside the number of a stat, but above any other text.
        bool isStat = effects is { _StatChangeType: StatChangeType.NONE };
        UIWidget? template = isStat ? _FloatingStatTemplate : _FloatingTextTemplate;
        if (template == null || _EffectsHolder == null)
        {
            return;
        }
        UIWidget tip = Instantiate(template, _EffectsHolder);
        tip.pText = text.mText;
        // Keep tips readable for fighters at the edge of the screen or close to the buttons.
        Rect visibleArea = _EffectsHolder.WorldRect;
        Vector3 scale = _EffectsHolder.WorldScale;
        float margin = MathF.Max(MIN_TIP_MARGIN, tip._Text!.PreferredWidth / 2f * MAX_TIP_SCALE) * scale.X;
        float x = Math.Clamp(text.mPosition.X, visibleArea.X + margin, visibleArea.Right - margin);
        float rise = (isStat || effects?._Sprite == null ? TIP_RISE : TIP_RISE + TIP_ICON_RISE) * scale.Y;
        tip.Transform.Position = AvoidRecentTips(text.mPosition with { X = x, Y = MathF.Min(text.mPosition.Y, pButtonBottom - rise) }, TIP_DISTANCE * scale.Y);
        tip.pTextColor = text.mColor;
        if (tip._Background != null)
        {
            tip._Background.Enabled = effects?._Sprite != null;
            tip._Background.Sprite = effects?._Sprite;
        }
    }

    /// <summary>Lowers the position of a new tip if it would cover a recent one.</summary>
    private Vector3 AvoidRecentTips(Vector3 position, float distance)
    {
        float now = Runtime.Current.Time.Now;
        mRecentTips.RemoveAll(tip => now - tip.Time >= TIP_CLEARING_TIME);
        while (mRecentTips.Exists(tip => MathF.Abs(tip.Position.X - position.X) < distance && MathF.Abs(tip.Position.Y - position.Y) < distance))
        {
            position.Y -= distance;
        }
        mRecentTips.Add((position, now));
        return position;
    }

    /// <summary>Shows an energy bolt between two points of the screen.</summary>
    public void CreateEnergyBolt(Vector3 start, Vector3 end)
    {
        if (_WordSubmitEnergyBolt != null)
        {
            Stretch(_WordSubmitEnergyBolt, start, end);
        }
    }

    private void Stretch(ElementRect template, Vector3 start, Vector3 end)
    {
        ElementRect bolt = Instantiate(template, Transform);
        Vector3 direction = end - start;
        bolt.Position = (start + end) / 2f;
        bolt.LocalEulerAngles = new Vector3(0f, 0f, MathF.Atan2(direction.Y, direction.X) * (180f / MathF.PI));
        bolt.SizeDelta = new Vector2(direction.Length() / Transform.WorldScale.X, bolt.SizeDelta.Y);
    }
}

/// <summary>A text that rises from a fighter.</summary>
public sealed record FloatingText(Vector3 mPosition, string mText, Color mColor, StatChangeEffects? mStatChangeEffects = null)
{
    /// <summary>Colour for changes that help the fighter.</summary>
    public static readonly Color Good = new(0.64f, 0.93f, 0.36f);

    /// <summary>Colour for changes that harm the fighter.</summary>
    public static readonly Color Bad = new(1f, 0.45f, 0.38f);
}

public enum StatChangeType
{
    NONE,
    DODGE,
    CRITICAL,
    SPEED,
}

/// <summary>How a dodge, a critical hit or a second attack is shown.</summary>
public class StatChangeEffects
{
    public StatChangeType _StatChangeType;
    public Sprite? _Sprite;
    public Color _Colour = Color.White;
    public SceneObject? _StatChangeFx;
}
