/*
 * Shows the figures two at a time, has each pair make the motions and compares the states they
 * enter with the expected order.
 */
using Brindlemoor.Workbench;

namespace Game.Tests.Workbench;

public sealed class FiguresTests
{
    [Fact]
    public void Every_figure_can_make_every_motion()
    {
        using var stage = new WorkbenchStage("Figures");
        // Rounds up, so five figures make three pairs.
        int pairs = (((FiguresPage)stage.Screen.pPage!).pFigures.Length + 1) / 2;
        for (int pair = 0; pair < pairs; pair++)
        {
            string names = stage.GetText("Names");
            // Reversed so that the attacker comes first. The other figure answers the attack with
            // "Hit".
            GraphPlayer[] players = Finder.AllOfType<GraphPlayer>().Reverse().ToArray();
            List<string>[] states = [[], []];
            players[0].StateEntered += states[0].Add;
            players[1].StateEntered += states[1].Add;
            // The second "Fall" brings the fallen figures back to "Idle".
            foreach (string motion in new[] { "Spawn", "Cheer", "Attack", "Fall", "Fall" })
            {
                stage.Tap(motion);
                stage.Hand.Wait(1.5f);
            }
            Assert.True(states[0] is ["Spawn", "Idle", "Cheer", "Idle", "Attack", "Idle", "Fall", "Idle"], $"{names}: {string.Join(", ", states[0])}");
            Assert.True(states[1] is ["Spawn", "Idle", "Cheer", "Idle", "Hit", "Idle", "Fall", "Idle"], $"{names}: {string.Join(", ", states[1])}");
            stage.Tap("Next");
        }
    }
}
