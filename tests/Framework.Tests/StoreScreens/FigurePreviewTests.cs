/*
 * Runs AvatarPreview and PetPreview with fakes in place of the wardrobe and the kennel, and checks
 * that late answers don't disturb what is shown now. Clothes come through the fake GetItem service
 * and arrive when WaitForResponses is called; pets arrive when a test invokes one of the callbacks
 * that FakeKennel has stored. The fakes are components on the preview's own object and record what
 * the preview asks of them, which is what the assertions read.
 */
using Veltrix.Pet;
using Veltrix.Store;

namespace Framework.Tests.StoreScreens;

/// <summary>Tests the preview when clothes and pets load late and the player already looks at something else.</summary>
public sealed class FigurePreviewTests : IDisposable
{
    private const int Outfit = 1, Hat = 2, Scarf = 3;

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly, typeof(FakeWardrobe).Assembly);
    /// <summary>
    /// Item 1 names item 2 as its GroupChild, so a full outfit takes a second item request; other
    /// items come without relations.
    /// </summary>
    private readonly FakeServices services = new()
    {
        Responses =
        {
            ["GetItem"] = static call => $"<I><id>{call["itemId"]}</id>{(call["itemId"] == $"{Outfit}" ? $"<r><t>GroupChild</t><id>{Hat}</id></r>" : "")}</I>",
        },
    };

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Clothes_are_previewed_with_their_parts_and_saved_only_if_bought()
    {
        SceneObject ownFigure = AvAvatar.pObject = new SceneObject("Own");
        ownFigure.Transform.Position = Vector3.UnitX;
        AvatarPreview preview = new SceneObject("Preview").Add<AvatarPreview>();
        FakeWardrobe wardrobe = preview.Owner.Add<FakeWardrobe>();
        preview.Open(null);
        Assert.Equal((false, "PfAvatarStore"), (ownFigure.IsActive, AvAvatar.pObject.Name));

        (StorePreviewPage outfit, StorePreviewPage scarf) = (Page(Outfit), Page(Scarf));
        // The outfit goes on at once while its hat still has to load. The scarf is chosen before
        // that answer, so the hat must be dropped when it comes, or Worn would hold 2 next to 3.
        preview.ShowPreview(outfit);
        Assert.Equal([Outfit], wardrobe.Worn);
        preview.ShowPreview(scarf);
        FakeServices.WaitForResponses(process);
        Assert.Equal([Scarf], wardrobe.Worn);
        preview.ShowPreview(outfit);
        FakeServices.WaitForResponses(process);
        Assert.Equal([Outfit, Hat], wardrobe.Worn);

        // Nothing was bought, so leaving undresses the preview figure without saving and gives the
        // player back the own figure, active and at its old position.
        preview.ProcessStoreExit();
        Assert.Equal((0, 0), (wardrobe.Worn.Count, wardrobe.SaveCount));
        Assert.Equal((ownFigure, true, Vector3.UnitX), (AvAvatar.pObject, ownFigure.IsActive, ownFigure.Transform.Position));

        preview.Open(null);
        preview.OnPurchaseItem(new ItemData { ItemID = Hat });
        preview.ProcessStoreExit();
        // The first exit has already saved the purchase, so a repeated exit must not save again.
        preview.ProcessStoreExit();
        Assert.Equal(1, wardrobe.SaveCount);
    }

    [Fact]
    public void A_pet_that_loads_after_the_preview_was_closed_is_destroyed()
    {
        PetPreview preview = new SceneObject("Preview").Add<PetPreview>();
        FakeKennel kennel = preview.Owner.Add<FakeKennel>();
        preview.Open(null);
        preview.Close();
        // Each opening asks for its own pet: Callbacks[0] belongs to the closed preview and
        // Callbacks[1] to this one.
        preview.Open(null);
        var (latePet, wantedPet) = (new SceneObject("Late"), new SceneObject("Wanted"));
        kennel.Callbacks[0](latePet);
        // The variable still holds a reference, so this passes because the == of SceneObject
        // treats a destroyed object as null. Assert.Null would look at the reference itself.
        Assert.True(latePet == null);
        Assert.Null(preview.pFigure);
        kennel.Callbacks[1](wantedPet);
        Assert.Equal(wantedPet.Transform, preview.pFigure);

        ItemData saddle = Accessory(petTypeID: 1);
        preview.OnPurchaseItem(saddle);
        // The kennel's pet is of type 1, so an accessory for type 2 isn't given. The third one
        // fits the type but comes while the pet is a baby.
        preview.OnPurchaseItem(Accessory(petTypeID: 2));
        kennel.pIsBaby = true;
        preview.OnPurchaseItem(Accessory(petTypeID: 1));
        Assert.Equal([saddle], kennel.GivenItems);

        static ItemData Accessory(int petTypeID) =>
            new() { Category = [new ItemDataCategory { CategoryId = 380 }], Attribute = [new ItemAttribute { Key = "PetTypeID", Value = $"{petTypeID}" }] };
    }

    /// <summary>
    /// Returns a page whose own item is loaded, so that ShowPreview can put it on at once. It loops
    /// because one round of responses need not complete the item.
    /// </summary>
    private StorePreviewPage Page(int item)
    {
        var page = new StorePreviewPage(null!, item, item, static (_, _) => { });
        page.pPreviewItemList.LoadItemDataList(static (_, _, _) => { });
        while (page.pPreviewItemList.pList[0].pDefinitionStatus != ResourceLoadEvent.COMPLETE)
        {
            FakeServices.WaitForResponses(process);
        }
        return page;
    }
}

/// <summary>
/// Worn lists the items put on since the last TakeOff, whichever figure they were for.
/// </summary>
public class FakeWardrobe : Component, IAvatarWardrobe
{
    public List<int> Worn { get; } = [];

    public int SaveCount { get; private set; }

    public bool CanWear(ItemData item) => true;

    public SceneObject MakeFigure() => new("Figure");

    public void PutOn(SceneObject figure, ItemData item) => Worn.Add(item.ItemID);

    public void TakeOff(SceneObject figure) => Worn.Clear();

    public void AddBoughtItem(ItemData item)
    {
    }

    public void Save() => SaveCount++;
}

/// <summary>
/// Stores the callbacks instead of calling them, so that a test decides when and in which order
/// pets arrive.
/// </summary>
public class FakeKennel : Component, IPreviewPets
{
    public List<Action<SceneObject?>> Callbacks { get; } = [];

    public List<ItemData> GivenItems { get; } = [];

    public int? pPetTypeID => 1;

    public bool pIsBaby { get; set; }

    public void CopyPet(Action<SceneObject?> onCreated) => Callbacks.Add(onCreated);

    public void MakePet(int petTypeID, bool isGrown, Action<SceneObject?> onCreated) => Callbacks.Add(onCreated);

    public void SetAccessory(SceneObject pet, RaisedPetAccType type, SceneObject accessory)
    {
    }

    public void AddBoughtAccessory(RaisedPetAccType type, ItemData item) => GivenItems.Add(item);
}
