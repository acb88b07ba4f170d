/*
 * Maps the profile XML to plain objects, with UserProfileData as the root that holds the answers,
 * groups and tags. The attribute strings are the element names in the XML, so changing one stops
 * its field from being filled. Nullable fields stay null if their element is missing, while plain
 * numbers stay 0.
 */
using System.Xml.Serialization;

namespace Veltrix.Profile;

/// <summary>The public profile of a user, with the coins and gems that the user had when it was loaded.</summary>
[XmlRoot("UserProfileDisplayData")]
public partial class UserProfileData
{
    /// <summary>ID of the user.</summary>
    public string ID = "";

    [XmlElement("Avatar")]
    public AvatarDisplayData? AvatarInfo;

    [XmlElement("Ach")]
    public int AchievementCount;

    [XmlElement("Answer")]
    public UserAnswerData? AnswerData;

    /// <summary>
    /// Null if the element is missing; UserProfile.GameCurrency turns that into 0.
    /// </summary>
    [XmlElement("gc")]
    public int? GameCurrency;

    [XmlElement("cc")]
    public int? CashCurrency;

    /// <summary>
    /// Without an attribute the field's own name is the element name, so renaming the field changes
    /// the XML.
    /// </summary>
    public int BuddyCount;

    /// <summary>How often the user's room was visited.</summary>
    public int? ActivityCount;

    /// <summary>
    /// Read from repeated Groups elements directly below the root, without an enclosing list
    /// element.
    /// </summary>
    [XmlElement("Groups")]
    public UserProfileGroupData[]? Groups;

    [XmlElement("UPT")]
    public UserProfileTag? UserProfileTag;
}

[XmlRoot("UPGD")]
public class UserProfileGroupData
{
    public string GroupID = "";
    public int? RoleID;
}

[XmlRoot("UPT")]
public class UserProfileTag
{
    [XmlElement("Date")]
    public DateTime CreateDate;

    [XmlElement("PGID")]
    public int ProductGroupID;

    [XmlElement("User")]
    public Guid UserID;

    [XmlElement("ID")]
    public int UserProfileTagID;

    [XmlElement("ProfileTag")]
    public List<ProfileTag> ProfileTags = [];
}

[XmlRoot("PT")]
public class ProfileTag
{
    [XmlElement("ID")]
    public int TagID;

    [XmlElement("NA")]
    public string? TagName;

    [XmlElement("VAL")]
    public int? Value;
}

/// <summary>The user's answers to the profile questions.</summary>
[XmlRoot("Answer")]
public class UserAnswerData
{
    [XmlElement("ID")]
    public string? UserID;

    [XmlElement("Answers")]
    public ProfileUserAnswer[]? Answers;
}

[XmlRoot("Answers")]
public class ProfileUserAnswer
{
    [XmlElement("AID")]
    public int AnswerID;

    [XmlElement("QID")]
    public int QuestionID;

    /// <summary>
    /// The XML serializer needs this constructor, and the compiler adds none once others are
    /// declared.
    /// </summary>
    public ProfileUserAnswer()
    {
    }

    public ProfileUserAnswer(int questionID, int answerID)
    {
        QuestionID = questionID;
        AnswerID = answerID;
    }

    /// <summary>
    /// Copies both IDs into a separate object, which SetQuestionAnswer stores.
    /// </summary>
    public ProfileUserAnswer(ProfileUserAnswer other)
        : this(other.QuestionID, other.AnswerID)
    {
    }
}
