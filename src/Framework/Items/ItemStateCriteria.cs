using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>A condition of a state; its XML includes its type.</summary>
[XmlInclude(typeof(ItemStateCriteriaLength))]
[XmlInclude(typeof(ItemStateCriteriaConsumable))]
[XmlInclude(typeof(ItemStateCriteriaReplenishable))]
[XmlInclude(typeof(ItemStateCriteriaOverride))]
[XmlInclude(typeof(ItemStateCriteriaSpeedUpItem))]
[XmlInclude(typeof(ItemStateCriteriaExpiry))]
public class ItemStateCriteria
{
    public ItemStateCriteriaType Type;

    public bool ShouldSerializeType() => Type != 0;
}

public enum ItemStateCriteriaType
{
    [XmlEnum("1")]
    Length = 1,

    [XmlEnum("2")]
    ConsumableItem = 2,

    [XmlEnum("3")]
    ReplenishableItem = 3,

    [XmlEnum("4")]
    SpeedUpItem = 4,

    [XmlEnum("5")]
    StateExpiry = 5,
}

/// <summary>The state lasts for a certain time.</summary>
public class ItemStateCriteriaLength : ItemStateCriteria
{
    public int Period;
}

/// <summary>The state uses up other items.</summary>
public class ItemStateCriteriaConsumable : ItemStateCriteria
{
    public int ItemID;
    public bool ConsumeUses;
    public int Amount;
}

/// <summary>The item's uses are refilled over time.</summary>
public class ItemStateCriteriaReplenishable : ItemStateCriteria
{
    public bool ApplyRank;
    public int? PointTypeID;

    [XmlElement("ReplenishableRates")]
    public List<ReplenishableRate> ReplenishableRates = [];
}

/// <summary>How fast uses are refilled from a certain rank on.</summary>
public class ReplenishableRate
{
    public int Uses;
    public double Rate;
    public int MaxUses;
    public int? Rank;
}

/// <summary>Other items replace the state's conditions.</summary>
public class ItemStateCriteriaOverride : ItemStateCriteria
{
    public int ItemID { get; set; }

    public bool ConsumeUses { get; set; }

    public int Amount { get; set; }
}

/// <summary>Another item shortens the state.</summary>
public class ItemStateCriteriaSpeedUpItem : ItemStateCriteria
{
    public int ItemID { get; set; }

    public bool ConsumeUses { get; set; }

    public int Amount { get; set; }

    public bool ChangeState { get; set; }

    public int EndStateID { get; set; }

    public int SpeedUpCapacity { get; set; }

    public bool SpeedUpUses { get; set; }
}

/// <summary>The state expires after a certain time.</summary>
public class ItemStateCriteriaExpiry : ItemStateCriteria
{
    public int Period;
    public int EndStateID;
}
