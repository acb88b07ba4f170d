namespace Engine;

/// <summary>
/// A group of alternative states in a graph. A change to the group's name calls its behaviours, and then the entries decide which
/// state begins.
/// </summary>
public sealed class MotionGroup
{
    public string Name = "";

    /// <summary>The changes into the group. The first one whose conditions are true is taken, or else the last one.</summary>
    public List<MotionChange> Entries = [];

    public List<GroupBehaviour> Behaviours = [];
}

/// <summary>Code that runs whenever a group of states is entered. All players of a graph share the same instance.</summary>
public abstract class GroupBehaviour
{
    /// <summary>Called before the entries are checked, so that it can set the parameters in their conditions.</summary>
    public abstract void OnGroupEntered(GraphPlayer player);
}
