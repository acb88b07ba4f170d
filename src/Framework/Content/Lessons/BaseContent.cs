/*
 * Holds plain data without logic: a question carries its voices and answers, and a sequence answer
 * adds how it is displayed.
 */
namespace Veltrix.Content;

/// <summary>Content that a game shows, with its image and voices loaded.</summary>
public class BaseContent
{
    public string? _Text;
    public Texture? _Texture;
    public List<AudioClip> _DisplayVOs = [];
    public int _ID;
}

public class Question_Old : BaseContent
{
    public List<AudioClip> _PromptVOs = [];
    public List<Answer_Old> _Answers = [];
}

public class Answer_Old : BaseContent
{
    public bool _IsCorrect;
    /// <summary>
    /// ContentInterface counts results by this key; an answer reported with null is not counted.
    /// </summary>
    public ContentRK? _ContentRK;
}

public class SequenceAnswer : Answer_Old
{
    public DisplayType _DisplayType;

    public enum DisplayType
    {
        DISPLAY,
        HIDE,
        HINT,
    }
}
