/*
 * Holds the records that ContentService sends and receives as JSON. Field names are the JSON
 * names, so renaming a field changes what is exchanged. A response nests rounds, questions and
 * answers down to Asset, which also loads its picture or sound and keeps it.
 */
namespace Veltrix.Web;

/// <summary>A picture or a sound of the question game.</summary>
public class Asset
{
    public string? AssetType;
    public string? Url;

    private EngineObject? mAsset;

    /// <summary>
    /// The type pattern covers both names before the &amp;&amp; applies, so a picture needs a URL
    /// as well.
    /// </summary>
    public bool pIsLoadable => AssetType is "Image" or "Sound" && !string.IsNullOrEmpty(Url);

    public Texture? pTexture => mAsset as Texture;

    public AudioClip? pAudioClip => mAsset as AudioClip;

    /// <summary>Loads the picture or sound; calls back when it is there, and also when there is none to be had.</summary>
    public void LoadAsset(Action<object?> callback, object? userData)
    {
        // Other types start no load and get no callback. Url is not checked here, so test
        // pIsLoadable first.
        if (AssetType is not ("Image" or "Sound"))
        {
            return;
        }
        ResourceType type = AssetType == "Image" ? ResourceType.IMAGE : ResourceType.AUDIO;
        ResourceManager.Load(
            Url!,
            (url, loadEvent, _, loaded, _) =>
            {
                if (!loadEvent.IsFinal())
                {
                    return;
                }
                // After a failed load mAsset stays as it was and the callback still runs, so
                // callers have to check pTexture or pAudioClip.
                if (loaded is EngineObject asset)
                {
                    mAsset = asset;
                    // Names the asset after the last part of its URL: quiz/cat.png gives cat.png.
                    // Without a slash, LastIndexOf returns -1 and the whole text is kept.
                    asset.Name = url[(url.LastIndexOf('/') + 1)..];
                }
                callback(userData);
            },
            type);
    }
}

public class Answer
{
    public string? Id;
    public List<Asset>? Parts;
    public bool IsCorrectAnswer;
}

public class Question
{
    public string? Id;
    public List<Asset>? Parts;
    public List<Answer>? Answers;
}

public class Round
{
    public List<Question>? Questions;
}

public class GameSetup
{
    /// <summary>-1 makes every question a round's end, 0 none.</summary>
    public int QuestionsPerRound;

    public int CorrectAnswer;
    public int InCorrectAnswer;
}

public class UserQuestionRequest
{
    public string? GameID;
}

public class UserQuestionResponse
{
    public string? SetID;
    public string? UserID;
    public GameSetup? GameSetup;
    public List<Asset>? Prompt;
    public List<Round>? Rounds;
}

/// <summary>What the player answered in one game.</summary>
public class UserAnswer
{
    public string? GameId;
    public string? SetID;
    public string? UserID;
    public List<UserQuestionAnswer>? UserQuestionAnswers;
}

public class UserQuestionAnswer
{
    public string? QuestionID;
    public int NoOfRights;
    public int Attempts;
    public bool InterventionUsed;
    public List<UserAnswerDetail>? Answers;
}

public class UserAnswerDetail
{
    public string? AnswerID;
}

public class UserQuestionAnswerResponse
{
    /// <summary>
    /// Stays false if the JSON lacks it.
    /// </summary>
    public bool Success;
}
