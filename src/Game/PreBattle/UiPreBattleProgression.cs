using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The bar below the party: the way into battle and back, the power-ups that come along, and what the level asks for.</summary>
public class UiPreBattleProgression : UI
{
    public UIButton _BattleButton;

    /// <summary>Bears the places for power-ups.</summary>
    public SceneObject _SelectedPowerUps;

    public UIWidget? _LevelName;
    public UIWidget? _EnergyCost;
    public UIWidget? _Power;
    public UIWidget? _PowerRequired;

    /// <summary>Tells whether the power is enough.</summary>
    public UIWidget? _PowerSign;

    /// <summary>Stands beside the cost of a fight against a titan, in place of the sign of energy.</summary>
    public Sprite? _TokenSign;

    public Sprite? _EnoughSign;
    public Sprite? _TooLittleSign;
    public Color _EnoughColor = Color.White;
    public Color _TooLittleColor = Color.White;

    public void ShowLevel(LevelData level)
    {
        SetText(_LevelName, level._Name);
        SetText(_EnergyCost, level._EnergyRequired.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>The fight costs tokens and no energy.</summary>
    public void ShowTokens(string cost)
    {
        SetText(_EnergyCost, cost);
        if (_EnergyCost != null)
        {
            _EnergyCost.pSprite = _TokenSign;
        }
    }

    public void ShowPower(int power, int required)
    {
        SetText(_Power, GameUtilities.FormatNumber(power));
        // A titan grows with each defeat: nobody can say how strong is strong enough.
        SetText(_PowerRequired, required > 0 ? "/ " + GameUtilities.FormatNumber(required) : "");
        if (_Power != null)
        {
            _Power.pTextColor = power >= required ? _EnoughColor : _TooLittleColor;
        }
        if (_PowerSign != null)
        {
            _PowerSign.pVisible = required > 0;
            _PowerSign.pSprite = power >= required ? _EnoughSign : _TooLittleSign;
        }
    }
}
