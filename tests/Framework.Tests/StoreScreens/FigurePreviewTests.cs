using Veltrix.Pet;
using Veltrix.Store;

namespace Framework.Tests.StoreScreens;

/// <summary>Clothes and pets come late, and the player may look at something else by then.</summary>
public sealed class FigurePreviewTests : IDisposable
{
    private const int Outfit = 1, Hat = 2, Scarf = 3;

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly, typeof(NotedWardrobe).Assembly);
    private readonly FakeServices services = new()
    {
        Answers = { ["GetItem"] = static call => $"<I><id>{call["itemId"]}</id>{(call["itemId"] == $"{Outfit}" ? $"<r><t>GroupChild</t><id>{Hat}</id></r>" : "")}</I>" },
    };

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void What_belongs_to_clothes_is_put_on_when_it_comes_and_nothing_stays_that_was_not_bought()
    {
        SceneObject own = AvAvatar.pObject = new SceneObject("Own");
        own.Transform.Position = Vector3.UnitX;
        AvatarPreview preview = new SceneObject("Preview").Add<AvatarPreview>();
        NotedWardrobe wardrobe = preview.Owner.Add<NotedWardrobe>();
        preview.Open(null);
        Assert.Equal((false, "PfAvatarStore"), (own.IsActive, AvAvatar.pObject.Name));

        (StorePreviewPage outfit, StorePreviewPage scarf) = (Page(Outfit), Page(Scarf));
        preview.ShowPreview(outfit);
        Assert.Equal([Outfit], wardrobe.Worn);
        preview.ShowPreview(scarf);
        FakeServices.Settle(process);
        Assert.Equal([Scarf], wardrobe.Worn);
        preview.ShowPreview(outfit);
        FakeServices.Settle(process);
        Assert.Equal([Outfit, Hat], wardrobe.Worn);

        preview.ProcessStoreExit();
        Assert.Equal((0, 0), (wardrobe.Worn.Count, wardrobe.Saved));
        Assert.Equal((own, true, Vector3.UnitX), (AvAvatar.pObject, own.IsActive, own.Transform.Position));

        preview.Open(null);
        preview.OnPurchaseItem(new ItemData { ItemID = Hat });
        preview.ProcessStoreExit();
        preview.ProcessStoreExit();
        Assert.Equal(1, wardrobe.Saved);
    }

    [Fact]
    public void A_pet_that_comes_late_is_let_go()
    {
        PetPreview preview = new SceneObject("Preview").Add<PetPreview>();
        NotedKennel kennel = preview.Owner.Add<NotedKennel>();
        preview.Open(null);
        preview.Close();
        preview.Open(null);
        var (late, wanted) = (new SceneObject("Late"), new SceneObject("Wanted"));
        kennel.Awaited[0](late);
        Assert.True(late == null);
        Assert.Null(preview.pFigure);
        kennel.Awaited[1](wanted);
        Assert.Equal(wanted.Transform, preview.pFigure);

        ItemData saddle = Accessory(petTypeID: 1);
        preview.OnPurchaseItem(saddle);
        preview.OnPurchaseItem(Accessory(petTypeID: 2));
        kennel.pIsBaby = true;
        preview.OnPurchaseItem(Accessory(petTypeID: 1));
        Assert.Equal([saddle], kennel.Given);

        static ItemData Accessory(int petTypeID) => new() { Category = [new ItemDataCategory { CategoryId = 380 }], Attribute = [new ItemAttribute { Key = "PetTypeID", Value = $"{petTypeID}" }] };
    }

    private StorePreviewPage Page(int item)
    {
        var page = new StorePreviewPage(null!, item, item, static (_, _) => { });
        page.pPreviewItemList.LoadItemDataList(static (_, _, _) => { });
        while (page.pPreviewItemList.pList[0].pDefinitionStatus != ResourceLoadEvent.COMPLETE)
        {
            FakeServices.Settle(process);
        }
        return page;
    }
}

public class NotedWardrobe : Component, IAvatarWardrobe
{
    public List<int> Worn { get; } = [];

    public int Saved { get; private set; }

    public bool CanWear(ItemData item) => true;

    public SceneObject MakeFigure() => new("Figure");

    public void PutOn(SceneObject figure, ItemData item) => Worn.Add(item.ItemID);

    public void TakeOff(SceneObject figure) => Worn.Clear();

    public void Keep(ItemData item)
    {
    }

    public void Save() => Saved++;
}

public class NotedKennel : Component, IPetKeeper
{
    public List<Action<SceneObject?>> Awaited { get; } = [];

    public List<ItemData> Given { get; } = [];

    public int? pPetTypeID => 1;

    public bool pIsBaby { get; set; }

    public void CopyPet(Action<SceneObject?> whenMade) => Awaited.Add(whenMade);

    public void MakePet(int petTypeID, bool isGrown, Action<SceneObject?> whenMade) => Awaited.Add(whenMade);

    public void SetAccessory(SceneObject pet, RaisedPetAccType type, SceneObject accessory)
    {
    }

    public void GiveAccessory(RaisedPetAccType type, ItemData item) => Given.Add(item);
}
