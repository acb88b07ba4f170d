using Benchmarks.Frames;
using Brindlemoor.Characters;
using Veltrix.Items;

namespace Benchmarks.Services;

/// <summary>The screen of one character, for a player who has 500, until it can be seen.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class DetailsBenchmarks
{
    private ServedGame game = null!;
    private UserItemData[] cards = [];
    private int opened;

    [GlobalSetup]
    public void Begin()
    {
        game = new ServedGame();
        game.LoadManagers();
        cards = TeamBenchmarks.MakeCards(500);
        CommonInventoryData.Init(new CommonInventoryData { Item = cards });
        game.Frame();
    }

    [GlobalCleanup]
    public void End() => game.Dispose();

    [Benchmark]
    public void OpenDetails()
    {
        CharacterTrainingManager manager = CharacterTrainingManager.pInstance!;
        manager.LoadUI(CharacterTab.GENERAL, cards[opened++ % cards.Length], callback: null);
        game.StepUntil(() => manager.pCharacterDetailsUI != null);
        game.Frame();
        manager.OnHandleClose();
        game.Frame();
    }
}
