namespace Brindlemoor.SceneParts;

/// <summary>Scales its object over time whenever it is enabled.</summary>
public class Scale : VlxBehaviour
{
    public Vector3 _StartScale;
    public Vector3 _EndScale;
    public float _Duration = 1f;

    /// <summary>Whether to start from the current scale instead of <see cref="_StartScale"/>.</summary>
    public bool _UseCurrentScale = true;

    public void BeginScale()
    {
        if (_UseCurrentScale)
        {
            _StartScale = Transform.LocalScale;
        }
        StartRoutine(RunScale());
    }

    protected override void OnEnabled() => BeginScale();

    private IEnumerator RunScale()
    {
        for (float elapsed = 0f; elapsed < _Duration; elapsed += Runtime.Current.Time.Delta)
        {
            Transform.LocalScale = Vector3.Lerp(_StartScale, _EndScale, elapsed / _Duration);
            yield return null;
        }
        Transform.LocalScale = _EndScale;
    }
}
