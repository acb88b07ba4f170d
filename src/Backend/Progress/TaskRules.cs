using System.Xml.Serialization;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>The table of tasks that are done step by step.</summary>
public sealed class AchievementTasks
{
    [XmlElement("Task")]
    public List<TaskRules> Rules = [];
}

/// <summary>One task. The game reports steps by its ID, and gets the user's progress by its group.</summary>
public sealed class TaskRules
{
    [XmlAttribute]
    public int ID;

    [XmlAttribute]
    public int Group;

    /// <summary>Whether steps that concern the same thing count only once.</summary>
    [XmlAttribute]
    public bool CountsOnce;

    /// <summary>Whether the task starts again after its last reward was collected.</summary>
    [XmlAttribute]
    public bool Restarts;

    /// <summary>The levels, lowest first.</summary>
    [XmlElement("Level")]
    public List<TaskLevel> Levels = [];
}

/// <summary>One level of a task.</summary>
public sealed class TaskLevel
{
    /// <summary>The ID by which its reward is collected.</summary>
    [XmlAttribute]
    public int Info;

    /// <summary>The number of steps needed, counted from the beginning of the task.</summary>
    [XmlAttribute]
    public int Count;

    [XmlElement("ATR")]
    public List<AchievementTaskReward> Rewards = [];
}
