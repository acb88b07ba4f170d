/*
 * Checks how clothes change the figure's look, speed and ability to glide, in the Sanctuary scene
 * of one HubStage per test. Enter loads the scene and makes sure that the glide buttons exist,
 * Wear puts on an outfit, and Press simulates a key. The tests then compare geometry names and
 * meshes from AvatarData with the expected ones. Wardrobe changes finish some frames later, so the
 * tests wait until AvatarData.pIsReady or an offered button shows that the next step can begin.
 */
using Veltrix.Avatars;
using Veltrix.Inputs;
using Veltrix.Store;

namespace Play.Tests;

/// <summary>Clothes that make the figure faster or let it glide, and the buttons that put the wing suit on and take it off.</summary>
public sealed class WingSuitTests : IDisposable
{
    private const int SUIT = 19104, FOREST_CLOTHES = 19111, SLIPPERS = 19044;

    private readonly HubStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_rider_gets_the_previous_clothes_back_after_gliding_in_the_suit()
    {
        AvatarController figure = Enter();
        Wear(FOREST_CLOTHES);
        // The mesh is remembered before the suit goes on, because it must differ while gliding and
        // be the same again after landing.
        SolidMesh? everyday = FindTorsoMesh();
        ItemData? suit = null;
        ItemData.Load(SUIT, (_, item, _) => suit = item);
        stage.Run.WaitUntil(() => suit is not null);
        // The suit is registered as the last one equipped but is not worn yet. Pressing the key in
        // the air must therefore both put it on and start the glide.
        figure.SetLastEquippedFlightSuit(suit);
        figure.SetMounted(true);
        AvAvatar.SetPosition(new Vector3(0f, 60f, 0f));
        stage.Run.WaitUntil(static () => IsOffered("Soar"));
        Press(KeyCode.G);
        Assert.Equal(AvatarSubState.GLIDING, figure.pSubState);
        stage.Run.WaitUntil(static () => AvatarData.pIsReady);
        Assert.Equal(("wingsuit/DragonflyTorso", true), (FindGeometry("Torso"), figure.IsFlightSuitEquipped()));
        Assert.NotEqual(everyday, FindTorsoMesh());

        // The landing is reported directly, without flying down to the ground. The button for
        // taking the suit off is awaited before its key is pressed.
        figure.OnGlideLanding();
        stage.Run.WaitUntil(static () => IsOffered("Remove"));
        Press(KeyCode.X);
        Assert.Equal(("avatar/TorsoM", "avatar/LegsM", false), (FindGeometry("Torso"), FindGeometry("Legs"), figure.IsFlightSuitEquipped()));
        Assert.Equal(everyday, FindTorsoMesh());
    }

    [Fact]
    public void Taking_off_a_suit_without_clothes_below_shows_the_starting_clothes()
    {
        AvatarController figure = Enter();
        // Wear also removes the default parts, so no other clothes are left to go back to. The
        // result must be the starting clothes, whose geometry names end in F, unlike the M of the
        // forest clothes in the test above.
        Wear(SUIT);
        figure.OnGlideLanding();
        stage.Run.WaitUntil(static () => IsOffered("Remove"));
        Press(KeyCode.X);
        stage.Run.WaitUntil(static () => AvatarData.pIsReady);
        Assert.Equal(
            ("avatar/TorsoF", "avatar/LegsF", "avatar/HandL", false),
            (FindGeometry("Torso"), FindGeometry("Legs"), FindGeometry("Hand"), figure.IsFlightSuitEquipped()));
    }

    [Fact]
    public void Light_shoes_are_faster()
    {
        AvatarController figure = Enter();
        float usualSpeed = figure.pCurrentStateData!._MaxForwardSpeed;
        AvatarWardrobe wardrobe = new SceneObject("Wardrobe").Add<AvatarWardrobe>();
        ItemData.Load(SLIPPERS, (_, slippers, _) => wardrobe.AddBoughtItem(slippers!));
        stage.Run.WaitUntil(static () => FindGeometry("Feet").EndsWith("SlipperL", StringComparison.Ordinal));
        wardrobe.Save();
        stage.Run.WaitUntil(static () => AvatarData.pIsReady);
        // The figure changes to swimming and back before the speed is read again from
        // pCurrentStateData. A usual speed of 10 would have to become 11.5.
        figure.pSubState = AvatarSubState.SWIMMING;
        figure.pSubState = AvatarSubState.NORMAL;
        Assert.Equal(usualSpeed * 1.15f, figure.pCurrentStateData._MaxForwardSpeed, 0.001f);
    }

    private static bool IsOffered(string button) => VlxInput.pInstance.GetInputTypeState(button, InputType.BUTTONS);

    private static string FindGeometry(string part) => AvatarData.FindPart(part)!.Geometries![0];

    private static SolidMesh? FindTorsoMesh() => AvatarData.GetPartObject(AvAvatar.mTransform!, "Torso", 0)!.Get<SkinRenderer>()!.Mesh;

    private AvatarController Enter()
    {
        ResourceManager.LoadLevel("Sanctuary");
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Sanctuary"));
        AvatarController figure = AvAvatar.pObject!.Get<AvatarController>()!;
        // Adds the buttons if the figure has none, so that it does not get a second set.
        if (!figure.Owner.TryGet<AvatarGlideButtons>(out _))
        {
            figure.Owner.Add<AvatarGlideButtons>();
        }
        return figure;
    }

    /// <summary>Puts on an outfit and removes the default clothes below it.</summary>
    private void Wear(int outfit)
    {
        AvatarData.SetGroupPart(outfit, saveData: false);
        // Waiting for readiness alone is not enough: the default parts must have appeared in the
        // list before they can be filtered out of it.
        stage.Run.WaitUntil(static () => AvatarData.pIsReady && Array.Exists(AvatarData.pInstance!.Part!, static part => part.IsDefault()));
        AvatarData.pInstance!.Part = Array.FindAll(AvatarData.pInstance.Part!, static part => !part.IsDefault());
    }

    /// <summary>
    /// Holds the key for 0.1 seconds and then leaves it released for as long, so that the game has
    /// frames in which to notice both changes.
    /// </summary>
    private void Press(KeyCode key)
    {
        stage.Run.Hand.HeldKeys.Add(key);
        stage.Run.Hand.Wait(0.1f);
        stage.Run.Hand.HeldKeys.Remove(key);
        stage.Run.Hand.Wait(0.1f);
    }
}
