using Veltrix.Scenery;
using Veltrix.Sounds;

namespace Framework.Tests.Scenery;

public sealed class ObjectClickableTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(ObjectClickable).Assembly);
    private readonly PointerEvent pointer = new();
    private readonly Material sharedMaterial = new();
    private readonly ObjectClickable thing;
    private readonly Hearer listener;

    public ObjectClickableTests()
    {
        thing = new SceneObject("Thing").Add<ObjectClickable>();
        thing.Owner.Add<MeshRenderer>().Materials = [sharedMaterial];
        new SceneObject("Part", thing.Transform).Add<MeshRenderer>().Materials = [sharedMaterial];
        listener = new SceneObject("Hearer").Add<Hearer>();
        thing._MessageObject = listener.Owner;
        thing._HighlightMaterial = new Material { Values = [new MaterialValue { Name = "_RimPower", Number = 3f }] };
    }

    private IEnumerable<string> Shaders => thing.GetRenderers().Select(static renderer => renderer.Materials[0].Shader);

    public void Dispose() => process.Dispose();

    [Fact]
    public void Pointer_events_are_reported_in_order()
    {
        var door = new SceneObject("Door") { IsActive = false };
        thing._ActivateObject = door;
        thing._ObjectClickedCallback += clicked => listener.Heard.Add("callback " + clicked.Name);
        thing.OnPointerDown(pointer);
        thing.OnPointerEnter(pointer);
        thing.OnPointerEnter(pointer);
        thing.OnDrag(pointer);
        thing.OnPointerDown(pointer);
        thing.OnDrag(pointer);
        thing.OnPointerUp(pointer);
        thing.OnPointerExit(pointer);
        thing.OnPointerUp(pointer);
        Assert.Equal("enter press drag callback Thing click exit", string.Join(' ', listener.Heard));
        Assert.True(door.IsActive);
    }

    [Fact]
    public void An_object_that_cannot_be_clicked_loses_the_pointer_without_an_event()
    {
        thing.OnPointerEnter(pointer);
        ObjectClickable.pGlobalActive = false;
        thing.OnPointerUp(pointer);
        thing.OnPointerExit(pointer);
        // The pointer is lost even if the object can be clicked again before the next frame.
        ObjectClickable.pGlobalActive = true;
        process.Advance(0.1f, 4);
        Assert.False(thing.pMouseOver);
        Assert.Null(ObjectClickable.pMouseOverObject);
        Assert.Equal(["enter"], listener.Heard);

        thing.OnPointerEnter(pointer);
        thing.Owner.IsActive = false;
        Assert.Null(ObjectClickable.pMouseOverObject);
        Assert.Equal(["Diffuse", "Diffuse"], Shaders);
    }

    [Theory]
    [InlineData(false, "MrwHighlight MrwHighlight")]
    [InlineData(true, "MrwHighlight Diffuse")]
    public void The_highlight_leaves_shared_and_later_added_materials_unchanged(bool firstOnly, string expectedShaders)
    {
        thing._FirstOnly = firstOnly;
        thing.OnPointerEnter(pointer);
        Assert.Equal(expectedShaders, string.Join(' ', Shaders));
        Assert.Equal(3f, thing.GetRenderers()[0].Materials[0].GetOrAddValue("_RimPower").Number);
        Assert.Equal("Diffuse", sharedMaterial.Shader);
        MeshRenderer hat = new SceneObject("Hat", thing.Transform).Add<MeshRenderer>();
        hat.Materials = [new Material { Shader = "Hat" }];
        hat.Transform.SiblingIndex = 0;
        thing.OnPointerExit(pointer);
        Assert.Equal(["Diffuse", "Hat", "Diffuse"], Shaders);
    }

    [Fact]
    public void An_object_with_a_range_is_highlighted_when_in_sight()
    {
        thing._Range = 2f;
        process.Advance(0.1f, 4);
        Assert.Equal(["MrwHighlight", "MrwHighlight"], Shaders);
        thing._Range = 0f;
        process.Advance(0.1f, 4);
        Assert.Equal(["Diffuse", "Diffuse"], Shaders);
    }

    [Fact]
    public void The_rollover_sound_plays_after_a_delay()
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
    public void Click_animations_alternate_and_return_to_the_default()
    {
        var moving = new SceneObject("Moving") { IsActive = false };
        ClipPlayer player = moving.Add<ClipPlayer>();
        player.Clips = [Clip("Still", ClipWrap.Loop), Clip("A", ClipWrap.Once), Clip("B", ClipWrap.Once)];
        ObjectClickableAnimate clickable = moving.Add<ObjectClickableAnimate>();
        clickable._AnimationList = [new() { _AnimationName = "A", _WrapMode = ClipWrap.Once }, new() { _AnimationName = "B", _Time = 0.5f }];
        moving.IsActive = true;
        foreach (string clipName in new[] { "A", "B", "A" })
        {
            clickable.OnActivate();
            clickable.OnActivate();
            process.Advance(0.05f, 8);
            Assert.True(player[clipName]!.IsPlaying);
            Assert.False(player["Still"]!.IsPlaying);
            process.Advance(0.05f, 40);
            Assert.False(player[clipName]!.IsPlaying);
            Assert.True(player["Still"]!.IsPlaying);
        }

        static MotionClip Clip(string name, ClipWrap wrap) => new() { Name = name, Length = 1f, Wrap = wrap };
    }

    private sealed class Hearer : Component
    {
        public List<string> Heard { get; } = [];

        public void OnPress(SceneObject sender) => Heard.Add("press");

        public void OnPointerDrag(SceneObject sender) => Heard.Add("drag");

        public void OnClick(SceneObject sender) => Heard.Add("click");

        public void OnHoverEnter(SceneObject sender) => Heard.Add("enter");

        public void OnHoverExit(SceneObject sender) => Heard.Add("exit");
    }
}
