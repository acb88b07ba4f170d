using Brindlemoor.SceneParts;

namespace Brindlemoor.GameFlow;

/// <summary>Shows pictures one after another, the next one at each call of <see cref="TakeStep"/>.</summary>
public class TutorialManager : Component
{
    public List<Sprite> _TutorialImages = [];
    public Widget _Widget;

    /// <summary>Called when the last picture has been passed.</summary>
    public Action? TutorialCompleteEvent;

    private int mCurrentStep;

    public bool pIsActive { get; private set; }

    public void ShowTutorial()
    {
        Owner.IsActive = true;
        pIsActive = true;
        TakeStep();
    }

    public void TakeStep()
    {
        if (mCurrentStep < _TutorialImages.Count)
        {
            _Widget.SetBackgroundSprite(_TutorialImages[mCurrentStep]);
            mCurrentStep++;
            return;
        }
        _Widget.SetActive(false);
        pIsActive = false;
        mCurrentStep = 0;
        TutorialCompleteEvent?.Invoke();
    }

    /// <summary>Skips the first picture, because the element already shows it.</summary>
    protected override void OnStarted()
    {
        if (!pIsActive)
        {
            mCurrentStep = 1;
        }
    }
}
