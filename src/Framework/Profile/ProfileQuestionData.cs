/*
 * Models the profile questions as a tree of lists, questions and answers that is read from XML
 * with short element names. Each level finds its children by ID with a linear search, returning
 * the first match, or null if the array is missing or nothing fits. Callers can therefore chain
 * the lookups from list to question to answer.
 */
using System.Xml.Serialization;

namespace Veltrix.Profile;

/// <summary>The questions that users can answer in their profiles.</summary>
[XmlRoot("QuestionData")]
public class ProfileQuestionData
{
    /// <summary>
    /// Question and answer IDs are separate number ranges: 32 is both ANSWER_TRUE and
    /// GENDER_QUESTIONS, and 33 both ANSWER_FALSE and COUNTRY_QUESTIONS. Compare each only with IDs
    /// of its own kind.
    /// </summary>
    public const int ANSWER_BOY = 227;
    public const int ANSWER_GIRL = 228;
    public const int ANSWER_UNKNOWN = 229;
    public const int ANSWER_TRUE = 32;
    public const int ANSWER_FALSE = 33;
    public const int COUNTRY_QUESTIONS = 33;
    public const int GENDER_QUESTIONS = 32;
    public const int LIST_ID_FAVORITES = 1;
    public const int LIST_ID_STATUS = 2;
    public const int LIST_ID_GROUPS = 3;

    [XmlElement("QL")]
    public ProfileQuestionList[]? Lists;

    /// <summary>Returns the ID of the answer for a gender.</summary>
    public static int ConvertGenderAnswerID(Gender gender) => gender switch
    {
        Gender.Male => ANSWER_BOY,
        Gender.Female => ANSWER_GIRL,
        _ => ANSWER_UNKNOWN,
    };

    /// <summary>
    /// Replaces the lists with three that have no questions, so GetQuestion on them returns null.
    /// </summary>
    public void InitTestData() => Lists = [new() { ID = LIST_ID_FAVORITES }, new() { ID = LIST_ID_STATUS }, new() { ID = LIST_ID_GROUPS }];
}

[XmlRoot("QL")]
public class ProfileQuestionList
{
    public int ID;

    [XmlElement("Qs")]
    public ProfileQuestion[]? Questions;

    public string? Name;
    public string? ImageURL;

    /// <summary>
    /// Compares the displayed text exactly, so a translated or differently cased text is not found.
    /// </summary>
    public ProfileQuestion? GetQuestion(string s) => Array.Find(Questions ?? [], question => question.DisplayText == s);

    public ProfileQuestion? GetQuestion(int qid) => Array.Find(Questions ?? [], question => question.ID == qid);
}

[XmlRoot("Qs")]
public class ProfileQuestion
{
    [XmlElement("CID")]
    public int CategoryID;

    [XmlElement("Img")]
    public string? ImageURL;

    /// <summary>
    /// Kept as the text from the file, not converted to a bool.
    /// </summary>
    [XmlElement("A")]
    public string? IsActive;

    [XmlElement("L")]
    public string? Locale;

    [XmlElement("Ord")]
    public int Ordinal;

    public int ID;

    [XmlElement("T")]
    public string? DisplayText;

    [XmlElement("Answers")]
    public ProfileAnswer[]? Answers;

    public ProfileAnswer? GetAnswer(int aid) => Array.Find(Answers ?? [], answer => answer.ID == aid);
}

/// <summary>One of the possible answers to a question.</summary>
[XmlRoot("Answers")]
public class ProfileAnswer
{
    public int ID;

    [XmlElement("T")]
    public string? DisplayText;

    [XmlElement("Img")]
    public string? ImageURL;

    [XmlElement("L")]
    public string? Locale;

    /// <summary>
    /// The element is "O" here, but "Ord" for questions.
    /// </summary>
    [XmlElement("O")]
    public int Ordinal;

    [XmlElement("QID")]
    public int QuestionID;

    /// <summary>
    /// XmlSerializer needs a constructor without parameters, and the one below stops the compiler
    /// from supplying it.
    /// </summary>
    public ProfileAnswer()
    {
    }

    /// <summary>
    /// Leaves Locale null and QuestionID 0; set them separately where they matter.
    /// </summary>
    public ProfileAnswer(int id, int ordinal, string displayText, string imageURL)
    {
        ID = id;
        Ordinal = ordinal;
        DisplayText = displayText;
        ImageURL = imageURL;
    }
}
