namespace Brindlemoor.Tutorials;

/// <summary>A part of the game's story. Until stories can be shown, each is over at once.</summary>
public class StorySequenceController : VlxBehaviour
{
    /// <summary>Shows the story; one of the two is called when it has ended or was skipped.</summary>
    public void Show(Action onComplete, Action onSkip, bool destroyOnCompletion)
    {
        if (destroyOnCompletion)
        {
            Destroy(Owner);
        }
        onComplete();
    }
}
