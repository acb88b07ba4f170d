using System.Xml.Serialization;

namespace Veltrix.Achievement;

/// <summary>Progress that is reported on one task.</summary>
[XmlRoot("ATS")]
public class AchievementTask
{
    /// <summary>The user, or the group whose task it is.</summary>
    [XmlElement("oid")]
    public string OwnerID = "";

    [XmlElement("tid")]
    public int TaskID;

    /// <summary>0 where no certain achievement is meant.</summary>
    [XmlElement("aiid")]
    public int AchievementInfoID;

    /// <summary>What the progress has to do with.</summary>
    [XmlElement("rid")]
    public string RelatedID = "";

    /// <summary>How much progress.</summary>
    [XmlElement("pts")]
    public int Points;

    /// <summary>One of <see cref="AchievementOwner"/>.</summary>
    [XmlElement("etid")]
    public int EntityTypeID;

    public AchievementTask()
    {
    }

    /// <summary>Progress of the signed-in user.</summary>
    public AchievementTask(int taskID, string relatedID, int achievementInfoID, int points, int entityTypeID)
        : this(UserInfo.pInstance?.UserID ?? "", taskID, relatedID, achievementInfoID, points, entityTypeID)
    {
    }

    public AchievementTask(string ownerID, int taskID, string relatedID, int achievementInfoID, int points, int entityTypeID)
    {
        OwnerID = ownerID;
        TaskID = taskID;
        RelatedID = relatedID;
        AchievementInfoID = achievementInfoID;
        Points = points;
        EntityTypeID = entityTypeID;
    }
}

public static class AchievementOwner
{
    public const int USER = 1;
    public const int GROUP = 2;
}

/// <summary>The tasks whose numbers the code knows.</summary>
public static class UserAchievementTaskType
{
    public const int Visit_Buddy = 165;
}

[XmlRoot("ATSRQ")]
public class AchievementTaskSetRequest
{
    [XmlElement("as")]
    public AchievementTask[] AchievementTaskSet = [];
}

/// <summary>The answer for one reported task; the answers come in the order of the reports.</summary>
[XmlRoot("ATSR")]
public class AchievementTaskSetResponse
{
    [XmlElement("s")]
    public bool Success;

    /// <summary>A message about it waits for the user.</summary>
    [XmlElement("u")]
    public bool UserMessage;

    [XmlElement("a")]
    public string? AchievementName;

    [XmlElement("l")]
    public int Level;

    [XmlElement("AR")]
    public AchievementReward[]? AchievementRewards;

    [XmlElement("aid")]
    public int? AchievementTaskGroupID;

    [XmlElement("LL")]
    public bool? LastLevelCompleted;

    [XmlElement("aiid")]
    public int? AchievementInfoID;
}

[XmlRoot(nameof(ArrayOfAchievementTaskSetResponse), Namespace = XmlNamespaces.SERVICE)]
public class ArrayOfAchievementTaskSetResponse
{
    [XmlElement("AchievementTaskSetResponse")]
    public AchievementTaskSetResponse[] AchievementTaskSetResponse = [];
}
