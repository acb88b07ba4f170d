using System.Linq;

namespace Veltrix.Web;

public class UserQuestionRequest
{
    public string? GameID;
}

/// <summary>The questions of one game for one user.</summary>
public class UserQuestionResponse
{
    public string? SetID;
    public string? UserID;
    public DateTime GeneratedDate;
    public GameSetup? GameSetup;
    public string? Version;
    public List<Asset>? Prompt;
    public List<Attribute>? Attributes;
    public List<Round>? Rounds;

    public string? GetAttribute(string name) => Attribute.Find(Attributes, name);

    /// <summary>Returns the values of all attributes whose names begin with the given text, or null if there are no attributes at all.</summary>
    public List<string?>? GetAllAttributes(string name) =>
        Attributes is { Count: > 0 }
            ? [.. Attributes.Where(attribute => attribute.Key?.StartsWith(name, StringComparison.Ordinal) == true).Select(static attribute => attribute.Value)]
            : null;
}

/// <summary>What is shown or said before the questions.</summary>
public class Prompt
{
    public List<Asset>? Parts;
}

public class Round
{
    public List<Question>? Questions;
}

/// <summary>Base class of questions and answers.</summary>
public abstract class Base
{
    public string? Id;
    public List<Asset>? Parts;
    public List<Attribute>? Attributes;

    public string? GetAttribute(string name) => Attribute.Find(Attributes, name);
}

public class Question : Base
{
    public List<Answer>? Answers;
    public string? Version;
}

public class Answer : Base
{
    public bool IsCorrectAnswer;
}

/// <summary>A named value that the author has added to a question.</summary>
public class Attribute
{
    public string? Key;
    public string? Value;

    internal static string? Find(List<Attribute>? attributes, string name) => attributes?.Find(attribute => attribute.Key == name)?.Value;
}

/// <summary>Settings of a question game.</summary>
public class GameSetup
{
    public string? ProductMapId;
    public List<GameSetupSkill>? Skills;
    public int GameContentId;
    public string? GameContentDescription;
    public string? ContentType;
    public string? Icon;
    public string? Subject;
    public string? GameName;
    public string? AnswerType;

    /// <summary>Number of questions in a round. With -1, every question ends a round; with 0, none does.</summary>
    public int QuestionsPerRound;

    public int Rounds;
    public Actor? Actor;
    public int? PassingPercentage;
    public string? AnswerDisplayFormat;

    /// <summary>Number of correct answers that a question should have.</summary>
    public int CorrectAnswer;

    public int InCorrectAnswer;
    public InterventionAttributes? InterventionAttributes;
}

public class GameSetupSkill
{
    public string? Id;
    public string? Name;
}

/// <summary>A speaker.</summary>
public class Actor
{
    public int Id;
    public string? Name;
}

/// <summary>Settings for when the game helps the player.</summary>
public class InterventionAttributes
{
    public int? InterventionAttempts;
    public int PlayInstructions;
    public bool InstructionIntervention;
    public int PlayQuestion;
    public bool QuestionIntervention;
    public int PlayHelp;
    public bool HelpIntervention;
}
