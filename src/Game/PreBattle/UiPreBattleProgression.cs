using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The bar below the party, with the battle and back buttons, the selected power-ups and the level's requirements.</summary>
public class UiPreBattleProgression : UI
{
    public UIButton _BattleButton;

    /// <summary>Covers the battle button while the list of power-ups is open, because a tap there only closes the list.</summary>
    public UIButton _DoneButton;

    /// <summary>Contains the slots for power-ups.</summary>
    public SceneObject _SelectedPowerUps;

    public UIWidget? _LevelName;
    public UIWidget? _EnergyCost;
    public UIWidget? _Power;
    public UIWidget? _PowerRequired;

    /// <summary>Shows whether the party's power is sufficient.</summary>
    public UIWidget? _PowerSign;

    /// <summary>Replaces the energy icon in titan battles, which cost tokens.</summary>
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

    /// <summary>Shows a cost in tokens instead of energy.</summary>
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
        // A titan grows with each defeat, so there is no required power.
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
