using System.IO;
using Backend.Faults;
using Veltrix.Achievement;

namespace Play.Tests;

/// <summary>The game is killed while a call is under way. What the player then finds is whole: all that the call does, or nothing of it.</summary>
public sealed class KillTests : IDisposable
{
    private const int POCKET = 15101;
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
    public void A_killed_call_is_carried_out_once_or_not_at_all(string method, bool isWritten)
    {
        string left = Path.Combine(folder.FullName, "left");
        string before, after;
        string played = Path.Combine(folder.FullName, "played");
        using (GameRun run = Enter(played))
        {
            before = Describe(run);
            // Without an end, so that the game hears nothing however often it asks.
            run.Backend.Faults.Add(new Fault(isWritten ? FaultKind.CutOff : FaultKind.NoAnswer, method));
            bool isAsked = false;
            run.Backend.Faults.Asked += path => isAsked |= path.EndsWith(method, StringComparison.Ordinal);
            Call(method);
            run.PlayUntil(() => isWritten ? Describe(run) != before : isAsked, method);
            after = Describe(run);
            Assert.Equal(isWritten, after != before);
            Copy(played, left);
        }
        using (GameRun run = Enter(left))
        {
            Assert.Equal(after, Describe(run));
            // A reward is reported at every start. The others are up to the player, who sees what came of them.
            if (!isWritten || method == AchievementService.SET_USER_ACHIEVEMENT_AND_GET_REWARD)
            {
                Call(method);
                run.Hand.Wait(1f);
            }
            string end = Describe(run);
            Assert.NotEqual(before, end);
            Assert.Equal(isWritten, end == after);
        }
    }

    /// <summary>No call has failed yet: the services are silent. What the player does on another device meanwhile is newer.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_the_silent_services_have_not_saved_outlives_a_kill(bool isPlayedElsewhere)
    {
        string left = Path.Combine(folder.FullName, "left");
        string played = Path.Combine(folder.FullName, "played");
        using (var run = new GameRun(userFolder: Directory.CreateDirectory(played).FullName))
        {
            Assert.Null(new Newcomer(run).Start());
            Write("early");
            run.PlayUntil(() => Saved(run) == "early", "the saving");
            run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "SetKeyValuePair"));
            Write("late");
            run.Hand.Wait(20f);
            Assert.Equal("early", Saved(run));
            if (isPlayedElsewhere)
            {
                run.Backend.State.Execute($"UPDATE pair SET value = 'elsewhere' WHERE key = 'Test'");
            }
            Copy(played, left);
        }
        using (var run = new GameRun(userFolder: left))
        {
            Assert.Null(new Newcomer(run).Start());
            run.Hand.Wait(1f);
            string expected = isPlayedElsewhere ? "elsewhere" : "late";
            Assert.Equal((expected, expected), (GamePairData.pPairData!.GetValue("Test"), Saved(run)));
        }

        static void Write(string value) => GamePairData.pPairData!.SetValueAndSave("Test", value);

        static string Saved(GameRun run) => run.Backend.State.Query($"SELECT value FROM pair WHERE key = 'Test'", static row => row.GetString(0)).SingleOrDefault("");
    }

    public void Dispose() => folder.Delete(recursive: true);

    private static GameRun Enter(string folder)
    {
        var run = new GameRun(userFolder: Directory.CreateDirectory(folder).FullName);
        run.SignIn();
        Money.Init();
        CommonInventoryData.Init();
        GamePairData.Init();
        run.PlayUntil(static () => UserInfo.pIsReady && Money.pIsReady && CommonInventoryData.pIsReady && GamePairData.pIsReady, "the player");
        return run;
    }

    private static void Call(string method)
    {
        switch (method)
        {
            case "PurchaseItems":
                CommonInventoryData.pInstance.AddPurchaseItem(POCKET, 2);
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

    /// <summary>All that the services know of players. Invented ones get their pairs anew at each start.</summary>
    private static string Describe(GameRun run) => string.Join('\n', run.Backend.State.Query(
        $"""
        SELECT 'wallet ' || user || ' ' || coins || ' ' || gems FROM wallet
        UNION ALL SELECT 'entry ' || id || ' ' || item || ' ' || quantity FROM inventory
        UNION ALL SELECT * FROM (SELECT 'pair ' || key || ' ' || value FROM pair ORDER BY user, number)
        """,
        static row => row.GetString(0)));

    /// <summary>What a kill at this moment leaves.</summary>
    internal static void Copy(string from, string to)
    {
        Directory.CreateDirectory(to);
        foreach (string file in Directory.GetFiles(from).Where(static file => !file.EndsWith("-shm", StringComparison.Ordinal)))
        {
            File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
        }
        FolderClocks.Copy(from, to);
    }
}
