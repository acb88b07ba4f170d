namespace Brindlemoor.SceneParts;

/// <summary>Removes its object some time after it is told to, or after its start.</summary>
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
