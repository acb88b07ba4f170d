using Veltrix.Ui;

namespace Brindlemoor.Battles;

// What is shown for a moment. The templates remove themselves.
public partial class UiBattle
{
    private const float TIP_MARGIN = 130f;

    /// <summary>How high a tip rises while it can be read.</summary>
    private const float TIP_RISE = 162f;

    public UIWidget? _FloatingTextTemplate;

    /// <summary>For a number that needs the sign of its stat.</summary>
    public UIWidget? _FloatingStatTemplate;
    public UIWidget? _WordTurnTierTemplate;
    public ElementRect? _WordSubmitEnergyBolt;

    /// <summary>Celebrates a good word above the board, the better the larger.</summary>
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
        UIWidget? template = text.mStatChangeEffects is { _StatChangeType: StatChangeType.NONE } ? _FloatingStatTemplate : _FloatingTextTemplate;
        if (template == null || _EffectsHolder == null)
        {
            return;
        }
        UIWidget tip = Instantiate(template, _EffectsHolder);
        // Those who stand at the edge, or reach up to the buttons, can be read as well.
        Rect seen = _EffectsHolder.WorldRect;
        float x = Math.Clamp(text.mPosition.X, seen.X + TIP_MARGIN, seen.Right - TIP_MARGIN);
        tip.Transform.Position = text.mPosition with { X = x, Y = MathF.Min(text.mPosition.Y, pButtonLine - TIP_RISE) };
        tip.pText = text.mText;
        tip.pTextColor = text.mColor;
        if (tip._Background != null)
        {
            tip._Background.Enabled = text.mStatChangeEffects?._Sprite != null;
            tip._Background.Sprite = text.mStatChangeEffects?._Sprite;
        }
    }

    /// <summary>Lets energy leap from a point of the screen to another.</summary>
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
        Vector3 way = end - start;
        bolt.Position = (start + end) / 2f;
        bolt.LocalEulerAngles = new Vector3(0f, 0f, MathF.Atan2(way.Y, way.X) * (180f / MathF.PI));
        bolt.SizeDelta = new Vector2(way.Length() / Transform.WorldScale.X, bolt.SizeDelta.Y);
    }
}

/// <summary>A text that rises from a fighter.</summary>
public sealed record FloatingText(Vector3 mPosition, string mText, Color mColor, StatChangeEffects? mStatChangeEffects = null)
{
    /// <summary>What is good for the fighter.</summary>
    public static readonly Color Good = new(0.64f, 0.93f, 0.36f);

    /// <summary>What hurts it.</summary>
    public static readonly Color Bad = new(1f, 0.45f, 0.38f);
}

public enum StatChangeType
{
    NONE,
    DODGE,
    CRITICAL,
    SPEED,
}

/// <summary>How a dodge, a critical hit or a second hit is shown.</summary>
public class StatChangeEffects
{
    public StatChangeType _StatChangeType;
    public Sprite? _Sprite;
    public Color _Colour = Color.White;
    public SceneObject? _StatChangeFx;
}
