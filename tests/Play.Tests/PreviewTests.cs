using Brindlemoor.Workbench;
using Veltrix.Avatars;
using Veltrix.Pet;
using Veltrix.Store;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>What a store shows of what it sells, with models out of bundles.</summary>
public sealed class PreviewTests
{
    [Fact]
    public void Everything_is_shown_as_what_it_is()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Previews");
        run.Game.Scenes.Load("Workbench");
        run.PlayUntil(() => Finder.ByName("Bush") is var bush && bush != null && bush.Get<UIButton>()!.pState == WidgetState.INTERACTIVE, "the page");
        UIStorePreview preview = Finder.OfType<UIStorePreview>()!;
        SceneObject own = AvAvatar.pObject!;

        Choose("Bush");
        Assert.Equal("PfPottedBush", Model());
        Assert.False(preview._BtnPreviewMoveRight!.pVisible);

        // Three stools are one page; the table and the lantern have one each.
        Choose("Party");
        Assert.Equal(("PfMushroomStool", true, "3"), (Model(), preview._TxtPageItemCount!.pVisible, preview._TxtPageItemCount.pText));
        run.Tap("After");
        run.Hand.Wait(0.5f);
        Assert.Equal(("PfWoodenTable", false), (Model(), preview._TxtPageItemCount.pVisible));
        run.Show("preview 1 table", 0f);
        run.Tap("After");
        run.Hand.Wait(0.5f);
        Assert.Equal(("PfLantern", WidgetState.DISABLED), (Model(), preview._BtnPreviewMoveRight.pState));

        SolidMesh everyday = Shown(own, "Torso")!;
        Choose("Clothes");
        Assert.False(own.IsActive);
        Assert.NotEqual(everyday, Shown(AvAvatar.pObject!, "Torso"));
        Choose("Hat");
        Assert.Equal((true, everyday), (HasHat(), Shown(AvAvatar.pObject!, "Torso")));
        run.Tap("Buy");
        run.Hand.Wait(0.5f);
        Choose("Pet");
        Assert.Equal(RaisedPetStage.BABY, Pet()!.pData!.pStage);
        run.Tap("Leave");
        Assert.Null(Pet());
        run.Hand.Wait(0.5f);
        Assert.Equal((true, own, true, everyday), (own.IsActive, AvAvatar.pObject, HasHat(), Shown(own, "Torso")));
        run.PlayUntil(static () => !AvatarData.pIsSaving, "the answer to the save");
        Assert.Contains("avatarhats/HatStar", run.Backend.State.Value<string>($"SELECT record FROM avatar WHERE user = {UserInfo.pInstance!.UserID}"), StringComparison.Ordinal);

        Choose("Saddle");
        Assert.Equal(RaisedPetStage.ADULT, Pet()!.pData!.pStage);
        Assert.NotNull(Shown(Pet()!.gameObject, "SaddleSeat"));
        Choose("Coat");
        Assert.StartsWith("StripedFur", Utilities.FindChildTransform(Pet()!.gameObject, "Body")!.Get<SkinRenderer>()!.Materials[0].Name, StringComparison.Ordinal);
        Choose("Nothing");
        Assert.Equal((null, ""), (Pet(), Model()));

        // Who has a pet sees it, and it keeps what is bought for it.
        RaisedPetData ownPet = RaisedPetData.CreateCustomizedPetData(12, RaisedPetStage.TEEN, null, Gender.Female, null, noColorMap: true);
        ownPet.pNoSave = true;
        SanctuaryManager.pCurPetData = ownPet;
        Choose("Saddle");
        Assert.Equal((RaisedPetStage.TEEN, 12), (Pet()!.pData!.pStage, Pet()!.pData!.PetTypeID));
        Assert.Null(ownPet.GetAccessory(RaisedPetAccType.Saddle));
        run.Tap("Buy");
        run.Hand.Wait(0.5f);
        Assert.Equal("RS_DATA/petsaddles/SaddleWillow", ownPet.GetAccessoryGeometry(RaisedPetAccType.Saddle));

        // Nobody stays behind, also not a pet that is on its way.
        run.Tap("Pet");
        EngineObject.Destroy(Finder.OfType<PreviewsPage>()!.Owner);
        run.Hand.Wait(2f);
        Assert.Empty(Finder.AllOfType<SanctuaryPet>());
        Assert.Empty(Finder.AllOfType<AvatarController>());
        Assert.Equal("", string.Join("\n", run.Errors));

        string Model() => preview.pPreviewInstance == null ? "" : preview.pPreviewInstance.Name.Replace("(Clone)", "", StringComparison.Ordinal);
        SanctuaryPet? Pet() => Finder.OfType<PetPreview>()!.pFigure is var pet && pet != null ? pet.Get<SanctuaryPet>() : null;
        void Choose(string name)
        {
            run.Tap(name);
            run.Hand.Wait(1f);
            run.Show("preview " + name, 0f);
        }
    }

    private static bool HasHat() => AvatarData.GetPartObject(AvAvatar.pObject!.Transform, "Hat", 0) != null;

    private static SolidMesh? Shown(SceneObject figure, string part) => Utilities.FindChildTransform(figure, part)!.Get<SkinRenderer>()!.Mesh;
}
