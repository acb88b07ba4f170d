using System.Xml.Serialization;

namespace Veltrix.Achievement;

/// <summary>Progress on one task, as reported to the server.</summary>
[XmlRoot("ATS")]
public class AchievementTask
{
    /// <summary>ID of the user or group that the task belongs to.</summary>
    [XmlElement("oid")]
    public string OwnerID = "";

    [XmlElement("tid")]
    public int TaskID;

    /// <summary>ID of the achievement, or 0 if the progress belongs to no specific one.</summary>
    [XmlElement("aiid")]
    public int AchievementInfoID;

    /// <summary>ID of the object that the progress relates to.</summary>
    [XmlElement("rid")]
    public string RelatedID = "";

    /// <summary>Amount of progress.</summary>
    [XmlElement("pts")]
    public int Points;

    /// <summary>One of <see cref="AchievementOwner"/>.</summary>
    [XmlElement("etid")]
    public int EntityTypeID;

    public AchievementTask()
    {
    }

    /// <summary>Creates a progress report for the logged-in user.</summary>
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

/// <summary>Task IDs that the code refers to.</summary>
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

/// <summary>The response for one reported task; responses have the same order as the reports.</summary>
[XmlRoot("ATSR")]
public class AchievementTaskSetResponse
{
    [XmlElement("s")]
    public bool Success;

    /// <summary>Whether the server has a new message for the user about the task.</summary>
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
