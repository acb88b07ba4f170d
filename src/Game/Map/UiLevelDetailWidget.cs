using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A row in the list of levels.</summary>
public class UiLevelDetailWidget : UIToggleButton
{
    public TextElement _IndexText;
    public TextElement _NameText;
    public TextElement _TxtPowerNeededAmount;
    public TextElement _TxtEneryNeeded;

    /// <summary>Shown only if the row is unlocked and selected.</summary>
    public UIButton _ButtonGo;
    public UIButton _ButtonSkip;
    public UIWidget _WidgetLocked;

    /// <summary>Shown if the player has won the level.</summary>
    public SceneObject _Won;

    /// <summary>Draws attention to the level that the player has reached.</summary>
    public SceneObject _Next;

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

    public void SetNext(bool isNext) => _Next.IsActive = isNext;

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
