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
        run.PlayUntil(() => Finder.ByName("Bush") != null && ProductConfig.pIsReady, "the page");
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

        Choose("Clothes");
        Assert.Equal((true, true, true, false), (Wears("Hat"), Wears("Jacket"), Wears("Boots"), own.IsActive));
        Choose("Hat");
        Assert.Equal((true, false, false), (Wears("Hat"), Wears("Jacket"), Wears("Boots")));
        run.Tap("Buy");
        run.Hand.Wait(0.5f);
        Choose("Pet");
        Assert.Equal(0.6f, Pet()!.LocalScale.X, 0.01f);
        run.Tap("Leave");
        Assert.Null(Pet());
        Assert.Equal((true, own), (own.IsActive, AvAvatar.pObject));
        Assert.True(Wears("Hat"));

        Choose("Books");
        Assert.Equal((1f, 1), (Pet()!.LocalScale.X, Pet()!.Find("Back")!.ChildCount));
        run.Show("preview 4 books", 0f);
        run.Tap("Buy");
        run.Hand.Wait(0.5f);
        Choose("Lantern");
        Assert.StartsWith("PfLantern", Pet()!.Find("Back")!.ChildAt(0).Name, StringComparison.Ordinal);
        Choose("Nothing");
        Assert.Equal((null, ""), (Pet(), Model()));

        string Model() => preview.pPreviewInstance == null ? "" : preview.pPreviewInstance.Name.Replace("(Clone)", "", StringComparison.Ordinal);
        Transform? Pet() => Finder.OfType<PetPreview>()!.pFigure;
        void Choose(string name)
        {
            run.Tap(name);
            run.Hand.Wait(0.5f);
            run.Show("preview " + name, 0f);
        }
    }

    private static bool Wears(string part) => AvAvatar.pObject!.Transform.Find(part)!.Owner.IsActive;
}
