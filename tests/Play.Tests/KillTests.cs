using System.IO;
using Backend.Faults;
using Veltrix.Achievement;

namespace Play.Tests;

/// <summary>The game is killed while a request is under way. Afterwards the player must have either the whole effect of the request or nothing of it.</summary>
public sealed class KillTests : IDisposable
{
    private const int RUNE_POCKET = 15101;
    private const int STORE = 150;
    private const int ACHIEVEMENT = 205369;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-kill-");

    [Theory]
    [InlineData("PurchaseItems", true)]
    [InlineData("PurchaseItems", false)]
    [InlineData("SetUserAchievementAndGetReward", true)]
    [InlineData("SetUserAchievementAndGetReward", false)]
    [InlineData("SetKeyValuePair", true)]
    [InlineData("SetKeyValuePair", false)]
    public void A_request_is_carried_out_once_or_not_at_all_when_the_game_is_killed(string method, bool isCarriedOut)
    {
        string killedFolder = Path.Combine(folder.FullName, "left");
        string before, after;
        string playedFolder = Path.Combine(folder.FullName, "played");
        using (GameRun run = Enter(playedFolder))
        {
            before = Describe(run);
            // The fault never ends, so that all retries fail as well.
            run.Backend.Faults.Add(new Fault(isCarriedOut ? FaultKind.CutOff : FaultKind.NoAnswer, method));
            bool isRequested = false;
            run.Backend.Faults.RequestReceived += path => isRequested |= path.EndsWith(method, StringComparison.Ordinal);
            SendRequest(method);
            run.WaitUntil(() => isCarriedOut ? Describe(run) != before : isRequested, method);
            after = Describe(run);
            Assert.Equal(isCarriedOut, after != before);
            CopyAsKilled(playedFolder, killedFolder);
        }
        using (GameRun run = Enter(killedFolder))
        {
            Assert.Equal(after, Describe(run));
            // The game itself reports a reward again at every start. The other requests are repeated by the player, who sees the
            // result first.
            if (!isCarriedOut || method == AchievementService.SET_USER_ACHIEVEMENT_AND_GET_REWARD)
            {
                SendRequest(method);
                run.Hand.Wait(1f);
            }
            string endState = Describe(run);
            Assert.NotEqual(before, endState);
            Assert.Equal(isCarriedOut, endState == after);
        }
    }

    /// <summary>No request has failed yet; the server just doesn't respond. Changes that the player makes on another device meanwhile are newer.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Unconfirmed_changes_are_saved_after_the_game_was_killed(bool isPlayedElsewhere)
    {
        string killedFolder = Path.Combine(folder.FullName, "left");
        string playedFolder = Path.Combine(folder.FullName, "played");
        using (var run = new GameRun(userFolder: Directory.CreateDirectory(playedFolder).FullName))
        {
            Assert.Null(new Newcomer(run).Start());
            Write("early");
            run.WaitUntil(() => ReadSaved(run) == "early");
            run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "SetKeyValuePair"));
            Write("late");
            run.Hand.Wait(20f);
            Assert.Equal("early", ReadSaved(run));
            if (isPlayedElsewhere)
            {
                run.Backend.State.Execute($"UPDATE pair SET value = 'elsewhere' WHERE key = 'Test'");
            }
            CopyAsKilled(playedFolder, killedFolder);
        }
        using (var run = new GameRun(userFolder: killedFolder))
        {
            Assert.Null(new Newcomer(run).Start());
            run.Hand.Wait(1f);
            string expected = isPlayedElsewhere ? "elsewhere" : "late";
            Assert.Equal((expected, expected), (GamePairData.pPairData!.GetValue("Test"), ReadSaved(run)));
        }

        static void Write(string value) => GamePairData.pPairData!.SetValueAndSave("Test", value);

        static string ReadSaved(GameRun run) =>
            run.Backend.State.Query($"SELECT value FROM pair WHERE key = 'Test'", static row => row.GetString(0)).SingleOrDefault("");
    }

    public void Dispose() => folder.Delete(recursive: true);

    private static GameRun Enter(string folder)
    {
        var run = new GameRun(userFolder: Directory.CreateDirectory(folder).FullName);
        run.LogIn();
        Money.Init();
        CommonInventoryData.Init();
        GamePairData.Init();
        run.WaitUntil(static () => UserInfo.pIsReady && Money.pIsReady && CommonInventoryData.pIsReady && GamePairData.pIsReady);
        return run;
    }

    private static void SendRequest(string method)
    {
        switch (method)
        {
            case "PurchaseItems":
                CommonInventoryData.pInstance.AddPurchaseItem(RUNE_POCKET, 2);
                CommonInventoryData.pInstance.DoPurchase(ItemPurchaseType.GameCurrency, STORE, callback: null);
                break;
            case AchievementService.SET_USER_ACHIEVEMENT_AND_GET_REWARD:
                AchievementService.SetUserAchievementAndGetReward(ACHIEVEMENT, static (_, _, _, _, _) => { }, null);
                break;
            default:
                GamePairData.pPairData!.SetValue("party", "1-2");
                GamePairData.pPairData.SetValue("leader", "1");
                GamePairData.Save();
                break;
        }
    }

    /// <summary>
    /// Returns everything that the server has stored about players. The pairs are sorted, as those of invented players are created
    /// again at each start.
    /// </summary>
    private static string Describe(GameRun run) => string.Join('\n', run.Backend.State.Query(
        $"""
        SELECT 'wallet ' || user || ' ' || coins || ' ' || gems FROM wallet
        UNION ALL SELECT 'entry ' || id || ' ' || item || ' ' || quantity FROM inventory
        UNION ALL SELECT * FROM (SELECT 'pair ' || key || ' ' || value FROM pair ORDER BY user, number)
        """,
        static row => row.GetString(0)));

    /// <summary>Copies a user folder as a kill at this moment would leave it.</summary>
    internal static void CopyAsKilled(string sourceFolder, string targetFolder)
    {
        Directory.CreateDirectory(targetFolder);
        foreach (string file in Directory.GetFiles(sourceFolder).Where(static file => !file.EndsWith("-shm", StringComparison.Ordinal)))
        {
            File.Copy(file, Path.Combine(targetFolder, Path.GetFileName(file)));
        }
        FolderClocks.Copy(sourceFolder, targetFolder);
    }
}
