using Veltrix.Accounts;
using Veltrix.Ui;

namespace Benchmarks.Start;

/// <summary>Answers what every new player is asked once: the age, and whether the terms are accepted.</summary>
internal static class FirstQuestions
{
    /// <summary>Answers the question that is on the screen, if any.</summary>
    public static void Answer(SimulatedInput hand)
    {
        UI? screen = UI._GlobalExclusiveUI;
        if (screen is UIAgePopup or UIUserAgreement)
        {
            hand.Tap(screen.FindWidget(screen is UIAgePopup ? "Under" : "Agree")!.Owner);
            hand.Tap(screen.FindWidget("OK")!.Owner);
        }
    }
}
