/*
 * Drives a LevelController through one data lifecycle whose outcome the test controls by static
 * flags. The nested Level stores the retry action it is given, so the test decides when the player
 * retries. After a failure it runs that action, switches the flags to success and steps frames
 * until the level is initialized.
 */
namespace Framework.Tests.Levels;

public sealed class LevelRetryTests
{
    /// <summary>
    /// These three are static because the static lambdas of the lifecycle use them, so the test
    /// must set them before it creates the level.
    /// </summary>
    private static bool isReady;
    private static bool hasFailed;
    private static int starts;

    /// <summary>A failed call must not leave the player stuck at the loading screen.</summary>
    [Fact]
    public void A_failed_load_starts_again_when_the_player_retries()
    {
        using var process = GameProcess.Begin(new RuntimeOptions(), typeof(LevelController).Assembly);
        (isReady, hasFailed, starts) = (false, true, 0);
        Level level = new SceneObject("Level").Add<Level>();
        process.Advance(0.1f, frames: 10);
        Action retry = Assert.Single(level.Questions);
        Assert.Equal(1, starts);
        retry();
        Assert.Equal(2, starts);
        (isReady, hasFailed) = (true, false);
        process.Advance(0.1f, frames: 10);
        // This is still the question from the failure; the second load asked none.
        Assert.Single(level.Questions);
        Assert.True(level.pInitialized);
    }

    private sealed class Level : LevelController
    {
        public List<Action> Questions { get; } = [];

        protected override IEnumerable<DataLifecycle> pDataLifecycles =>
            [new("Wallet", Start: static () => starts++, IsReady: static () => isReady, HasFailed: static () => hasFailed)];

        protected override void AskForRetry(Action retry) => Questions.Add(retry);

        protected override void OnReady()
        {
        }

        protected override bool BeginNotice(SceneObject entry) => false;
    }
}
