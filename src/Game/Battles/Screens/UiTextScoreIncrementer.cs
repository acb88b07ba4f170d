using System.Globalization;

namespace Brindlemoor.Battles;

/// <summary>A number that is counted up over time.</summary>
public class UiTextScoreIncrementer : Component
{
    public TextElement? _Text;
    public float _IncrementDuration = 1f;
    public int _CurrentValue;

    /// <summary>Amount that is still to be added to the shown value.</summary>
    private int mRemainingAmount;

    /// <summary>Counts from one number to another. Stops a count that is still running.</summary>
    public void IncrementScore(int start, int end)
    {
        StopAllRoutines();
        StartRoutine(RunScoreIncrement(start, end));
    }

    /// <summary>Adds to the number. The rest of a count that is still running is included.</summary>
    public void IncrementScore(int valueToAdd) => IncrementScore(_CurrentValue, _CurrentValue + mRemainingAmount + valueToAdd);

    /// <summary>Hides the number and resets it to 0.</summary>
    public void Clear()
    {
        StopAllRoutines();
        _CurrentValue = mRemainingAmount = 0;
        if (_Text != null)
        {
            _Text.Enabled = false;
        }
    }

    private IEnumerator RunScoreIncrement(int start, int end)
    {
        if (_Text != null)
        {
            _Text.Enabled = true;
        }
        for (float timer = 0f; timer < _IncrementDuration; timer += Runtime.Current.Time.Delta)
        {
            Show((int)float.Lerp(start, end, timer / _IncrementDuration), end);
            yield return null;
        }
        Show(end, end);
    }

    private void Show(int value, int end)
    {
        _CurrentValue = value;
        mRemainingAmount = end - value;
        if (_Text != null)
        {
            _Text.Text = value.ToString(CultureInfo.InvariantCulture);
        }
    }
}
