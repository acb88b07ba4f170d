using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>The results of a set of questions.</summary>
public class LessonData
{
    [XmlElement("Lesson")]
    public LessonDataLesson[] Lesson = [];
}

public class LessonDataLesson
{
    public int ActivityId;
    public int LessonId;

    /// <summary>The skill that the questions tested.</summary>
    public string? SkillAddress;

    public int Level;
    public int SubLevelId;
    public int NumQuestions;
    public int Status;
}

/// <summary>The lessons that a user has mastered.</summary>
public class MasteryData
{
    [XmlElement("Lesson")]
    public MasteryDataLesson[] Lesson = [];
}

public class MasteryDataLesson
{
    public int ActivityId;
    public int LessonId;
}
