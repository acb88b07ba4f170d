/*
 * Checks how avatar data becomes a visible figure: meshes, colours, shader effects, randomly
 * generated figures and the screen shown before loading. Each test has its own Wardrobe, which
 * supplies the figure and the game process. Part describes a piece of clothing, Dress puts a set
 * of them on the figure, and FindRenderer looks up the result by name or path. Later changes go
 * through the static AvatarData, and the tests then read the renderers again.
 */
namespace Framework.Tests.Avatars;

public sealed class AvatarBuildingTests : IDisposable
{
    private readonly Wardrobe wardrobe = new();

    public void Dispose() => wardrobe.Dispose();

    [Fact]
    public void Body_parts_change_their_mesh_and_other_parts_are_added()
    {
        // Remembered to show that a body part keeps its object and only exchanges the mesh.
        SceneObject torso = wardrobe.FindRenderer("Torso")!.Owner;
        wardrobe.Dress(
            Wardrobe.Part("Torso", "wear/Shirt"), Wardrobe.Part("Feet", "wear/Boots", "wear/Boots"), Wardrobe.Part("Hat", "wear/Cap"),
            Wardrobe.Part("ShoulderPad", "wear/Pad", "wear/Pad"), Wardrobe.Part("Legs", "wear/Nothing"), Wardrobe.Part("Back", "../Cap"));
        Assert.Same(torso, wardrobe.FindRenderer("Torso")!.Owner);
        Assert.Equal((3, 2, 2), (Bones("Torso"), Bones("FootL"), Bones("FootR")));
        Assert.Equal(new Vector3(0f, 0.5f, 0f), wardrobe.FindRenderer("Head_J/Hat")!.Transform.LocalPosition);
        Assert.Equal(new Vector3(0f, 0.025f, -0.015f), wardrobe.FindRenderer("ShoulderPadR")!.Transform.LocalPosition);
        // The two unusable parts end differently. Back has a path that leads upwards and gets no
        // renderer, whereas Legs is a body part and keeps its renderer with an empty mesh.
        Assert.Null(wardrobe.FindRenderer("Back"));
        Assert.Null(wardrobe.FindRenderer("Legs")!.Mesh);

        // A part that is taken off disappears from the figure and from its record.
        AvatarData.SetGeometry("Hat", "NULL");
        // Taking a part off needs two steps: the geometry "NULL" marks it in the record, and this
        // call applies the record to the figure.
        AvatarData.RestoreCurrentPart("Hat");
        Assert.Null(wardrobe.FindRenderer("Head_J/Hat"));
        Assert.Null(AvatarData.FindPart("Hat"));

        int Bones(string part) => wardrobe.FindRenderer(part)!.Mesh!.Skin!.Bones.Length;
    }

    [Fact]
    public void A_tail_replaces_the_legs_and_feet_until_it_is_removed()
    {
        AvatarData.InstanceInfo avatarInfo = wardrobe.Dress(
            Wardrobe.Part("Legs", "wear/Boots"), Wardrobe.Part("Feet", "wear/Boots", "wear/Boots"), Wardrobe.Part("Tail", "wear/Fin"));
        AvatarData.UseTail(true);
        Assert.True(avatarInfo._CurrentTail);
        // IsNotType compares the exact type and also accepts null, so the legs may be gone or have
        // another kind of renderer. The feet must be gone entirely.
        Assert.IsNotType<SkinRenderer>(wardrobe.FindRenderer("Legs"));
        Assert.Null(wardrobe.FindRenderer("FootL"));
        Assert.NotNull(wardrobe.FindRenderer("Torso"));
        AvatarData.UseTail(false);
        Assert.False(avatarInfo._CurrentTail);
        Assert.IsType<SkinRenderer>(wardrobe.FindRenderer("Legs"));
        Assert.NotNull(wardrobe.FindRenderer("FootR"));
        // Putting the tail on again shows that removing it did not lose the part.
        AvatarData.UseTail(true);
        Assert.True(avatarInfo._CurrentTail);
    }

