/*
 * Checks spell casts with a gauntlet, and morphs, on a figure that is built by hand. The tests
 * deliver the gauntlet's bundle themselves through LoadBundle, so they decide whether it arrives
 * before a cast, after it or not at all. The nested listener sits on the figure's object and
 * records the clips in the order in which they are played, which is what most assertions compare.
 */
using System.Text;

namespace Framework.Tests.Avatars;

public sealed class AvatarSpellCastTests : IDisposable
{
    private const float FRAME = 0.02f;

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);
    private readonly AvatarController figure;
    private readonly AvatarSpellCast spells;
    private readonly Transform elbow;
    private readonly AnimationListener listener;

    public AvatarSpellCastTests()
    {
        // The object is activated only after its bones, components and settings are complete, so
        // that code that runs on activation finds them.
        figure = new SceneObject("Figure") { IsActive = false }.Add<AvatarController>();
        figure._StateData = [new() { _StateAnims = new() { _Idle = "Idle", _Run = "Run" } }];
        figure._MainRoot = new SceneObject("Main_Root", figure.transform).Transform;
        elbow = new SceneObject("R_Elb_J", figure._MainRoot).Transform;
        spells = figure.Owner.Add<AvatarSpellCast>();
        // The last segment is the name of the object in the bundle, and the rest is the bundle
        // that LoadBundle reports.
        spells._GauntletBundleName = "RS_DATA/gloves/Glove";
        spells._Anim_Shoot_Run = "CastRun";
        listener = figure.Owner.Add<AnimationListener>();
        figure.Owner.IsActive = true;
        // The controller's own updates would change state and animation, so it's disabled and the
        // tests see only the effects of their calls.
        figure.Enabled = false;
        figure.pSubState = AvatarSubState.NORMAL;
        process.Advance(FRAME);
    }

    public void Dispose() => process.Dispose();

    [Fact]
    public void The_first_cast_waits_for_the_gauntlet()
    {
        spells._GauntletPositionOffset = new Vector3(0f, 0.1f, 0f);
        spells._ParticleOffset = Vector3.UnitZ;
        spells._ParticleEffect = new SceneObject("Sparks");
        spells.PlaySpellCastAnim();
        // A second cast while the gauntlet is loading must not queue another animation: a single
        // clip is played once the bundle arrives.
        spells.PlaySpellCastAnim();
        Assert.Empty(listener.Clips);
        LoadBundle("Glove");
        Assert.Equal(["Cast"], listener.Clips);
        Assert.Equal((1, new Vector3(0f, 0.1f, 0f)), (elbow.ChildCount, elbow.ChildAt(0).LocalPosition));
        process.Advance(FRAME);
        SceneObject effect = Finder.ByName("Sparks(Clone)")!;
        // The effect is placed at the glove's offset plus the particle offset: (0, 0.1, 0) + (0,
        // 0, 1). It's also turned so that its up axis points backwards.
        Assert.Equal(new Vector3(0f, 0.1f, 1f), effect.Transform.Position);
        Assert.Equal(-1f, effect.Transform.Up.Z, 3);

        // The bundle that loads for the second call must not add a second glove.
        LoadBundle("Glove");
        process.Advance(FRAME);
        Assert.Equal(1, elbow.ChildCount);
        spells.DetatchGauntletLater();
        // These 80 frames are 1.6 seconds, enough for the delayed removal and the return to the
        // idle animation.
        process.Advance(FRAME, 80);
        Assert.Equal((0, "Idle"), (elbow.ChildCount, figure.pCurrentAnim));
        Assert.Equal(["Cast", "Idle"], listener.Clips);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_waiting_cast_is_dropped_if_the_gauntlet_cannot_be_loaded(bool isBundleLoaded)
    {
        spells.PlaySpellCastAnim();
        if (isBundleLoaded)
        {
            // The bundle loads but contains no object with the gauntlet's name, which must count
            // as a failure just like the error event below.
            LoadBundle("Boot");
        }
        else
        {
            spells.OnGauntletBundleReady("RS_DATA/gloves", ResourceLoadEvent.ERROR, 0f, null, null);
        }
        // The glove is now available, but the cast that waited for it is gone. Only a new call
        // plays the animation, and it does so at once.
        LoadBundle("Glove");
        Assert.Empty(listener.Clips);
        spells.PlaySpellCastAnim();
        Assert.Equal(["Cast"], listener.Clips);
    }

    [Fact]
    public void A_running_figure_uses_the_running_cast_animation()
    {
        LoadBundle("Glove");
        figure.pCurrentAnim = "Run";
        figure._MainRoot!.LocalEulerAngles = new Vector3(0f, 30f, 0f);
        spells.PlaySpellCastAnim();
        // The cast puts the figure to rest first, so the idle clip comes before the running cast.
        Assert.Equal(["Idle", "CastRun"], listener.Clips);
        Assert.Equal((AvatarState.IDLE, 12f), (figure.pState, figure.pFidgetTime));
    }

    [Fact]
    public void A_morph_hides_the_figure_until_it_ends()
    {
        MeshRenderer body = new SceneObject("Body", figure._MainRoot).Add<MeshRenderer>();
        MeshRenderer lids = new SceneObject("Lids", figure._MainRoot).Add<MeshRenderer>();
        AvatarBlink blink = lids.Owner.Add<AvatarBlink>();
        process.Advance(FRAME, 20);
        int parts = figure.transform.ChildCount;
        // The second shape must replace the first, so the figure has one additional child in both
        // rounds. Each round lasts ten seconds, which gives the blinking time to show the lids
        // again if it were still active.
        foreach (string shape in (string[])["Frog", "Owl"])
        {
            spells.Morph(new SceneObject(shape));
            process.Advance(FRAME, 500);
            Assert.Equal((false, false, parts + 1), (body.Enabled, lids.Enabled, figure.transform.ChildCount));
        }
        spells.UnMorph();
        process.Advance(FRAME);
        Assert.Equal((true, true, parts), (body.Enabled, blink.Enabled, figure.transform.ChildCount));
        Assert.Equal(["Idle", "Idle"], listener.Clips);
    }

    /// <summary>Simulates that a bundle with one object has been loaded.</summary>
    private void LoadBundle(string asset)
    {
        byte[] packed = BundleArchive.Pack("gloves", [], [(asset + ".template.xml", Encoding.UTF8.GetBytes($"<Object name=\"{asset}\"/>"))]);
        spells.OnGauntletBundleReady("RS_DATA/gloves", ResourceLoadEvent.COMPLETE, 1f, new AssetBundle(new BundleArchive(packed)), null);
    }

    /// <summary>
    /// Both methods write to one list, so the order is kept across them.
    /// </summary>
    private sealed class AnimationListener : Component
    {
        public List<string> Clips { get; } = [];

        public void Animate(AvatarAnimation clip) => Clips.Add(clip.mName);

        public void ApplyAnim(AvatarAnimation clip) => Clips.Add(clip.mName);
    }
}
