using System.IO;
using System.Reflection;

namespace Game.Tests.World;

/// <summary>The player's figure, its clothes and the pets as they lie in their bundles: all that the code looks for by name is there.</summary>
public sealed class WardrobeFigureTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions { BuiltInContent = AllContent.BuiltIn }, AllContent.GameTypes);
    private readonly Dictionary<string, AssetSet> sets = [];

    public void Dispose()
    {
        foreach (AssetSet set in sets.Values)
        {
            set.Dispose();
        }
        process.Dispose();
    }

    [Fact]
    public void Whatever_a_gender_begins_with_fits_the_figure()
    {
        SceneObject figure = MakeFigure();
        foreach (AvatarSettings.DefaultSettings defaults in (ReadOnlySpan<AvatarSettings.DefaultSettings>)[AvatarSettings.pInstance._MaleSettings, AvatarSettings.pInstance._FemaleSettings])
        {
            foreach (FieldInfo field in typeof(AvatarSettings.DefaultSettings).GetFields().Where(static field => field.FieldType == typeof(string)))
            {
                string name = (string)field.GetValue(defaults)!;
                if (name is "" or "NULL")
                {
                    continue;
                }
                string[] way = name.Split('/');
                Assert.True(field.Name.Contains("GEOM", StringComparison.Ordinal) ? Fits(figure, way[0], way[1]) : Open(way[0]).Load<Texture>(way[1]) != null, $"{field.Name}: {name}");
            }
        }
    }

    [Theory]
    [InlineData("avatarhair", "HairBraids HairBun HairCurls")]
    [InlineData("avatarjackets", "JacketRain JacketWool JacketCape")]
    [InlineData("avatartrousers", "TrousersMoss TrousersBerry")]
    [InlineData("avatarshoes", "RainBootL RainBootR SlipperL SlipperR")]
    [InlineData("wingsuit", "WingSuitTorso WingSuitLegs WingSuitGloveL WingSuitGloveR")]
    public void Clothes_bend_with_the_figures_bones(string bundle, string parts)
    {
        SceneObject figure = MakeFigure();
        Assert.All(parts.Split(' '), part => Assert.True(Fits(figure, bundle, part), part));
    }

    [Fact]
    public void All_places_for_parts_are_there()
    {
        SceneObject figure = MakeFigure();
        foreach (FieldInfo field in typeof(AvatarSettings.BoneSettings).GetFields())
        {
            string path = (string)field.GetValue(AvatarSettings.pInstance._BoneSettings)!;
            Assert.True(field.Name == nameof(AvatarSettings.BoneSettings.SWIMTAIL_PARENT_BONE) || figure.Transform.Find(path) != null, $"{field.Name}: {path}");
        }
        Assert.All(["Main_Root", "HairScale_J", "R_Elb_J", "BlinkPlaneM", "BlinkPlaneF", "DisplayName"], name => Assert.NotNull(Utilities.FindChildTransform(figure, name)));
    }

    [Theory]
    [InlineData("bJump", "Jump")]
    [InlineData("bFall", "Fall")]
    [InlineData("bSwim", "Swim")]
    [InlineData("bGliding", "Glide")]
    [InlineData("bMounted", "Ride")]
    [InlineData("bMounted bFall bGliding", "Ride")]
    [InlineData("bSwim bFall", "Swim")]
    public void The_figure_does_what_it_is_told_and_comes_back_to_its_feet(string switches, string state)
    {
        GraphPlayer player = MakeFigure("Explorer").Add<GraphPlayer>();
        player.Graph = Runtime.Current.Assets.Load<MotionGraph>("ExplorerMotion");
        Assert.Equal(("Move", 5), (player.CurrentState, player.LayerCount));
        Switch(true);
        Assert.Equal(state, player.CurrentState);
        Play(2f);
        Assert.Equal(state, player.CurrentState);
        Switch(false);
        Play(1f);
        Assert.Equal("Move", player.CurrentState);

        void Switch(bool on)
        {
            Array.ForEach(switches.Split(' '), name => player.SetBool(name, on));
            Play(0.1f);
        }
    }

    [Theory]
    [InlineData("petfox", "Fox", "")]
    [InlineData("petgryph", "Gryph", "FlyForward FlyForwardBoostFlap FlyForwardGlide FlyBrake FlyTurnLeft FlyTurnRight BankingLeft BankingRight GainingAltitudeFlap Dive Flutter01 Flutter02 Fly")]
    public void A_pet_of_any_age_has_its_bones_and_clips(string bundle, string kind, string flight)
    {
        const string ClipNames = "Idle IdleSad IdleAngry SitIdle SitSad SitAngry Walk Run Swim SwimIdle IdleStand IdleSit IdleSleep Sleep Jump01 FlyIdle Attack01 FlyAttackAdd Refuse TugOWar PhotoPose "
            + "EatFireflyStanding01 EatFireflyStanding02 LieDownPetting01 GlassDownPetHead GlassDownPetBody BreatheSmokeClip BreatheSmokeFire02Clip BreatheFireClip PersonalityFidget01 Pounce";
        foreach (string name in (string[])[.. from age in (string[])["Baby", "Teen", "Adult"] from gender in (string[])["M", "F"] select $"Pf{kind}{age}{gender}"])
        {
            SceneObject pet = Open(bundle).Load<SceneObject>(name)!;
            Assert.All(["Head_J", "Hip_J", "AvatarConstraint_J", "Saddle", "RotationPivot", "FlyCollider", "PfPrtFireFerrun"], part => Assert.True(Utilities.FindChildTransform(pet, part) != null, $"{name}: {part}"));
            ClipPlayer player = pet.Get<ClipPlayer>()!;
            Assert.All($"{ClipNames} {flight}".Split(' ', StringSplitOptions.RemoveEmptyEntries), clip => Assert.True(player.Has(clip), $"{name}: {clip}"));
        }
    }

    [Theory]
    [InlineData("FlyForward", "Run", "L_Wing01_J")]
    [InlineData("Sleep", "Walk", "Lid_J")]
    [InlineData("Sit", "Idle", "Hip_J")]
    public void A_pet_folds_its_wings_and_opens_its_eyes_again(string before, string after, string bone)
    {
        ClipPlayer player = Make("petgryph", "GryphAdult").Get<ClipPlayer>()!;
        Transform moved = Utilities.FindChildTransform(player.Owner, bone)!;
        (Vector3 place, Quaternion turn) = (moved.LocalPosition, moved.LocalRotation);
        player.Play(before);
        Play(1f);
        Assert.True(Way() > 0.05f);
        player.Play(after);
        Play(0.1f);
        Assert.InRange(Way(), 0f, 0.03f);

        float Way() => Vector3.Distance(place, moved.LocalPosition) + (1f - MathF.Abs(Quaternion.Dot(turn, moved.LocalRotation)));
    }

    /// <summary>The rider has bones of the same names.</summary>
    [Fact]
    public void A_saddle_stays_on_the_pet_while_somebody_rides()
    {
        SceneObject pet = Make("petfox", "PfFoxAdultM");
        MakeFigure("Explorer").Transform.SetParent(Utilities.FindChildTransform(pet, "AvatarConstraint_J"), keepWorldPlacement: false);
        SkinRenderer saddle = Utilities.FindChildTransform(pet, "Saddle")!.GetBelow<SkinRenderer>()!;
        saddle.Mesh = Open("petsaddles").Load<SceneObject>("SaddleWillow")!.GetBelow<SkinRenderer>()!.Mesh;
        Assert.InRange(saddle.Bounds.Max.Y, 0.7f, 1.1f);
    }

    [Fact]
    public void The_small_one_has_its_tricks()
    {
        SceneObject pet = Open("petsmall").Load<SceneObject>("PfLeveret")!;
        Assert.NotNull(pet.Transform.Find("MainRoot/Root/jChest/jShoulders/jHead"));
        Assert.All(["NavStand", "Walk", "Run", "Swim", "Fidget01", "Fidget02", "Trick360", "TrickDance", "TrickDoubleJump", "TrickForwardFlip", "TrickTurnStyle"], clip => Assert.True(pet.Get<ClipPlayer>()!.Has(clip), clip));
    }

    private void Play(float seconds) => process.Advance(0.05f, (int)MathF.Round(seconds / 0.05f));

    /// <summary>Whether the figure has a part of that kind, and the bones for the other's mesh.</summary>
    private bool Fits(SceneObject figure, string bundle, string part)
    {
        SkinRenderer worn = Open(bundle).Load<SceneObject>(part)!.GetBelow<SkinRenderer>()!;
        Transform? place = figure.Transform.Find("Avatar/" + worn.Name);
        SkinRenderer? shown = place == null ? null : place.Get<SkinRenderer>();
        if (shown == null)
        {
            return false;
        }
        shown.Mesh = worn.Mesh;
        return shown.MissingBone is null && shown.Bounds.Max.Y > shown.Bounds.Min.Y;
    }

    private static SceneObject MakeFigure(string template = "PfAvatar") => EngineObject.Instantiate(Runtime.Current.Assets.Load<SceneObject>(template)!);

    private SceneObject Make(string bundle, string template) => EngineObject.Instantiate(Open(bundle).Load<SceneObject>(template)!);

    private AssetSet Open(string bundle)
    {
        if (!sets.TryGetValue(bundle, out AssetSet? open))
        {
            open = new AssetSet(new FolderSource(Path.Combine(AllContent.Folder, "bundles", "data", bundle)), Runtime.Current.Assets);
            sets.Add(bundle, open);
        }
        return open;
    }
}
