namespace Engine;

/// <summary>
/// States of a graph that stand for one another. A change that leads to the group's name enters it anew: its behaviours
/// are told, and then the entries say which state begins.
/// </summary>
public sealed class MotionGroup
{
    public string Name = "";

    /// <summary>Ways into the group: the first whose conditions hold is taken, or else the last one.</summary>
    public List<MotionChange> Entries = [];

    public List<GroupBehaviour> Behaviours = [];
}

/// <summary>Something that happens whenever a group of states is entered. All players of a graph share it.</summary>
public abstract class GroupBehaviour
{
    /// <summary>Runs before the entries are looked at, so that it can set what they ask for.</summary>
    public abstract void OnGroupEntered(GraphPlayer player);
}
