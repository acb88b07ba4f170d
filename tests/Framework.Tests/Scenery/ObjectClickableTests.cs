using Veltrix.Scenery;
using Veltrix.Sounds;

namespace Framework.Tests.Scenery;

public sealed class ObjectClickableTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(ObjectClickable).Assembly);
    private readonly PointerEvent pointer = new();
    private readonly Material paint = new();
    private readonly ObjectClickable thing;
    private readonly Hearer hearer;

    public ObjectClickableTests()
    {
        thing = new SceneObject("Thing").Add<ObjectClickable>();
        thing.Owner.Add<MeshRenderer>().Materials = [paint];
        new SceneObject("Part", thing.Transform).Add<MeshRenderer>().Materials = [paint];
        hearer = new SceneObject("Hearer").Add<Hearer>();
        thing._MessageObject = hearer.Owner;
        thing._HighlightMaterial = new Material { Values = [new MaterialValue { Name = "_RimPower", Number = 3f }] };
    }

    private IEnumerable<string> Shaders => thing.GetRenderers().Select(static renderer => renderer.Materials[0].Shader);

    public void Dispose() => process.Dispose();

    [Fact]
    public void The_pointer_is_heard_in_its_order()
    {
        var door = new SceneObject("Door") { IsActive = false };
        thing._ActivateObject = door;
        thing._ObjectClickedCallback += clicked => hearer.Heard.Add("callback " + clicked.Name);
        thing.OnPointerDown(pointer);
        thing.OnPointerEnter(pointer);
        thing.OnPointerEnter(pointer);
        thing.OnDrag(pointer);
        thing.OnPointerDown(pointer);
        thing.OnDrag(pointer);
        thing.OnPointerUp(pointer);
        thing.OnPointerExit(pointer);
        thing.OnPointerUp(pointer);
        Assert.Equal("enter press drag callback Thing click exit", string.Join(' ', hearer.Heard));
        Assert.True(door.IsActive);
    }

    [Fact]
    public void A_thing_that_cannot_be_clicked_loses_the_pointer_without_a_word()
    {
        thing.OnPointerEnter(pointer);
        ObjectClickable.pGlobalActive = false;
        thing.OnPointerUp(pointer);
        thing.OnPointerExit(pointer);
        // Also when it can be clicked again before anybody has looked.
        ObjectClickable.pGlobalActive = true;
        process.Advance(0.1f, 4);
        Assert.False(thing.pMouseOver);
        Assert.Null(ObjectClickable.pMouseOverObject);
        Assert.Equal(["enter"], hearer.Heard);

        thing.OnPointerEnter(pointer);
        thing.Owner.IsActive = false;
        Assert.Null(ObjectClickable.pMouseOverObject);
        Assert.Equal(["Diffuse", "Diffuse"], Shaders);
    }

    [Theory]
    [InlineData(false, "MrwHighlight MrwHighlight")]
    [InlineData(true, "MrwHighlight Diffuse")]
    public void The_light_leaves_other_things_and_what_is_new_alone(bool firstOnly, string lit)
    {
        thing._FirstOnly = firstOnly;
        thing.OnPointerEnter(pointer);
        Assert.Equal(lit, string.Join(' ', Shaders));
        Assert.Equal(3f, thing.GetRenderers()[0].Materials[0].Value("_RimPower").Number);
        Assert.Equal("Diffuse", paint.Shader);
        MeshRenderer hat = new SceneObject("Hat", thing.Transform).Add<MeshRenderer>();
        hat.Materials = [new Material { Shader = "Hat" }];
        hat.Transform.SiblingIndex = 0;
        thing.OnPointerExit(pointer);
        Assert.Equal(["Diffuse", "Hat", "Diffuse"], Shaders);
    }

    [Fact]
    public void What_has_a_range_is_lit_in_sight()
    {
        thing._Range = 2f;
        process.Advance(0.1f, 4);
        Assert.Equal(["MrwHighlight", "MrwHighlight"], Shaders);
        thing._Range = 0f;
        process.Advance(0.1f, 4);
        Assert.Equal(["Diffuse", "Diffuse"], Shaders);
    }

    [Fact]
    public void The_sound_comes_when_its_time_has_passed()
    {
        SoundChannel channel = new SceneObject("Channel").Add<SoundChannel>();
        thing._RolloverSound = new Sound(new AudioClip { Name = "Hum", Length = 1f }, new SoundSettings());
        thing.OnPointerEnter(pointer);
        process.Advance(0.02f, 48);
        Assert.False(channel.pInUse);
        process.Advance(0.02f, 4);
        Assert.True(channel.pInUse);
        thing.OnPointerExit(pointer);
        Assert.False(channel.pInUse);
    }

    [Fact]
    public void Click_animations_take_turns_and_lead_back()
    {
        var moving = new SceneObject("Moving") { IsActive = false };
        ClipPlayer player = moving.Add<ClipPlayer>();
        player.Clips = [Clip("Still", ClipWrap.Loop), Clip("A", ClipWrap.Once), Clip("B", ClipWrap.Once)];
        ObjectClickableAnimate clickable = moving.Add<ObjectClickableAnimate>();
        clickable._AnimationList = [new() { _AnimationName = "A", _WrapMode = ClipWrap.Once }, new() { _AnimationName = "B", _Time = 0.5f }];
        moving.IsActive = true;
        foreach (string turn in new[] { "A", "B", "A" })
        {
            clickable.OnActivate();
            clickable.OnActivate();
            process.Advance(0.05f, 8);
            Assert.True(player[turn]!.IsPlaying);
            Assert.False(player["Still"]!.IsPlaying);
            process.Advance(0.05f, 40);
            Assert.False(player[turn]!.IsPlaying);
            Assert.True(player["Still"]!.IsPlaying);
        }

        static MotionClip Clip(string name, ClipWrap wrap) => new() { Name = name, Length = 1f, Wrap = wrap };
    }

    private sealed class Hearer : Component
    {
        public List<string> Heard { get; } = [];

        public void OnPress(SceneObject from) => Heard.Add("press");

        public void OnPointerDrag(SceneObject from) => Heard.Add("drag");

        public void OnClick(SceneObject from) => Heard.Add("click");

        public void OnHoverEnter(SceneObject from) => Heard.Add("enter");

        public void OnHoverExit(SceneObject from) => Heard.Add("exit");
    }
}
