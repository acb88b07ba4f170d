using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A player who taps where the pointing hand of a tutorial shows.</summary>
internal static class LessonRun
{
    private const float FingerTip = 10f;

    /// <summary>The tutorial that is running, or null. A paused one doesn't count.</summary>
    public static PointerTutorial? Running => Array.Find(Finder.AllOfType<PointerTutorial>(), static lesson => !lesson.pIsTutorialPaused);

    /// <summary>Waits until the hand is shown in the given step.</summary>
    public static void ReachStep(this GameRun run, string step)
    {
        run.WaitUntil(() => Running != null && Running.GetStepName() == step && Running._Pointer.pVisible, step);
        run.Hand.Wait(1.2f);
        run.SaveScreenshot("lesson " + step, 0f);
    }

    /// <summary>Taps at the fingertip of the hand, which is the end that is nearer to the target.</summary>
    public static void TapAtHand(this GameRun run)
    {
        Rect hand = Running!._Pointer.pRectTransform.WorldRect;
        bool pointsUp = Running.pTarget!.pRectTransform.WorldRect.Center.Y > hand.Center.Y;
        run.Hand.Tap(new Vector2(hand.Center.X, pointsUp ? hand.Top - FingerTip : hand.Y + FingerTip));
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
            UIButton[] backButtons = [.. Finder.AllOfType<UI>()
                .Where(static screen => screen is not Veltrix.Tutorials.UITutorialMessageDB && screen._BackButton != null)
                .Select(static screen => screen._BackButton!)];
            UIButton? backButton = Array.Find(backButtons, IsInReach);
            run.Hand.Tap(backButton != null ? backButton : Finder.OfType<UiMainBottomHUD>()!._Main);
            run.Hand.Wait(1.5f);
        }
    }

    private static bool IsInReach(UIButton button)
    {
        SceneObject? topObject = Runtime.Current.Pointer.CastTop(ScreenCoordinates.GetCenter(button.pRectTransform)).Target;
        return topObject != null && topObject.Transform.IsSameOrBelow(button.Transform);
    }
}
