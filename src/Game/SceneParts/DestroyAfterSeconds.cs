namespace Brindlemoor.SceneParts;

/// <summary>Destroys its object some time after the start, or after <see cref="StartDestroyTimer"/> was called.</summary>
public class DestroyAfterSeconds : Component
{
    public float _DestroyTimer;
    public bool _StartTimerOnEnable;

    public void StartDestroyTimer() => Destroy(Owner, _DestroyTimer);

    protected override void OnStarted()
    {
        if (_StartTimerOnEnable)
        {
            StartDestroyTimer();
        }
    }
}
