namespace Engine;

/// <summary>Hears when a collider enters, stays in or leaves a trigger; both objects are told of each other's collider.</summary>
public interface ITriggerHandler
{
    void OnTriggerEntered(Collider other);

    /// <summary>Called in every frame from the one after the entry on.</summary>
    void OnTriggerStayed(Collider other)
    {
    }

    void OnTriggerLeft(Collider other)
    {
    }
}
