using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Opens the chests and hears the news that lie between a won level and the next place.</summary>
internal static class ChestRun
{
    /// <summary>Plays until something has happened, and meanwhile goes on past every chest.</summary>
    public static void PlayPastChests(this GameRun run, Func<bool> happened, string what) => run.PlayUntil(
        () =>
        {
            run.OpenChest();
            return happened();
        },
        what);

    /// <summary>Presses what leads past a chest or a new level; false when there is none.</summary>
    public static bool OpenChest(this GameRun run)
    {
        UiRewardDisplay? display = Finder.OfType<UiRewardDisplay>();
        UiPlayerLeveledup? level = Finder.OfType<UiPlayerLeveledup>();
        UIWidget? next = level != null && level.pVisibleInHierarchy ? level.FindWidget("CloseBtn")
            : display == null ? null
            : display.pIsComplete ? display._OkButton
            : display._ClaimAllButton;
        if (next == null || !next.pInteractableInHierarchy)
        {
            return false;
        }
        run.Hand.Tap(next);
        return true;
    }
}
