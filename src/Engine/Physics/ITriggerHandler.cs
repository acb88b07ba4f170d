namespace Engine;

/// <summary>Called when a collider enters, stays in or leaves a trigger. Handlers on both objects are called, each with the other's collider.</summary>
public interface ITriggerHandler
{
    void OnTriggerEntered(Collider other);

    /// <summary>Called in every frame after the one of the entry.</summary>
    void OnTriggerStayed(Collider other)
    {
    }

    void OnTriggerLeft(Collider other)
    {
    }
}
