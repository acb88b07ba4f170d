using System.Xml.Serialization;

namespace Brindlemoor.Events;

/// <summary>A day of the bonus calendar. The rewards are only for display; the player gets what belongs to the achievement.</summary>
public class DailyBonus
{
    public int Day;

    [XmlElement("Rewards")]
    public List<DailyBonusRewards> Rewards = [];

    public int AchID;

    /// <summary>Image that is shown instead of the rewards.</summary>
    public string IconRes = "";
}

public class DailyBonusRewards
{
    /// <summary>"Item", "Gems" or "Coins".</summary>
    public string Type = "";

    /// <summary>Id of the item.</summary>
    public int Value;

    public int Quantity;
}

/// <summary>A slot for the game's own advertisements.</summary>
public class Promo
{
    public string SlotName = "";
    public LocaleString SubTitleText = new();
    public LocaleString ButtonText = new();
    public string BkgIconRes = "";
    public string IconRes = "";
    public int MissionID;
    public LocaleString MissionErrorText = new();
    public int TaskID;
    public LocaleString TaskErrorText = new();

    [XmlElement("DealOfTheDay")]
    public List<DealOfTheDayPromo> Deal = [];

    [XmlElement("SceneChange")]
    public SceneChange? SceneTransition;

    [XmlElement("LocationChange")]
    public LocationChange? Location;
}

public class DealOfTheDayPromo
{
    public int ItemID;
    public int StoreID;
    public string Category = "";
    public string Store = "";

    [XmlElement("Gender")]
    public Gender? GenderType;

    /// <summary>Minimum age of the account in days.</summary>
    public int? DaysOlder;
}

public class SceneChange
{
    public string Scene = "";
    public bool IsRace;
}

public class LocationChange
{
    public float PosX;
    public float PosY;
    public float PosZ;
}
