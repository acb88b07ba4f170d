namespace Brindlemoor.SceneParts;

/// <summary>Removes its object some time after it was switched on.</summary>
public class ObSelfDestructTimer : Component
{
    public float _SelfDestructTime = 1f;

    public void DestroySelf() => Destroy(Owner);

    protected override void OnEnabled() => CallLater(nameof(DestroySelf), _SelfDestructTime);

    protected override void OnDisabled() => CancelCalls(nameof(DestroySelf));
}
