/*
 * Reads the target's location and rotation in Think rather than at the start, so earlier movements
 * of the target count, and completes in that same call.
 */
namespace Veltrix.Pet;

/// <summary>Teleports the creature to the target.</summary>
public class AIBehavior_TeleportTo : AIBehavior
{
    public AITarget _Target = new();

    public override AIBehaviorState Think(AIActor Actor)
    {
        _Target.Actor = Actor;
        Vector3 location = _Target.GetLocation(out Quaternion rotation);
        Actor.TeleportTo(location, rotation, spawnTeleportEffect: true);
        return SetState(AIBehaviorState.COMPLETED);
    }
}
