namespace Brindlemoor.Battles;

/// <summary>Counts a number up over some time.</summary>
public class UiTextScoreIncrementer : Component
{
    public TextElement? _Text;
    public float _IncrementDuration = 1f;
    public int _CurrentValue;

    /// <summary>What is still to be counted.</summary>
    private int mRest;

    /// <summary>Counts from one number to another, in place of what is being counted.</summary>
    public void IncrementScore(int start, int end)
    {
        StopAllRoutines();
        StartRoutine(RunScoreIncrement(start, end));
    }

    /// <summary>Counts on. What was still to be counted is part of the sum.</summary>
    public void IncrementScore(int valueToAdd) => IncrementScore(_CurrentValue, _CurrentValue + mRest + valueToAdd);

    /// <summary>Hides the number and begins at 0 again.</summary>
    public void Clear()
    {
        StopAllRoutines();
        _CurrentValue = mRest = 0;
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
        mRest = end - value;
        if (_Text != null)
        {
            _Text.Text = $"{value}";
        }
    }
}
