using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

// What the steps do with the screens.
public partial class LevelSelectTutorialManager
{
    /// <summary>Does nothing, because the tutorial is completed only by winning the level. Until then it stays with its scene.</summary>
    public override void Exit()
    {
    }

    protected override void PrepareStep(string step)
    {
        base.PrepareStep(step);
        if (step == LEVEL && _Target != null)
        {
            pStep!._StepDetails._WaitForClickableUi[0]._WaitForClickableUiItem = _Target.Name;
            UiLevelSelect? screen = Finder.OfType<UiLevelSelect>();
            if (screen != null)
            {
                // Another difficulty would list other levels.
                LockWidget(screen._UIDifficulty);
                LockScrolling(screen._LevelOverview._LootMenuRect);
            }
        }
    }

    protected override void SpecificTutorialActions()
    {
        if (GetStepName() is LAND or LEVEL && _Target != null && _Target.pParentUI is UIMenu list)
        {
            LockScrolling(list.pScrollRect);
        }
        else if (GetStepName() == "ArrowSelection" && _Target is UiLevelDetailWidget level)
        {
            _Target = level._ButtonGo;
        }
    }
}
