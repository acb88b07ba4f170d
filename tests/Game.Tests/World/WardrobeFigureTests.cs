/*
 * Loads built-in templates and bundles from the content folder, and checks them against the names
 * of bones, parts, textures and clips. Some names are written in the tests, others are read by
 * reflection from the fields of the avatar settings, so a new field is checked without a new test.
 * Clothes go through Fits, which puts a part's mesh on a real figure and asks whether a bone is
 * missing. Motion and pose tests run the process in small time steps with Wait. Bundles are opened
 * by Open, kept for the length of one test and released in Dispose.
 */
using System.IO;
using System.Reflection;

namespace Game.Tests.World;

/// <summary>Checks that the bundles of the player's figure, its clothes and the pets contain everything that the code looks up by name.</summary>
public sealed class WardrobeFigureTests : IDisposable
{
    /// <summary>
    /// Starts before the test body, because MakeFigure and Open depend on Runtime.Current.
    /// </summary>
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn }, AllContent.GameTypes);
    /// <summary>
    /// Opened bundles by name, so a test that asks for many parts of one bundle opens it once.
    /// </summary>
    private readonly Dictionary<string, AssetSet> sets = [];

    /// <summary>
    /// The bundles go first, since they were opened with the asset store of the running process.
    /// </summary>
    public void Dispose()
    {
        foreach (AssetSet set in sets.Values)
        {
            set.Dispose();
        }
        process.Dispose();
    }

    [Fact]
    public void The_default_clothes_of_each_gender_fit_the_figure()
    {
        SceneObject figure = MakeFigure();
        AvatarSettings.DefaultSettings[] genders = [AvatarSettings.pInstance._MaleSettings, AvatarSettings.pInstance._FemaleSettings];
        foreach (AvatarSettings.DefaultSettings defaults in genders)
        {
            // Reflection picks out the text fields; numbers and other kinds of settings are
            // skipped.
            foreach (FieldInfo field in typeof(AvatarSettings.DefaultSettings).GetFields().Where(static field => field.FieldType == typeof(string)))
            {
                string name = (string)field.GetValue(defaults)!;
                // Both values mean that this gender wears nothing in that place, so there is
                // nothing to look up.
                if (name is "" or "NULL")
                {
                    continue;
                }
                string[] pathParts = name.Split('/');
                // A value has the form bundle/asset. The field's name decides how it is checked:
                // GEOM fields name a mesh that must fit the figure, the rest name a texture that
                // must load.
                bool exists = field.Name.Contains("GEOM", StringComparison.Ordinal)
                    ? Fits(figure, pathParts[0], pathParts[1])
                    : Open(pathParts[0]).Load<Texture>(pathParts[1]) != null;
                Assert.True(exists, $"{field.Name}: {name}");
            }
        }
    }

    [Theory]
    [InlineData("avatarhair", "HairBraids HairBun HairCurls")]
    [InlineData("avatarjackets", "JacketRain JacketWool JacketCape")]
    [InlineData("avatartrousers", "TrousersMoss TrousersBerry")]
    [InlineData("avatarshoes", "RainBootL RainBootR SlipperL SlipperR")]
    [InlineData("wingsuit", "WingSuitTorso WingSuitLegs WingSuitGloveL WingSuitGloveR")]
    public void Clothes_use_the_bones_of_the_figure(string bundle, string parts)
    {
        // One figure serves the whole list. Fits replaces the mesh of the matching part, so
        // SlipperL simply takes the place of RainBootL if both use the same renderer.
        SceneObject figure = MakeFigure();
        Assert.All(parts.Split(' '), part => Assert.True(Fits(figure, bundle, part), part));
    }

    [Fact]
    public void All_bones_that_carry_parts_exist()
    {
        SceneObject figure = MakeFigure();
        foreach (FieldInfo field in typeof(AvatarSettings.BoneSettings).GetFields())
        {
            string path = (string)field.GetValue(AvatarSettings.pInstance._BoneSettings)!;
            // The path is followed from the figure's root. The swim tail's parent is exempt, so
            // its path may be missing from this figure.
            Assert.True(field.Name == nameof(AvatarSettings.BoneSettings.SWIMTAIL_PARENT_BONE) || figure.Transform.Find(path) != null, $"{field.Name}: {path}");
        }
        // These are searched by name at any depth, unlike the full paths above.
        Assert.All(["Main_Root", "HairScale_J", "R_Elb_J", "BlinkPlaneM", "BlinkPlaneF", "DisplayName"], name =>
            Assert.NotNull(Utilities.FindChildTransform(figure, name)));
    }

    [Theory]
    [InlineData("bJump", "Jump")]
    [InlineData("bFall", "Fall")]
    [InlineData("bSwim", "Swim")]
    [InlineData("bGliding", "Glide")]
    [InlineData("bMounted", "Ride")]
    [InlineData("bMounted bFall bGliding", "Ride")]
    [InlineData("bSwim bFall", "Swim")]
    public void Each_switch_starts_its_motion_and_ends_it_again(string switches, string state)
    {
        GraphPlayer player = MakeFigure("Explorer").Add<GraphPlayer>();
        player.Graph = Runtime.Current.Assets.LoadBuiltIn<MotionGraph>("ExplorerMotion");
        // Move is the resting state, which the test expects again at the end. The layer count
        // guards against a graph that loaded incompletely.
        Assert.Equal(("Move", 5), (player.CurrentState, player.LayerCount));
        Switch(true);
        Assert.Equal(state, player.CurrentState);
        // A state that ends by itself after its clip would show up here, because the switch is
        // still on after two seconds.
        Wait(2f);
        Assert.Equal(state, player.CurrentState);
        Switch(false);
        // Leaving a state gets more time than entering it, so that a closing transition can
        // finish.
        Wait(1f);
        Assert.Equal("Move", player.CurrentState);

        void Switch(bool on)
        {
            // With several switches, all are set before time passes, so the graph sees the
            // combination. For "bMounted bFall bGliding" the expected state is Ride, which shows
            // that riding wins over falling and gliding.
            Array.ForEach(switches.Split(' '), name => player.SetBool(name, on));
            Wait(0.1f);
        }
    }

    [Theory]
    [InlineData("petfox", "Fox", "")]
    [InlineData(
        "petgryph",
        "Gryph",
        "FlyForward FlyForwardBoostFlap FlyForwardGlide FlyBrake FlyTurnLeft FlyTurnRight BankingLeft BankingRight GainingAltitudeFlap "
        + "Dive Flutter01 Flutter02 Fly")]
    public void A_pet_of_any_age_has_its_bones_and_clips(string bundle, string kind, string flight)
    {
        const string ClipNames =
            "Idle IdleSad IdleAngry SitIdle SitSad SitAngry Walk Run Swim SwimIdle IdleStand IdleSit IdleSleep Sleep Jump01 FlyIdle Attack01 "
            + "FlyAttackAdd Refuse TugOWar PhotoPose EatFireflyStanding01 EatFireflyStanding02 LieDownPetting01 GlassDownPetHead GlassDownPetBody "
            + "BreatheSmokeClip BreatheSmokeFire02Clip BreatheFireClip PersonalityFidget01 Pounce";
        // Three ages and two genders give six templates, from PfFoxBabyM to PfFoxAdultF for the
        // fox.
        IEnumerable<string> names =
            from age in (string[])["Baby", "Teen", "Adult"]
            from gender in (string[])["M", "F"]
            select $"Pf{kind}{age}{gender}";
        foreach (string name in names)
        {
            // The template itself is inspected without making an instance, as nothing has to move.
            SceneObject pet = Open(bundle).Load<SceneObject>(name)!;
            Assert.All(["Head_J", "Hip_J", "AvatarConstraint_J", "Saddle", "RotationPivot", "FlyCollider", "PfPrtFireFerrun"], part =>
                Assert.True(Utilities.FindChildTransform(pet, part) != null, $"{name}: {part}"));
            ClipPlayer player = pet.Get<ClipPlayer>()!;
            // An empty flight list leaves a space at the end of the text. Without
            // RemoveEmptyEntries that would add a clip with an empty name.
            Assert.All($"{ClipNames} {flight}".Split(' ', StringSplitOptions.RemoveEmptyEntries), clip => Assert.True(player.Has(clip), $"{name}: {clip}"));
        }
    }

    [Theory]
    [InlineData("FlyForward", "Run", "L_Wing01_J")]
    [InlineData("Sleep", "Walk", "Lid_J")]
    [InlineData("Sit", "Idle", "Hip_J")]
    public void A_bone_returns_to_its_pose_when_the_next_clip_starts(string before, string after, string bone)
    {
        ClipPlayer player = InstantiateFromBundle("petgryph", "GryphAdult").Get<ClipPlayer>()!;
        // The pose is recorded before any clip plays, and serves as the reference for both
        // measurements.
        Transform boneTransform = Utilities.FindChildTransform(player.Owner, bone)!;
        (Vector3 position, Quaternion rotation) = (boneTransform.LocalPosition, boneTransform.LocalRotation);
        player.Play(before);
        Wait(1f);
        // Proves that the first clip really moves the bone. Otherwise the check after the second
        // clip would pass without showing anything.
        Assert.True(GetPoseChange() > 0.05f);
        player.Play(after);
        Wait(0.1f);
        // The small remainder leaves room for a second clip that moves the bone slightly itself,
        // or a blend that is nearly over.
        Assert.InRange(GetPoseChange(), 0f, 0.03f);

        // Adds the distance moved to a measure of rotation, giving 0 for an unchanged pose. The
        // absolute value is needed because a quaternion and its negative describe the same
        // rotation.
        float GetPoseChange() =>
            Vector3.Distance(position, boneTransform.LocalPosition) + (1f - MathF.Abs(Quaternion.Dot(rotation, boneTransform.LocalRotation)));
    }

    /// <summary>The rider has bones with the same names as the pet, which the saddle must not use.</summary>
    [Fact]
    public void A_saddle_stays_on_the_pet_while_somebody_rides()
    {
        SceneObject pet = InstantiateFromBundle("petfox", "PfFoxAdultM");
        // The figure hangs below the pet before the saddle gets its mesh, so a search for bones by
        // name could meet the rider's bones too.
        MakeFigure("Explorer").Transform.SetParent(Utilities.FindChildTransform(pet, "AvatarConstraint_J"), keepWorldPlacement: false);
        SkinRenderer saddle = Utilities.FindChildTransform(pet, "Saddle")!.GetBelow<SkinRenderer>()!;
        saddle.Mesh = Open("petsaddles").Load<SceneObject>("SaddleWillow")!.GetBelow<SkinRenderer>()!.Mesh;
        // Bones taken from the rider would move the saddle's bounds, so their top must stay near
        // the height of the pet's back.
        Assert.InRange(saddle.Bounds.Max.Y, 0.7f, 1.1f);
    }

    [Fact]
    public void The_small_pet_has_all_its_clips()
    {
        SceneObject pet = Open("petsmall").Load<SceneObject>("PfLeveret")!;
        // This pet has its own bone hierarchy, so the full path is checked and not the names used
        // for the larger pets.
        Assert.NotNull(pet.Transform.Find("MainRoot/Root/jChest/jShoulders/jHead"));
        Assert.All(
            ["NavStand", "Walk", "Run", "Swim", "Fidget01", "Fidget02", "Trick360", "TrickDance", "TrickDoubleJump", "TrickForwardFlip", "TrickTurnStyle"],
            clip => Assert.True(pet.Get<ClipPlayer>()!.Has(clip), clip));
    }

    /// <summary>
    /// Runs steps of 0.05 seconds: Wait(2f) makes 40. Rounding keeps a quotient such as 1.9999 from
    /// losing a step.
    /// </summary>
    private void Wait(float seconds) => process.Advance(0.05f, (int)MathF.Round(seconds / 0.05f));

    /// <summary>Whether the figure has a part of this kind, and all bones that the part's mesh needs.</summary>
    private bool Fits(SceneObject figure, string bundle, string part)
    {
        // The clothing stays a template; its mesh and the name of its renderer are all that is
        // used.
        SkinRenderer clothing = Open(bundle).Load<SceneObject>(part)!.GetBelow<SkinRenderer>()!;
        Transform? partTransform = figure.Transform.Find("Avatar/" + clothing.Name);
        SkinRenderer? figurePart = partTransform == null ? null : partTransform.Get<SkinRenderer>();
        if (figurePart == null)
        {
            return false;
        }
        // Bones are matched when the mesh is assigned, so MissingBone has to be read afterwards.
        // The figure keeps the new mesh.
        figurePart.Mesh = clothing.Mesh;
        // Bounds without height would mean that the mesh has no usable shape, even if its bones
        // were found.
        return figurePart.MissingBone is null && figurePart.Bounds.Max.Y > figurePart.Bounds.Min.Y;
    }

    /// <summary>
    /// Makes a copy, so that changes to meshes and parents don't reach the shared template.
    /// </summary>
    private static SceneObject MakeFigure(string template = "PfAvatar") => EngineObject.Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>(template)!);

    private SceneObject InstantiateFromBundle(string bundle, string template) => EngineObject.Instantiate(Open(bundle).Load<SceneObject>(template)!);

    /// <summary>
    /// The returned set belongs to this class and is disposed with it, so callers must not dispose
    /// it.
    /// </summary>
    private AssetSet Open(string bundle)
    {
        if (!sets.TryGetValue(bundle, out AssetSet? assetSet))
        {
            assetSet = new AssetSet(new FolderSource(Path.Combine(AllContent.Folder, "bundles", "data", bundle)), Runtime.Current.Assets);
            sets.Add(bundle, assetSet);
        }
        return assetSet;
    }
}
