using Brindlemoor.Workbench;

namespace Play.Tests;

/// <summary>All calls about friends, on the workbench's page with the pointer.</summary>
public sealed class FriendsPageTests
{
    private static FriendsPage Page => Finder.OfType<FriendsPage>()!;

    [Fact]
    public void A_guest_does_everything_that_can_be_done_with_friends()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Friends");
        run.Game.Scenes.Load("Workbench");
        run.PlayUntil(static () => Finder.OfType<FriendsPage>() != null && Page._Report.pText.StartsWith("Your own code", StringComparison.Ordinal), "the page");

        run.Hand.Tap(Page._Code);
        run.Hand.Type("moss");
        Do("Add", "AddBuddyByFriendCode: Success");
        Is("Juniper Moss: was asked");
        Choose("Barnaby Quill");
        Do("Accept", "ApproveBuddy: done");
        Is("Barnaby Quill: friend");
        Do("Best", "UpdateBestBuddy: done");
        Is("Barnaby Quill: best friend");
        Do("Where", "In the Forest, Clearing");
        Do("Invite", "InviteBuddy: done");
        Do("Posts", "Found a seven-letter word under a mushroom.");
        Do("Block", "BlockBuddy: done");
        Is("Barnaby Quill: is blocked");
        run.Show("friends page");
        Do("Remove", "RemoveBuddy: done");
        run.PlayUntil(static () => !Rows().Any(static row => row.StartsWith("Barnaby", StringComparison.Ordinal)), "one less");
        Do("OneWay", "AddOneWayBuddy: Success");
        run.PlayUntil(static () => Rows().Length == 3, "one more");
        Assert.Equal("", string.Join("\n", run.Errors));

        static string[] Rows() => [.. Page._Friends.pChildWidgets.Select(static row => row.pText)];
        void Is(string row) => run.PlayUntil(() => Rows().Contains(row), $"{row} among {string.Join(", ", Rows())}");
        void Choose(string name) => run.Hand.Tap(Page._Friends.FindWidget(name)!);
        void Do(string button, string answer)
        {
            run.Hand.Wait(0.2f);
            run.Tap(button);
            run.PlayUntil(() => Page._Report.pText == answer, $"{answer} after {button}, not {Page._Report.pText}");
        }
    }
}
