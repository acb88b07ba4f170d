/*
 * Drives the Previews page of the Workbench scene in one long run, tapping items by name and
 * checking which model, avatar or pet is shown. The steps share one game, so their order matters:
 * the hat bought on the way is looked for on the player's figure later, and a pet of the player's
 * own is set only after the previews without one were checked. The local functions at the end of
 * the test read the scene anew at each call, so they give the state after the latest tap.
 */
using Brindlemoor.Workbench;
using Veltrix.Avatars;
using Veltrix.Pet;
using Veltrix.Store;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The previews of a store's items, with models from bundles.</summary>
public sealed class PreviewTests
{
    [Fact]
    public void Each_kind_of_item_has_its_own_preview()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Previews");
        run.Game.Scenes.Load("Workbench");
        run.WaitUntil(() => Finder.ByName("Bush") is var bush && bush != null && bush.Get<UIButton>()!.pState == WidgetState.INTERACTIVE);
        UIStorePreview preview = Finder.OfType<UIStorePreview>()!;
        // Kept from before the first preview, because a preview of clothes makes AvAvatar.pObject
        // refer to another figure and switches this one off.
        SceneObject ownFigure = AvAvatar.pObject!;

        ShowPreview("Bush");
        Assert.Equal("PfPottedBush", ModelName());
        Assert.False(preview._BtnPreviewMoveRight!.pVisible);

        // The three stools share one page; the table and the lantern have a page each.
        ShowPreview("Party");
        Assert.Equal(("PfMushroomStool", true, "3"), (ModelName(), preview._TxtPageItemCount!.pVisible, preview._TxtPageItemCount.pText));
        run.Tap("After");
        run.Hand.Wait(0.5f);
        Assert.Equal(("PfWoodenTable", false), (ModelName(), preview._TxtPageItemCount.pVisible));
        run.SaveScreenshot("preview 1 table", 0f);
        run.Tap("After");
        run.Hand.Wait(0.5f);
        Assert.Equal(("PfLantern", WidgetState.DISABLED), (ModelName(), preview._BtnPreviewMoveRight.pState));

        // The baseline for the torso: clothes must replace this mesh, while a hat must leave it as
        // it is.
        SolidMesh usualTorso = FindMesh(ownFigure, "Torso")!;
        ShowPreview("Clothes");
        Assert.False(ownFigure.IsActive);
        Assert.NotEqual(usualTorso, FindMesh(AvAvatar.pObject!, "Torso"));
        ShowPreview("Hat");
        Assert.Equal((true, usualTorso), (HasHat(), FindMesh(AvAvatar.pObject!, "Torso")));
        run.Tap("Buy");
        run.Hand.Wait(0.5f);
        ShowPreview("Pet");
        Assert.Equal(RaisedPetStage.BABY, Pet()!.pData!.pStage);
        run.Tap("Leave");
        Assert.Null(Pet());
        run.Hand.Wait(0.5f);
        // Leaving must bring back the very same figure, with the hat that was bought but without
        // the clothes that were only looked at.
        Assert.Equal((true, ownFigure, true, usualTorso), (ownFigure.IsActive, AvAvatar.pObject, HasHat(), FindMesh(ownFigure, "Torso")));
        // The purchase is still being saved for a while, so the server's record is read only once
        // that has ended.
        run.WaitUntil(static () => !AvatarData.pIsSaving);
        Assert.Contains(
            "avatarhats/HatStar",
            run.Backend.State.QueryValue<string>($"SELECT record FROM avatar WHERE user = {UserInfo.pInstance!.UserID}"),
            StringComparison.Ordinal);

        ShowPreview("Saddle");
        Assert.Equal(RaisedPetStage.ADULT, Pet()!.pData!.pStage);
        Assert.NotNull(FindMesh(Pet()!.gameObject, "SaddleSeat"));
        ShowPreview("Coat");
        Assert.StartsWith(
            "StripedFur", Utilities.FindChildTransform(Pet()!.gameObject, "Body")!.Get<SkinRenderer>()!.Materials[0].Name, StringComparison.Ordinal);
        ShowPreview("Nothing");
        Assert.Equal((null, ""), (Pet(), ModelName()));

        // A player with a pet sees the item on that pet, which keeps it once it is bought.
        RaisedPetData ownPet = RaisedPetData.CreateCustomizedPetData(12, RaisedPetStage.TEEN, null, Gender.Female, null, noColorMap: true);
        ownPet.pNoSave = true;
        SanctuaryManager.pCurPetData = ownPet;
        ShowPreview("Saddle");
        Assert.Equal((RaisedPetStage.TEEN, 12), (Pet()!.pData!.pStage, Pet()!.pData!.PetTypeID));
        // The preview shows the saddle without writing to the pet's data. Only the tap on Buy
        // below may fill this slot.
        Assert.Null(ownPet.GetAccessory(RaisedPetAccType.Saddle));
        run.Tap("Buy");
        run.Hand.Wait(0.5f);
        Assert.Equal("RS_DATA/petsaddles/SaddleWillow", ownPet.GetAccessoryGeometry(RaisedPetAccType.Saddle));

        // No preview model stays behind, not even a pet that was still loading.
        run.Tap("Pet");
        // Nothing waits between the tap and this line, so the page goes while the pet may still be
        // loading. The two seconds that follow let a late pet turn up and fail the checks.
        EngineObject.Destroy(Finder.OfType<PreviewsPage>()!.Owner);
        run.Hand.Wait(2f);
        Assert.Empty(Finder.AllOfType<SanctuaryPet>());
        Assert.Empty(Finder.AllOfType<AvatarController>());
        Assert.Equal("", string.Join("\n", run.Errors));

        string ModelName() => preview.pPreviewInstance == null ? "" : preview.pPreviewInstance.Name.Replace("(Clone)", "", StringComparison.Ordinal);
        // Null when there is no figure or when the figure is no pet, so the checks for an empty
        // preview need no case of their own.
        SanctuaryPet? Pet() => Finder.OfType<PetPreview>()!.pFigure is var pet && pet != null ? pet.Get<SanctuaryPet>() : null;
        void ShowPreview(string name)
        {
            run.Tap(name);
            run.Hand.Wait(1f);
            run.SaveScreenshot("preview " + name, 0f);
        }
    }

    private static bool HasHat() => AvatarData.GetPartObject(AvAvatar.pObject!.Transform, "Hat", 0) != null;

    private static SolidMesh? FindMesh(SceneObject figure, string part) => Utilities.FindChildTransform(figure, part)!.Get<SkinRenderer>()!.Mesh;
}
