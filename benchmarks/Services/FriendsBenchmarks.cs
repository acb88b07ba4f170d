using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Veltrix.Accounts;
using Veltrix.Friends;
using Veltrix.Items;
using Veltrix.Resources;
using Veltrix.Ui;

namespace Benchmarks.Services;

/// <summary>Measures a list of 100 friends with their creatures, after all of them have been shown once.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class FriendsBenchmarks
{
    private const int FRIENDS = 100;
    private const int FramesPerScroll = 120;

    /// <summary>The species of the friends' leading creatures.</summary>
    private static readonly int[] Species = [17001, 17005, 17006, 17007];

    private ServedGame game = null!;
    private UiScrollMenu list = null!;
    private bool isScrollingUp;

    [GlobalSetup]
    public void Begin()
    {
        game = new ServedGame();
        game.LoadManagers();
        SceneObject? template = null;
        ResourceManager.LoadAssetFromBundle(
            "RS_DATA/pfuifriends/PfFriendList",
            (_, _, _, loaded, _) =>
            {
                if (loaded is SceneObject found)
                {
                    template = found;
                }
            },
            typeof(SceneObject));
        game.StepUntil(() => template != null);
        list = EngineObject.Instantiate(template!).Get<UiScrollMenu>()!;
        game.Frame();
        game.Frame();
        list.pInitializeEvent.Add(static widget =>
        {
            var row = (UIFriendDetails)widget;
            row.pPlayerLevel = new UserRankData { UserID = Guid.Parse(row.pBuddy!.UserID), CurrentRank = new UserRank { RankID = 5 } };
            row.SetDetails();
        });
        list.pSource = [.. Enumerable.Range(0, FRIENDS).Select(MakeFriend)];
        ScrollThrough();
        // Waits until the pictures that the first run requested are loaded.
        Runtime.Current.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
        ScrollThrough();
    }

    [GlobalCleanup]
    public void End() => game.Dispose();

    /// <summary>Scrolls the list from one end to the other.</summary>
    [Benchmark(OperationsPerInvoke = FramesPerScroll)]
    public void ScrollThrough()
    {
        isScrollingUp = !isScrollingUp;
        for (int i = 1; i <= FramesPerScroll; i++)
        {
            float scrollPosition = (float)i / FramesPerScroll;
            list._VerticalScrollbar!.Value = isScrollingUp ? scrollPosition : 1f - scrollPosition;
            game.Frame();
        }
    }

    private static Buddy MakeFriend(int number)
    {
        var friend = new Buddy { UserID = Guid.NewGuid().ToString(), DisplayName = $"Friend {number}", Status = BuddyStatus.Approved };
        int species = Species[number % Species.Length];
        var shared = new PairData
        {
            Pairs =
            [
                new Pair { PairKey = DataManager.ACTIVE_WUMBLE, PairValue = "1" },
                new Pair { PairKey = "playerWumbleIDs", PairValue = "1" },
                new Pair { PairKey = "1", PairValue = new WumbleData { _InventoryID = 1, _Id = species, _Level = 3 }.ToJson() },
            ],
        };
        shared.Init();
        UIFriends.pBuddyDatas[friend.UserID] = new Brindlemoor.BuddyData { pPairData = shared, pActiveWumble = new ItemData { ItemID = species } };
        return friend;
    }
}
