namespace Brindlemoor.SceneParts;

/// <summary>Removes its object some time after it was switched on.</summary>
public class ObSelfDestructTimer : Component
{
    public float _SelfDestructTime = 1f;

    /// <summary>Takes the object back; without one it is destroyed.</summary>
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
