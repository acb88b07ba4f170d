using System.IO;
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The letter for whoever comes back on another day: it is read once, whatever happens to the game and its services.</summary>
public sealed class WelcomeLetterTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-letter-");

    private string Played => Path.Combine(folder.FullName, "played");

    private string Left => Path.Combine(folder.FullName, "left");

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.CutOff)]
    [InlineData(FaultKind.NoAnswer)]
    public void Is_gone_when_it_was_read_although_the_services_did_not_hear_of_it(FaultKind fault)
    {
        using (HubStage stage = Enter(Played, days: 0))
        {
            Assert.Equal(0, CountLetters(stage));
        }
        using (HubStage stage = Enter(Played, days: 1))
        {
            stage.Run.Backend.Faults.Add(new Fault(fault, "SaveMessage"));
            Assert.Equal(1, CountLetters(stage));
            // The scene fetches the messages anew.
            ResourceManager.LoadLevel("Hub");
            stage.Run.PlayUntil(() => stage.Run.IsSceneReady("Hub"), "the forest");
            stage.Run.Backend.Faults.Clear();
            Assert.Equal(0, CountLetters(stage));
            stage.Run.Backend.Faults.Add(new Fault(fault, "SaveMessage"));
            KillTests.Copy(Played, Left);
        }
        foreach (string game in (string[])[Left, Played])
        {
            for (int days = 1; days < 3; days++)
            {
                using HubStage stage = Enter(game, days);
                Assert.Equal(0, CountLetters(stage));
            }
        }
    }

    [Fact]
    public void Waits_for_who_was_interrupted_or_is_still_learning()
    {
        new HubStage(Directory.CreateDirectory(Played).FullName).Dispose();
        using (var stage = new HubStage(Played, TimeSpan.FromDays(1)))
        {
            Assert.Equal(0, CountLetters(stage));
            NoticeRun.WinLevels();
            NoticeRun.ComeHome();
            stage.Run.PassNoticesTo<UIGenericDB>();
            Assert.Equal("A letter for you", Finder.OfType<UIGenericDB>()!._TxtTitle!.pText);
            stage.Run.Show("letter");
            KillTests.Copy(Played, Left);
        }
        using (HubStage stage = Enter(Left, days: 1))
        {
            Assert.Equal(1, CountLetters(stage));
        }
    }

    private static HubStage Enter(string folder, int days)
    {
        var stage = new HubStage(Directory.CreateDirectory(folder).FullName, TimeSpan.FromDays(days));
        NoticeRun.WinLevels();
        NoticeRun.ComeHome();
        return stage;
    }

    private static int CountLetters(HubStage stage) => stage.Run.PassNotices().Count(static screen => screen == typeof(UIGenericDB));
}
