using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>How a friend grows by what others give it. The team's screens lead it on.</summary>
public class TrainingTutorialManager : HandTutorial<TrainingTutorialManager>
{
    /// <summary>The steps, which the team's screens lead on.</summary>
    public const string TEAM = "SelectTeam";
    public const string CARD = "SelectCard";
    public const string HELPER = "SelectTrainingPet";
    public const string TRAIN = "Train";

    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UITrainingTutorial = null!;

    /// <summary>The lesson, as long as the player is not through with it.</summary>
    public static TrainingTutorialManager? pOpen => pInstance == null || UserState.TutorialComplete(GameData.pInstance!._TrainingTutorialKey) ? null : pInstance;

    /// <summary>What the hand points at.</summary>
    public UIWidget? pPointerTarget
    {
        get => pShown;
        set => pShown = value;
    }

    protected override UI pOverlay => _UITrainingTutorial;

    /// <summary>Panels move a little when they open.</summary>
    protected override float pDelay => 0.4f;

    /// <summary>Lets the hand point at something, or at nothing, while the lesson lasts.</summary>
    public static void PointAt(UIWidget? widget)
    {
        TrainingTutorialManager? lesson = pOpen;
        if (lesson != null)
        {
            lesson.pPointerTarget = widget;
        }
    }

    /// <summary>Goes on if the player has done what a step asks.</summary>
    public static void Advance(string step)
    {
        TrainingTutorialManager? lesson = pOpen;
        if (lesson != null && lesson.GetStepName() == step)
        {
            lesson.StartNextTutorial();
        }
    }

    /// <summary>Goes on with a step, also when the player has gone back to it.</summary>
    public static void ReturnTo(string step, UIWidget? target)
    {
        TrainingTutorialManager? lesson = pOpen;
        if (lesson != null)
        {
            lesson.LetGo();
            lesson.StartStep(step);
            lesson.pPointerTarget = target;
        }
    }

    protected override bool LeadsTo(HubState place) => place == HubState.INVENTORY;
}
