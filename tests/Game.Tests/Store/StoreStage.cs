using Brindlemoor.Items;
using Framework.Tests;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Game.Tests.Store;

/// <summary>The shop, used by a player on level 3 with 500 coins and 20 gems. Each test sets what it sells.</summary>
internal sealed class StoreStage : IDisposable
{
    private readonly SteppedClock clock = new();
    private readonly GameProcess process;

    public StoreStage(string template = "PfStore", string store = "Clothing", string category = "", string stores = MARKET, string inventory = "")
    {
        process = GameProcess.Begin(new RuntimeOptions { Input = Hand, TimeProvider = clock, BuiltInContentFolder = AllContent.BuiltIn }, AllContent.GameTypes);
        clock.Follow(Hand);
        Services = new FakeServices
        {
            Responses =
            {
                ["GetStore"] = _ => $"<GetStoreResponse>{stores}</GetStoreResponse>",
                ["GetCommonInventory"] = _ => $"<CI><uid>{User}</uid>{inventory}</CI>",
                ["GetItem"] = static call => $"<I><id>{call["itemId"]}</id><itn>Item {call["itemId"]}</itn></I>",
            },
        };
        process.Game.Scenes.Load("Templates");
        new SceneObject("Manager").Add<UIManager>();
        UserInfo.Init(new UserInfo { UserID = User });
        UserRankData.Init([new UserAchievementInfo { PointTypeID = 1, RankID = 3, AchievementPointTotal = 40 }]);
        Money.InitDefault();
        Money.SetMoney(new UserGameCurrency(500, 20));
        CommonInventoryData.Init();
        WaitForResponses();
        (UIStore._EnterStoreName, UIStore._EnterCategoryName) = (store, category);
        Screen = EngineObject.Instantiate(process.Game.Assets.LoadBuiltIn<SceneObject>(template)!).Get<UIStore>()!;
        WaitForResponses();
    }

    public const string User = "00000000-0000-0000-0000-000000000001";

    /// <summary>
    /// Berries on sale, cake, a hat for level 9, a well that a player can own only once, and an item that costs more gems than the
    /// player has.
    /// </summary>
    public const string MARKET = """
        <Stores><i>154</i>
          <is><id>1</id><itn>Cake</itn><ct>200</ct><c><cid>590</cid></c></is>
          <is><id>2</id><itn>Berries</itn><ct>400</ct><c><cid>590</cid></c></is>
          <is><id>3</id><itn>Hat</itn><ct>10</ct><rid>9</rid><c><cid>647</cid></c></is>
          <is><id>4</id><itn>Well</itn><ct>10</ct><im>1</im><c><cid>691</cid></c></is>
          <is><id>5</id><itn>Moon</itn><ct2>900</ct2><c><cid>647</cid></c></is>
          <ss><pcid>1</pcid><m>0.25</m><iids>2</iids></ss>
        </Stores>
        """;

    public SimulatedInput Hand { get; } = new();

    public FakeServices Services { get; }

    public UIStore Screen { get; }

    /// <summary>The names on the shelf, as the player sees them.</summary>
    public string Shelf => string.Join(" ", Screen._UIStoreCategoryItemsMenu.pChildWidgets.Select(static card => card.pText));

    public void WaitForResponses()
    {
        FakeServices.WaitForResponses(process);
        Hand.Wait(0.1f);
    }

    /// <summary>Selects an item and taps its price.</summary>
    public void Buy(string item)
    {
        Hand.Tap(Screen._UIStoreCategoryItemsMenu.FindWidget(item)!);
        Hand.Wait(0.1f);
        Hand.Tap(Screen._UIStorePreview._BtnBuy!);
        WaitForResponses();
    }

    public void Tap(UIWidget widget)
    {
        Hand.Tap(widget);
        WaitForResponses();
    }

    public void Dispose()
    {
        Services.Dispose();
        process.Dispose();
    }
}
