using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Marks a fighter as a target, and shows whether the attacker's element is strong or weak against it.</summary>
public class ReticleTarget : Component
{
    public UIWidget? _ReticleWidget;
    public Sprite? _SingleTargetSprite;
    public Sprite? _PositiveAOESprite;
    public Sprite? _NegativeAOESprite;
    public bool _EnableReticleCounter;
    public UIWidget? _CounterWidget;
    public Sprite? _PositiveCounterSprite;
    public Sprite? _NegativeCounterSprite;
    public Sprite? _NeutralCounterSprite;

    /// <summary>Darkens the card of a fighter that can't act. Hidden while the fighter is marked, because a target must not look disabled.</summary>
    public SceneObject? _Shade;

    public void SetTargetType(TargetType type)
    {
        if (_ReticleWidget != null && _ReticleWidget._Background != null && Enum.IsDefined(type))
        {
            _ReticleWidget.pSprite = type switch
            {
                TargetType.FRIENDLY_AOE => _PositiveAOESprite,
                TargetType.ENEMY_AOE => _NegativeAOESprite,
                _ => _SingleTargetSprite,
            };
        }
    }

    public void SetCounter(CounterResult result)
    {
        if (_CounterWidget == null)
        {
            return;
        }
        if (result != CounterResult.NONE && _CounterWidget._Background != null)
        {
            _CounterWidget.pSprite = result switch
            {
                CounterResult.POSITIVE => _PositiveCounterSprite,
                CounterResult.NEGATIVE => _NegativeCounterSprite,
                _ => _NeutralCounterSprite,
            };
        }
        _CounterWidget.pVisible = _EnableReticleCounter && result != CounterResult.NONE;
    }

    public void ShowReticle(bool active)
    {
        if (_ReticleWidget != null)
        {
            _ReticleWidget.pVisible = active;
        }
        if (_Shade != null)
        {
            _Shade.IsActive = !active;
        }
        if (!active && _CounterWidget != null)
        {
            _CounterWidget.pVisible = false;
        }
    }
}
