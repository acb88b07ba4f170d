/*
 * Takes a guest through the friend requests of the workbench page in one fixed order. The steps
 * build on each other: Barnaby Quill must be accepted before he becomes best friend, and is then
 * blocked and removed. Press and WaitForRow wait for an exact text, so a wrong answer shows as a
 * wait that is never met.
 */
using Brindlemoor.Workbench;

namespace Play.Tests;

/// <summary>All requests about friends, made on the workbench's page through pointer input.</summary>
public sealed class FriendsPageTests
{
    private static FriendsPage Page => Finder.OfType<FriendsPage>()!;

    [Fact]
    public void Every_request_about_friends_works_for_a_guest()
    {
        using var run = new GameRun();
        // Set before the scene is loaded, so that the workbench opens on this page.
        LaunchSettings.Set(LaunchSettings.Page, "Friends");
        run.Game.Scenes.Load("Workbench");
        run.WaitUntil(static () => Finder.OfType<FriendsPage>() != null && Page._Report.pText.StartsWith("Your own code", StringComparison.Ordinal));

        run.Hand.Tap(Page._Code);
        run.Hand.Type("moss");
        Press("Add", "AddBuddyByFriendCode: Success");
        WaitForRow("Juniper Moss: was asked");
        SelectRow("Barnaby Quill");
        Press("Accept", "ApproveBuddy: done");
        WaitForRow("Barnaby Quill: friend");
        Press("Best", "UpdateBestBuddy: done");
        WaitForRow("Barnaby Quill: best friend");
        Press("Where", "In the Forest, Clearing");
        Press("Invite", "InviteBuddy: done");
        Press("Posts", "Found a seven-letter word under a mushroom.");
        Press("Block", "BlockBuddy: done");
        WaitForRow("Barnaby Quill: is blocked");
        run.SaveScreenshot("friends page");
        Press("Remove", "RemoveBuddy: done");
        run.WaitUntil(static () => !ReadRows().Any(static row => row.StartsWith("Barnaby", StringComparison.Ordinal)));
        Press("OneWay", "AddOneWayBuddy: Success");
        run.WaitUntil(static () => ReadRows().Length == 3);
        Assert.Equal("", string.Join("\n", run.Errors));

        static string[] ReadRows() => [.. Page._Friends.pChildWidgets.Select(static row => row.pText)];
        void WaitForRow(string row) => run.WaitUntil(() => ReadRows().Contains(row), row);
        void SelectRow(string name) => run.Hand.Tap(Page._Friends.FindWidget(name)!);
        // Waits for the whole report text. Two presses in a row with the same report couldn't be
        // told apart, as the old text would already match.
        void Press(string button, string report)
        {
            run.Hand.Wait(0.2f);
            run.Tap(button);
            run.WaitUntil(() => Page._Report.pText == report, report);
        }
    }
}
