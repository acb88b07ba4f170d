namespace Veltrix.Content;

/// <summary>Texts and images of a question's prompt.</summary>
public class VisualPrompt
{
    public List<string> pText = [];
    public ImageList pImg = [];
}

/// <summary>The prompt of a question, and the spoken feedback to its answer.</summary>
public class ContentPrompt
{
    public AudioList pAudio = [];
    public VisualPrompt? pVisual;

    /// <summary>One entry for each variant of the praise.</summary>
    public AudioList[] pPosFeedback = [];

    public AudioList[] pNegFeedback = [];
}
