using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Tutorial on training a hero with the help of others. The team's screens advance it.</summary>
public class TrainingTutorialManager : HandTutorial<TrainingTutorialManager>
{
    /// <summary>Names of the steps, which the team's screens complete.</summary>
    public const string TEAM = "SelectTeam";
    public const string CARD = "SelectCard";
    public const string HELPER = "SelectTrainingPet";
    public const string TRAIN = "Train";

    /// <summary>Overlay that contains the hand.</summary>
    public UI _UITrainingTutorial = null!;

    /// <summary>The widget that the hand points at.</summary>
    public UIWidget? pPointerTarget
    {
        get => pTarget;
        set => pTarget = value;
    }

    protected override UI pOverlay => _UITrainingTutorial;

    /// <summary>Seconds to wait until a panel has finished moving into its place.</summary>
    protected override float pDelay => 0.4f;

    /// <summary>Sets the widget that the hand points at, or null for none. Does nothing if the tutorial isn't running.</summary>
    public static void PointAt(UIWidget? widget)
    {
        if (pInstance != null)
        {
            pInstance.pPointerTarget = widget;
        }
    }

    /// <summary>Starts a step, also an earlier one to which the player has returned. Does nothing if the tutorial isn't running.</summary>
    public static void ReturnTo(string step, UIWidget? target)
    {
        if (pInstance != null)
        {
            pInstance.UnlockAll();
            pInstance.StartStep(step);
            pInstance.pPointerTarget = target;
        }
    }

    protected override bool ContinuesIn(HubState place) => place == HubState.INVENTORY;
}
