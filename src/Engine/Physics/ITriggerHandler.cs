namespace Engine;

/// <summary>Hears when a collider enters or leaves a trigger; both objects are told of each other's collider.</summary>
public interface ITriggerHandler
{
    void OnTriggerEntered(Collider other);

    void OnTriggerLeft(Collider other);
}
