namespace Engine;

public abstract partial class Component
{
    /// <summary>Starts a routine on this component; it runs at once up to its first wait.</summary>
    public Routine StartRoutine(IEnumerator steps) => Runtime.Current.Schedule.Start(this, steps);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines() => Runtime.Current.Schedule.StopAll(this);

    /// <summary>Calls a method of this component by name after some scaled seconds; with an interval, repeats it until it is cancelled.</summary>
    public void CallLater(string method, float seconds, float repeat = 0f) =>
        Runtime.Current.Schedule.CallAfter(seconds, () => Messages.SendTo(this, method, null), this, method, repeat);

    /// <summary>Cancels the delayed calls of one method, or all of this component.</summary>
    public void CancelCalls(string? method = null) => Runtime.Current.Schedule.Cancel(this, method);

    public bool IsCallPending(string method) => Runtime.Current.Schedule.IsPending(this, method);

    /// <summary>Sends a message to this component's object; see <see cref="SceneObject.Send"/>.</summary>
    public void Send(string message, object? argument = null, bool needsReceiver = false) => Owner.Send(message, argument, needsReceiver);

    /// <summary>Sends a message to this component's object and all below it.</summary>
    public void SendBelow(string message, object? argument = null, bool needsReceiver = false) => Owner.SendBelow(message, argument, needsReceiver);
}
