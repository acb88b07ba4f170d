namespace Brindlemoor.SceneParts;

/// <summary>Moves its object from one position to another in a given time, and then calls <see cref="MoveComplete"/>.</summary>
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
            Transform.Position = GetPositionAt(fraction);
            elapsed += Runtime.Current.Time.Delta;
            yield return null;
        }
        // The object is not placed at the end position itself, because the callback decides what happens to it there.
        MoveComplete?.Invoke();
    }

    protected virtual Vector3 GetPositionAt(float fraction) => Vector3.Lerp(_StartPosition, _EndPosition, fraction);

    protected override void OnDestroyed() => MoveComplete = null;
}
