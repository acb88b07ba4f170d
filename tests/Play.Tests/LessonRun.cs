using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A player who does what the hand of a lesson shows.</summary>
internal static class LessonRun
{
    private const float FingerTip = 10f;

    private static PointerTutorial? Lesson => Finder.OfType<PointerTutorial>();

    /// <summary>Waits until the hand taps in a step.</summary>
    public static void ReachStep(this GameRun run, string step)
    {
        run.PlayUntil(() => Lesson != null && Lesson.GetStepName() == step && Lesson._Pointer.pVisible, step);
        run.Hand.Wait(1.2f);
        run.Show("lesson " + step, 0f);
    }

    /// <summary>Taps where the finger of the hand is.</summary>
    public static void TapAtHand(this GameRun run)
    {
        ElementRect hand = Lesson!._Pointer.pRectTransform;
        Vector3 tip = hand.TransformPoint(new Vector3(0f, (hand.Size.Y / 2f) - FingerTip, 0f));
        run.Hand.Tap(new Vector2(tip.X, tip.Y));
    }

    /// <summary>Follows the hand through the steps before a certain one.</summary>
    public static void FollowHandTo(this GameRun run, string last, IEnumerable<string> steps)
    {
        foreach (string step in steps)
        {
            run.ReachStep(step);
            if (step == last)
            {
                return;
            }
            run.TapAtHand();
        }
    }

    /// <summary>Goes back into the forest from wherever the player is.</summary>
    public static void WalkHome(this GameRun run)
    {
        if (HubStage.Hub.pState == HubState.MAIN)
        {
            run.Tap("Team");
            run.PlayUntil(static () => HubStage.Hub.pState != HubState.MAIN, "the team");
            run.Hand.Wait(1f);
        }
        while (HubStage.Hub.pState != HubState.MAIN)
        {
            UIButton[] ways = [.. Finder.AllOfType<UI>().Where(static screen => screen is not Veltrix.Tutorials.UITutorialMessageDB && screen._BackButton != null).Select(static screen => screen._BackButton!)];
            UIButton? back = Array.Find(ways, IsInReach);
            run.Hand.Tap(back != null ? back : Finder.OfType<UiMainBottomHUD>()!._Main);
            run.Hand.Wait(1.5f);
        }
    }

    private static bool IsInReach(UIButton button)
    {
        SceneObject? top = Runtime.Current.Pointer.CastTop(ScreenPlaces.MiddleOf(button.pRectTransform)).Target;
        return top != null && top.Transform.IsBelow(button.Transform);
    }
}
