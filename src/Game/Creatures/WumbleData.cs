namespace Brindlemoor.Creatures;

/// <summary>What a leader looks like that is a creature of the player's own. Until there are creatures, nobody has one.</summary>
public class WumbleData;
