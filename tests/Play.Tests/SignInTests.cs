using System.IO;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>From the title into the forest: a new player is asked twice, and never again.</summary>
public sealed class SignInTests
{
    [Fact]
    public void A_new_player_is_asked_once_and_finds_everything_again()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-play-");
        try
        {
            string player;
            using (var run = new GameRun(userFolder: folder.FullName) { LeavesQuestions = true })
            {
                Begin(run);
                run.PlayUntil(() => UI._GlobalExclusiveUI is UIAgePopup, "the age question");
                run.Show("sign-in 1 age");
                run.Hand.Tap(Widget("OK"));
                Assert.IsType<UIAgePopup>(UI._GlobalExclusiveUI);
                run.Hand.Tap(Widget("Over"));
                run.Hand.Tap(Widget("OK"));
                run.PlayUntil(() => UI._GlobalExclusiveUI is UIUserAgreement, "the agreement");
                run.Show("sign-in 2 agreement");
                run.Hand.Tap(Widget("Agree"));
                run.Hand.Tap(Widget("OK"));
                run.PlayUntil(() => run.IsSceneReady("Hub"), "the forest");
                run.Show("sign-in 3 hub");
                player = UserInfo.pInstance!.UserID;
                Assert.True(LoginManager.pLoginAsGuest);
                Assert.Equal("", string.Join("\n", run.Errors));
            }
            using (var run = new GameRun(userFolder: folder.FullName) { LeavesQuestions = true })
            {
                Begin(run);
                run.PlayUntil(() => run.IsSceneReady("Hub"), "the forest");
                Assert.Equal(player, UserInfo.pInstance!.UserID);
            }
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    private static void Begin(GameRun run)
    {
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        run.Tap("TapToStart");
    }

    private static SceneObject Widget(string name) => UI._GlobalExclusiveUI!.FindWidget(name)!.Owner;
}
