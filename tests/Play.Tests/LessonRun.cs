using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A player who taps where the pointing hand of a tutorial shows.</summary>
internal static class LessonRun
{
    private const float FingerTip = 10f;

    private static PointerTutorial? Lesson => Finder.OfType<PointerTutorial>();

    /// <summary>Waits until the hand is shown in the given step.</summary>
    public static void ReachStep(this GameRun run, string step)
    {
        run.WaitUntil(() => Lesson != null && Lesson.GetStepName() == step && Lesson._Pointer.pVisible, step);
        run.Hand.Wait(1.2f);
        run.SaveScreenshot("lesson " + step, 0f);
    }

    /// <summary>Taps at the fingertip of the hand.</summary>
    public static void TapAtHand(this GameRun run)
    {
        ElementRect hand = Lesson!._Pointer.pRectTransform;
        Vector3 tip = hand.TransformPoint(new Vector3(0f, (hand.Size.Y / 2f) - FingerTip, 0f));
        run.Hand.Tap(new Vector2(tip.X, tip.Y));
    }

    /// <summary>Taps at the fingertip in each of the steps.</summary>
    public static void FollowHand(this GameRun run, IEnumerable<string> steps) => run.FollowHandTo("", steps);

    /// <summary>Follows the hand through the steps until <paramref name="lastStep"/> is reached, but doesn't tap in that one.</summary>
    public static void FollowHandTo(this GameRun run, string lastStep, IEnumerable<string> steps)
    {
        foreach (string step in steps)
        {
            run.ReachStep(step);
            if (step == lastStep)
            {
                return;
            }
            run.TapAtHand();
        }
    }

    /// <summary>Returns to the hub with the back buttons. If the player is there already, opens the team screen first.</summary>
    public static void ReturnToHub(this GameRun run)
    {
        if (HubStage.Hub.pState == HubState.MAIN)
        {
            run.Tap("Team");
            run.WaitUntil(static () => HubStage.Hub.pState != HubState.MAIN);
            run.Hand.Wait(1f);
        }
        while (HubStage.Hub.pState != HubState.MAIN)
        {
            UIButton[] backButtons = [.. Finder.AllOfType<UI>().Where(static screen => screen is not Veltrix.Tutorials.UITutorialMessageDB && screen._BackButton != null).Select(static screen => screen._BackButton!)];
            UIButton? backButton = Array.Find(backButtons, IsInReach);
            run.Hand.Tap(backButton != null ? backButton : Finder.OfType<UiMainBottomHUD>()!._Main);
            run.Hand.Wait(1.5f);
        }
    }

    private static bool IsInReach(UIButton button)
    {
        SceneObject? topObject = Runtime.Current.Pointer.CastTop(ScreenCoordinates.CenterOf(button.pRectTransform)).Target;
        return topObject != null && topObject.Transform.IsSameOrBelow(button.Transform);
    }
}
