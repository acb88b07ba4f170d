namespace Brindlemoor.Battles;

/// <summary>Counts a number up over some time.</summary>
public class UiTextScoreIncrementer : Component
{
    public TextElement? _Text;
    public float _IncrementDuration = 1f;
    public int _CurrentValue;

    public void IncrementScore(int start, int end) => StartRoutine(RunScoreIncrement(start, end));

    public void IncrementScore(int valueToAdd) => IncrementScore(_CurrentValue, _CurrentValue + valueToAdd);

    /// <summary>Hides the number and begins at 0 again.</summary>
    public void Clear()
    {
        StopAllRoutines();
        _CurrentValue = 0;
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
            Show((int)float.Lerp(start, end, timer / _IncrementDuration));
            yield return null;
        }
        Show(end);
    }

    private void Show(int value)
    {
        _CurrentValue = value;
        if (_Text != null)
        {
            _Text.Text = $"{value}";
        }
    }
}
