using Brindlemoor.Creatures;

namespace Brindlemoor.GameFlow;

/// <summary>
/// The player's egg hatches. The parameters: whether it is the first, the place from which the player comes, and for the store
/// its name and its category.
/// </summary>
public class WumbleCreationState : BaseStateLogic
{
    /// <summary>Asks guests to register after their first creature.</summary>
    public SceneObject? _LoginPopup;
}
