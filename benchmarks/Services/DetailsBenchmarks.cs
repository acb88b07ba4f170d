using Benchmarks.Frames;
using Brindlemoor.Characters;
using Veltrix.Items;

namespace Benchmarks.Services;

/// <summary>Measures opening the screen of one character until it is visible, for a player who has 500.</summary>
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
