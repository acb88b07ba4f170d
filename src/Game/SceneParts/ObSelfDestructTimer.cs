namespace Brindlemoor.SceneParts;

/// <summary>Removes its object some time after it was enabled.</summary>
public class ObSelfDestructTimer : Component
{
    public float _SelfDestructTime = 1f;

    /// <summary>The pool to which the object returns; if null, the object is destroyed.</summary>
    public ObjectPool? _Pool;

    public void DestroySelf()
    {
        if (_Pool != null)
        {
            _Pool.Despawn(Owner);
        }
        else
        {
            Destroy(Owner);
        }
    }

    protected override void OnEnabled() => CallLater(nameof(DestroySelf), _SelfDestructTime);

    protected override void OnDisabled() => CancelCalls(nameof(DestroySelf));
}
