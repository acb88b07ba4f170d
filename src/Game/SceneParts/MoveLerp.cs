namespace Brindlemoor.SceneParts;

/// <summary>Moves its object from one place to another in a given time, and then tells.</summary>
public class MoveLerp : Component
{
    public Vector3 _StartPosition;
    public Vector3 _EndPosition;
    public float _LerpTime;

    /// <summary>Called when the object has arrived.</summary>
    public Action? MoveComplete;

    public void SetLerp(Vector3 startPosition, Vector3 endPosition, float time)
    {
        _StartPosition = startPosition;
        _EndPosition = endPosition;
        _LerpTime = time;
    }

    public void BeginLerp() => StartRoutine(RunLerp());

    protected virtual IEnumerator RunLerp()
    {
        float elapsed = 0f;
        for (float fraction = 0f; fraction < 1f; fraction = _LerpTime > 0f ? elapsed / _LerpTime : 1f)
        {
            Transform.Position = PlaceAt(fraction);
            elapsed += Runtime.Current.Time.Delta;
            yield return null;
        }
        MoveComplete?.Invoke();
    }

    protected virtual Vector3 PlaceAt(float fraction) => Vector3.Lerp(_StartPosition, _EndPosition, fraction);

    protected override void OnDestroyed() => MoveComplete = null;
}
