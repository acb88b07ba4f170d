namespace Veltrix.Content;

/// <summary>What a question shows of its prompt.</summary>
public class VisualPrompt
{
    public List<string> pText = [];
    public ImageList pImg = [];
}

/// <summary>How a question is put, and what is said to its answer.</summary>
public class ContentPrompt
{
    public AudioList pAudio = [];
    public VisualPrompt? pVisual;

    /// <summary>One for each way of praising.</summary>
    public AudioList[] pPosFeedback = [];

    public AudioList[] pNegFeedback = [];
}
