using System.Xml.Serialization;
using Veltrix.Achievement;

namespace Veltrix.Items;

/// <summary>A state through which an owned item can pass.</summary>
public class ItemState
{
    public int ItemStateID;
    public string? Name;
    public ItemStateRule? Rule;
    public int Order;
    public int? AchievementID;

    [XmlElement("Rewards")]
    public AchievementReward[]? Rewards;
}

/// <summary>The conditions that end a state, and what happens then.</summary>
public class ItemStateRule
{
    [XmlElement("Criterias")]
    public List<ItemStateCriteria> Criterias = [];

    public CompletionAction? CompletionAction;
}

public class CompletionAction
{
    public StateTransition Transition;

    public bool ShouldSerializeTransition() => Transition != 0;
}

public enum StateTransition
{
    [XmlEnum("1")]
    NextState = 1,

    [XmlEnum("2")]
    Completion = 2,

    [XmlEnum("3")]
    Deletion = 3,

    [XmlEnum("4")]
    InitialState = 4,

    [XmlEnum("5")]
    Expired = 5,
}
