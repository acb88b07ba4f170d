namespace Brindlemoor.Tutorials;

/// <summary>Leads from the title screen to the next scene, through some pictures if there are any.</summary>
public class TitleScreenManager : Component
{
    public GameFlow.TutorialManager? _TutorialManager;
    public SceneLoader _SceneLoader;

    /// <summary>Shows the next picture, or loads the next scene if there are no pictures. Called by the title screen's button.</summary>
    public void AdvanceTitleScreen()
    {
        if (_TutorialManager == null)
        {
            _SceneLoader.LoadToScene();
        }
        else if (_TutorialManager.pIsActive)
        {
            _TutorialManager.TakeStep();
        }
        else
        {
            ShowTutorial();
        }
    }

    public void ShowTutorial()
    {
        if (_TutorialManager != null)
        {
            _TutorialManager.ShowTutorial();
        }
    }

    protected override void OnStarted()
    {
        if (_TutorialManager != null)
        {
            _TutorialManager.TutorialCompleteEvent += OnTutorialComplete;
        }
    }

    protected override void OnDestroyed() => Unsubscribe();

    private void OnTutorialComplete()
    {
        Unsubscribe();
        _SceneLoader.LoadToScene();
    }

    private void Unsubscribe()
    {
        if (_TutorialManager != null)
        {
            _TutorialManager.TutorialCompleteEvent -= OnTutorialComplete;
        }
    }
}
