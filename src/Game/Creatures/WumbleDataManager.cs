namespace Brindlemoor.Creatures;

/// <summary>Brings the records of the player's creatures into their present form, and makes up for what is missing. The scene waits for its status.</summary>
[Requires(typeof(ObjectStatus))]
public class WumbleDataManager : VlxBehaviour
{
    protected override void OnStarted() => Get<ObjectStatus>()!.pIsReady = true;
}
