namespace Engine.Tests.Objects;

public sealed class StaticStateTests
{
    [Fact]
    public void A_game_starts_with_the_initial_values_of_all_static_fields()
    {
        for (int round = 0; round < 2; round++)
        {
            using GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(StaticStateTests).Assembly);
            Assert.Equal(
                (3, "Ann Bob", "one", 0, 7), (Ledger.Count, string.Join(' ', Ledger.Names), Ledger.ByNumber[1].Text, Ledger.Waiting.Count, Ledger.Book.Pages));
            Assert.Null(Single<Ledger>.Instance);
            Assert.Equal(0, Used<DateTime>.Times);
            Assert.False(Ledger.HasListeners);
            Ledger.Closed.Raise();
            Assert.Equal(3, Ledger.Count);
            Ledger.Count = 5;
            Ledger.Names.Add("Carl");
            Ledger.ByNumber[1].Text = "changed";
            Ledger.ByNumber.Add(2, new Note());
            Ledger.Waiting.Enqueue(1);
            Ledger.Book.Pages = 9;
            Ledger.Changed += static () => { };
            Ledger.Closed.Add(static () => Ledger.Count++);
            Single<Ledger>.Instance = new Ledger();
            Used<DateTime>.Times++;
            process.Advance(0.1f);
        }
    }

    [Fact]
    public void A_game_process_collects_log_entries()
    {
        using GameProcess process = GameProcess.Begin(new RuntimeOptions());
        EngineLog.Warning("careful");
        Assert.Equal("careful", Assert.Single(process.Log).Text);
    }

    private class Single<T>
    {
        public static T? Instance { get; set; }
    }

    private static class Used<T>
    {
        public static int Times;
    }

    private sealed class Note
    {
        public string Text = "one";
    }

    private sealed class Booklet
    {
        public int Pages { get; set; } = 7;
    }

    private sealed class Ledger : Single<Ledger>
    {
        public static readonly List<string> Names = ["Ann", "Bob"];
        public static readonly Dictionary<int, Note> ByNumber = new() { [1] = new Note() };
        public static readonly Queue<int> Waiting = new();
        public static readonly BoundEvent Closed = new();
        public static Booklet Book = new();
        public static int Count = 3;

        public static event Action? Changed;

        public static bool HasListeners => Changed is not null;
    }
}
