using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

public class TrainingTutorialManager : FeatureTutorial<TrainingTutorialManager>
{
    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UITrainingTutorial = null!;

    protected override UI pOverlay => _UITrainingTutorial;

    /// <summary>The lesson, as long as the player is not through with it.</summary>
    public static TrainingTutorialManager? pOpen => pInstance == null || UserState.TutorialComplete(GameData.pInstance!._TrainingTutorialKey) ? null : pInstance;

    /// <summary>What the hand points at.</summary>
    public UIWidget? pPointerTarget { get; set; }

    /// <summary>Lets the hand point at something, or at nothing, while the lesson lasts.</summary>
    public static void PointAt(UIWidget? widget)
    {
        TrainingTutorialManager? lesson = pOpen;
        if (lesson != null)
        {
            lesson.pPointerTarget = widget;
        }
    }
}
