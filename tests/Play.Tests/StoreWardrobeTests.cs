/*
 * Checks which clothes stay on an avatar once a try-on ends, both for a wardrobe copy and for the
 * player's own figure. Each test loads the Sanctuary scene and waits for it before touching the
 * avatar. Items and parts arrive over several frames, so each request is followed by a wait on its
 * visible result.
 */
using Veltrix.Avatars;
using Veltrix.Store;

namespace Play.Tests;

/// <summary>Clothes in a store are previewed on a copy of the player's figure.</summary>
public sealed class StoreWardrobeTests : IDisposable
{
    private const int STARRY_NIGHT = 19114, BOBBLE_HAT = 19013, SATCHEL = 19062;

    private readonly HubStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_previewed_item_comes_off_and_a_bought_one_stays_after_the_outfit_is_removed()
    {
        ResourceManager.LoadLevel("Sanctuary");
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Sanctuary"));
        AvatarWardrobe wardrobe = new SceneObject("Wardrobe").Add<AvatarWardrobe>();
        SceneObject copy = wardrobe.MakeFigure()!;
        wardrobe.PutOn(copy, LoadItem(SATCHEL));
        stage.Run.WaitUntil(() => IsWorn(copy, "Back"));
        wardrobe.TakeOff(copy);
        stage.Run.WaitUntil(() => !IsWorn(copy, "Back"));

        // The outfit goes on unsaved, which leaves RestoreDefault something to remove. The wait
        // for a saved default hat comes before the bought one replaces it.
        AvatarData.SetGroupPart(STARRY_NIGHT, saveData: false);
        stage.Run.WaitUntil(static () => AvatarData.pIsReady && AvatarData.IsDefaultSaved("Hat"));
        wardrobe.AddBoughtItem(LoadItem(BOBBLE_HAT));
        wardrobe.Save();
        stage.Run.WaitUntil(static () => AvatarData.pIsReady);
        AvatarData.RestoreDefault();
        // The bought hat survives while the torso returns to its default geometry, so only the
        // unsaved part of the outfit is undone.
        Assert.Equal(("avatarhats/HatWool", "avatar/TorsoF"), (AvatarData.FindPart("Hat")?.Geometries![0], AvatarData.FindPart("Torso")!.Geometries![0]));
        Assert.Empty(stage.Run.Errors);
    }

    [Fact]
    public void A_bag_that_was_tried_on_comes_off()
    {
        ResourceManager.LoadLevel("Sanctuary");
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Sanctuary"));
        AvatarData.SetGeometrySaveDefault("Back", "avatarthings/Satchel");
        AvatarData.RestoreCurrentPartCheckBundle("Back");
        stage.Run.WaitUntil(static () => IsWorn(AvAvatar.pObject!, "Back"));
        AvatarData.RestoreDefault();
        Assert.False(IsWorn(AvAvatar.pObject!, "Back"));
    }

    private static bool IsWorn(SceneObject figure, string part) => AvatarData.GetPartObject(figure.Transform, part, 0) != null;

    private ItemData LoadItem(int id)
    {
        ItemData? found = null;
        // The callback may come frames later, so the game is stepped until it has set the item.
        ItemData.Load(id, (_, item, _) => found = item);
        stage.Run.WaitUntil(() => found is not null);
        return found!;
    }
}