    [Fact]
    public void Colours_go_to_skin_hair_and_eyes()
    {
        AvatarDataPart head = Wardrobe.Part("Head", "wear/Shirt");
        // The X values 0.1 to 0.4 become the red channel of the colours for skin, hair, eyes and
        // war paint, in this order. Different numbers reveal a mix-up.
        head.Offsets = [.. Enumerable.Range(1, 4).Select(static i => new AvatarDataPartOffset { X = i / 10f })];
        wardrobe.Dress(head);
        Assert.Equal(
            (0.1f, 0.2f, 0.3f, 0.4f),
            (ColorOf("Head", "_SkinColor"), ColorOf("Hair", "_SkinColor"), ColorOf("Head", "_EyeColor"), ColorOf("Head", "_WarColor")));
        // The torso has no offsets of its own here and takes the skin colour from the head.
        Assert.Equal(0.1f, ColorOf("Torso", "_SkinColor"));

        float ColorOf(string part, string name) => wardrobe.FindRenderer(part)!.Materials[0].GetOrAddValue(name).Color.R;
    }

    [Fact]
    public void A_splash_effect_appears_only_on_parts_whose_shader_supports_it()
    {
        // "Pet" is missing from the list of normal shaders below, so the legs must keep it with
        // and without the effect.
        wardrobe.FindRenderer("Legs")!.Materials[0].Shader = "Pet";
        // A second effect replaces the first, whose object is destroyed.
        var first = new SceneObject("Splash").Add<AvatarSplashEffect>();
        AvatarSplashEffect splash = new SceneObject("Splash").Add<AvatarSplashEffect>();
        splash._ShadersSwapList = [new ShaderSwapForEffect { _Normal = ["Diffuse", "Avatar"], _SplashEffect = "AvatarSplash" }];
        splash._SplashEffect = new Texture(1, 1);
        wardrobe.Process.Advance(0.1f, 2);
        Assert.True(first == null);
        Assert.Equal(
            ("AvatarSplash", "Pet", splash._SplashEffect),
            (Shader("Torso"), Shader("Legs"), wardrobe.FindRenderer("Torso")!.Materials[0].GetOrAddValue("_DecalTex").Texture));
        // Applies the effect a second time. The shader to restore must still be "Avatar"
        // afterwards, not the splash shader that is now in place.
        splash.SetEffect();
        wardrobe.Process.Advance(0.1f);
        splash.UpdateAvatarWithEffect(false, wardrobe.Figure.Transform);
        Assert.Equal(("Avatar", "Pet"), (Shader("Torso"), Shader("Legs")));

        string Shader(string part) => wardrobe.FindRenderer(part)!.Materials[0].Shader;
    }

    [Fact]
    public void Random_avatars_have_their_own_colours()
    {
        AvatarGenerator generator = new SceneObject("Generator").Add<AvatarGenerator>();
        // The generator is not ready before its first frame and returns null instead of a
        // half-built figure.
        Assert.Null(generator.GenerateRandomAvatar(new SceneObject("Early"), Gender.Male, useCustomColors: false));
        wardrobe.Process.Advance(0.1f);
        Assert.True(generator.pIsReady);
        generator.SetCustomColors(Color.Red, Color.Green, Color.Blue, Color.White);
        float[] greens = [.. Enumerable.Range(0, 2).Select(_ =>
        {
            AvatarData.InstanceInfo generated = generator.GenerateRandomAvatar(new SceneObject("Passer-by"), Gender.Male, useCustomColors: true)!;
            Assert.Equal((true, Gender.Male), (generated.pIsReady, generated.mInstance!.GenderType));
            // Offset 1 is the hair colour and Y its green channel. The two passers-by have 1 and
            // 0, so the second does not repeat the colour of the first.
            return generated.FindPart("Head")!.Offsets![1].Y;
        })];
        Assert.Equal([1f, 0f], greens);
    }

    [Fact]
    public void Loading_begins_after_the_figure_was_shown()
    {
        AvatarLoadingUI screen = new SceneObject("Screen").Add<AvatarLoadingUI>();
        var marker = new SceneObject("Marker");
        marker.Transform.Position = new Vector3(3f, 0f, 0f);
        screen.SetupAvatar(marker.Transform);
        // Until loading begins, the figure stands 10 units from the marker along negative Z.
        Assert.Equal(new Vector3(3f, 0f, -10f), AvAvatar.GetPosition());
        List<string> loads = [];
        screen.SetLoadProcessor(loads.Add, "Valley");
        // After 0.5 seconds nothing may have been loaded; after 0.8 seconds the loader must have
        // been called exactly once.
        wardrobe.Process.Advance(0.1f, 5);
        Assert.Empty(loads);
        wardrobe.Process.Advance(0.1f, 3);
        Assert.Equal(["Valley"], loads);
        Assert.Equal(marker.Transform.Position, AvAvatar.GetPosition());
    }
}
