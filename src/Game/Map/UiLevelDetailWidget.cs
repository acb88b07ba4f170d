using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A level in the list of levels.</summary>
public class UiLevelDetailWidget : UIToggleButton
{
    public TextElement _IndexText;
    public TextElement _NameText;
    public TextElement _TxtPowerNeededAmount;
    public TextElement _TxtEneryNeeded;

    /// <summary>Seen only on an open row that is selected.</summary>
    public UIButton _ButtonGo;
    public UIButton _ButtonSkip;
    public UIWidget _WidgetLocked;

    /// <summary>Seen on a level that was won.</summary>
    public SceneObject _Won;

    public void Init(LevelData levelData, int index)
    {
        _IndexText.Text = Text(index);
        _NameText.Text = levelData._Name;
        SetLocked(true);
    }

    public void SetEnergyRequired(int amount) => _TxtEneryNeeded.Text = Text(amount);

    public void SetPowerNeededAmount(int amount) => _TxtPowerNeededAmount.Text = GameUtilities.FormatNumber(amount);

    public void SetLocked(bool locked)
    {
        _ButtonGo.Owner.IsActive = !locked;
        _ButtonSkip.Owner.IsActive = !locked;
        _WidgetLocked.Owner.IsActive = locked;
    }

    public void SetWon(bool won) => _Won.IsActive = won;

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
