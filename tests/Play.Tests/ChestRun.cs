using System.Runtime.CompilerServices;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Helpers that pass the chests and level-up messages after a victory.</summary>
internal static class ChestRun
{
    /// <summary>Plays until the condition is true, and opens and closes all chests on the way.</summary>
    public static void WaitAndOpenChestsUntil(
        this GameRun run, Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string conditionCode = "") => run.WaitUntil(
        () =>
        {
            run.OpenChest();
            return condition();
        },
        conditionCode: conditionCode);

    /// <summary>Taps the button that continues past a chest or a level-up message. Returns false if there is none.</summary>
    public static bool OpenChest(this GameRun run)
    {
        UiRewardDisplay? display = Finder.OfType<UiRewardDisplay>();
        UiPlayerLeveledup? levelUpScreen = Finder.OfType<UiPlayerLeveledup>();
        UIWidget? continueButton = levelUpScreen != null && levelUpScreen.pVisibleInHierarchy ? levelUpScreen.FindWidget("CloseBtn")
            : display == null ? null
            : display.pIsComplete ? display._OkButton
            : display._ClaimAllButton;
        if (continueButton == null || !continueButton.pInteractableInHierarchy)
        {
            return false;
        }
        run.Hand.Tap(continueButton);
        return true;
    }
}
