using System.Xml.Serialization;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>The table of tasks that are done step by step.</summary>
public sealed class AchievementTasks
{
    [XmlElement("Task")]
    public List<TaskRules> Rules = [];
}

/// <summary>One task: by its number steps are reported, by that of its group the user's count is told.</summary>
public sealed class TaskRules
{
    [XmlAttribute]
    public int ID;

    [XmlAttribute]
    public int Group;

    /// <summary>Of all steps that have to do with the same thing only the first counts.</summary>
    [XmlAttribute]
    public bool CountsOnce;

    /// <summary>Begins anew when its last reward was fetched.</summary>
    [XmlAttribute]
    public bool Restarts;

    /// <summary>The lowest first.</summary>
    [XmlElement("Level")]
    public List<TaskLevel> Levels = [];
}

/// <summary>One level of a task.</summary>
public sealed class TaskLevel
{
    /// <summary>The number by which its reward is fetched.</summary>
    [XmlAttribute]
    public int Info;

    /// <summary>The steps it takes, counted from the beginning.</summary>
    [XmlAttribute]
    public int Count;

    [XmlElement("ATR")]
    public List<AchievementTaskReward> Rewards = [];
}
