/*
 * Checks on which day and how often the welcome letter appears, by opening the same saved game
 * several times with a different day offset. Enter starts a HubStage on a folder, wins levels and
 * enters the hub again, and CountLetters then goes through the waiting notices and counts those of
 * type UIGenericDB. What one stage saves in its folder is the starting point of the next, so the
 * order of the stages matters. Copies made with KillTests.CopyAsKilled while a stage is still
 * running stand for a game that never closed properly.
 */
using System.IO;
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The letter for a player who comes back on another day. It is shown once, whatever happens to the game and its server.</summary>
public sealed class WelcomeLetterTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-letter-");

    private string PlayedFolder => Path.Combine(folder.FullName, "played");

    private string KilledFolder => Path.Combine(folder.FullName, "left");

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.CutOff)]
    [InlineData(FaultKind.NoAnswer)]
    public void The_letter_is_shown_once_even_if_marking_it_as_read_fails(FaultKind fault)
    {
        // The stage for day 0 has to come first, because it creates the saved game that the player
        // returns to one day later.
        using (HubStage stage = Enter(PlayedFolder, days: 0))
        {
            Assert.Equal(0, CountLetters(stage));
        }
        using (HubStage stage = Enter(PlayedFolder, days: 1))
        {
            stage.Run.Backend.Faults.Add(new Fault(fault, "SaveMessage"));
            Assert.Equal(1, CountLetters(stage));
            // The scene loads the messages again.
            ResourceManager.LoadLevel("Hub");
            stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Hub"));
            stage.Run.Backend.Faults.Clear();
            Assert.Equal(0, CountLetters(stage));
            // The fault is added again so that closing this stage also happens while SaveMessage
            // fails. The copy is taken before the stage is disposed, so the two folders hold the
            // state before and after closing.
            stage.Run.Backend.Faults.Add(new Fault(fault, "SaveMessage"));
            KillTests.CopyAsKilled(PlayedFolder, KilledFolder);
        }
        foreach (string userFolder in (string[])[KilledFolder, PlayedFolder])
        {
            for (int days = 1; days < 3; days++)
            {
                using HubStage stage = Enter(userFolder, days);
                Assert.Equal(0, CountLetters(stage));
            }
        }
    }

    [Fact]
    public void The_letter_is_shown_during_the_lessons_too_and_again_if_the_game_is_closed()
    {
        new HubStage(Directory.CreateDirectory(PlayedFolder).FullName, hasLessons: true).Dispose();
        using (var stage = new HubStage(PlayedFolder, TimeSpan.FromDays(1), hasLessons: true))
        {
            // Stops at the letter without passing it, so the copy below is made while the letter
            // is still open. That is why the copy must show it once more.
            stage.Run.PassNoticesTo<UIGenericDB>();
            Assert.Equal("A letter for you", Finder.OfType<UIGenericDB>()!._TxtTitle!.pText);
            stage.Run.SaveScreenshot("letter");
            KillTests.CopyAsKilled(PlayedFolder, KilledFolder);
        }
        using (HubStage stage = Enter(KilledFolder, days: 1))
        {
            Assert.Equal(1, CountLetters(stage));
        }
    }

    private static HubStage Enter(string folder, int days)
    {
        var stage = new HubStage(Directory.CreateDirectory(folder).FullName, TimeSpan.FromDays(days));
        NoticeRun.WinLevels();
        NoticeRun.ReenterHub();
        return stage;
    }

    private static int CountLetters(HubStage stage) => stage.Run.PassNotices().Count(static screen => screen == typeof(UIGenericDB));
}
