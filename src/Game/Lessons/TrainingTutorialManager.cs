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

    /// <summary>What the hand points at.</summary>
    public UIWidget? pPointerTarget
    {
        get => pTarget;
        set => pTarget = value;
    }

    protected override UI pOverlay => _UITrainingTutorial;

    /// <summary>Panels move a little when they open.</summary>
    protected override float pDelay => 0.4f;

    /// <summary>Lets the hand point at something, or at nothing, while the lesson lasts.</summary>
    public static void PointAt(UIWidget? widget)
    {
        if (pInstance != null)
        {
            pInstance.pPointerTarget = widget;
        }
    }

    /// <summary>Goes on with a step, also when the player has gone back to it.</summary>
    public static void ReturnTo(string step, UIWidget? target)
    {
        if (pInstance != null)
        {
            pInstance.LetGo();
            pInstance.StartStep(step);
            pInstance.pPointerTarget = target;
        }
    }

    protected override bool LeadsTo(HubState place) => place == HubState.INVENTORY;
}
