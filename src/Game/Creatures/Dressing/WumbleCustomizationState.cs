using Brindlemoor.Creatures;

namespace Brindlemoor.GameFlow;

/// <summary>The wardrobe. The parameters: the creature's entry, none for the one that leads, and the place from which the player comes.</summary>
public class WumbleCustomizationState : BaseStateLogic;
