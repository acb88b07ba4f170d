/*
 * Checks how clickable scene objects react to the pointer: which events they report, when they are
 * highlighted, and when sounds and animations play. The clickable has a renderer of its own and
 * one on a child, both with the same material, and reports to a Listener that writes down what it
 * receives. Tests call the pointer methods directly and use Advance where something depends on
 * frames or time.
 */
using Veltrix.Scenery;
using Veltrix.Sounds;

namespace Framework.Tests.Scenery;

public sealed class ObjectClickableTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(ObjectClickable).Assembly);
    private readonly PointerEvent pointer = new();
    private readonly Material sharedMaterial = new();
    private readonly ObjectClickable clickable;
    private readonly Listener listener;

    public ObjectClickableTests()
    {
        clickable = new SceneObject("Thing").Add<ObjectClickable>();
        clickable.Owner.Add<MeshRenderer>().Materials = [sharedMaterial];
        new SceneObject("Part", clickable.Transform).Add<MeshRenderer>().Materials = [sharedMaterial];
        listener = new SceneObject("Listener").Add<Listener>();
        clickable._MessageObject = listener.Owner;
        // The value 3 lets a test see that the settings of the highlight material reach the
        // highlighted renderers, not just its shader.
        clickable._HighlightMaterial = new Material { Values = [new MaterialValue { Name = "_RimPower", Number = 3f }] };
    }

    /// <summary>
    /// Evaluated anew each time it is read, so one test can compare the shaders before and after a
    /// change. Only the first material of each renderer is looked at.
    /// </summary>
    private IEnumerable<string> Shaders => clickable.GetRenderers().Select(static renderer => renderer.Materials[0].Shader);

    public void Dispose() => process.Dispose();

    [Fact]
    public void Pointer_events_are_reported_in_order()
    {
        var door = new SceneObject("Door") { IsActive = false };
        clickable._ActivateObject = door;
        // The callback writes to the same list as the listener, which makes its place before the
        // click message visible.
        clickable._ObjectClickedCallback += clicked => listener.Events.Add("callback " + clicked.Name);
        // A press or a drag counts only after enter and press respectively, a second enter is
        // ignored, and so is a release after the pointer has left. Nine calls thus give six
        // entries.
        clickable.OnPointerDown(pointer);
        clickable.OnPointerEnter(pointer);
        clickable.OnPointerEnter(pointer);
        clickable.OnDrag(pointer);
        clickable.OnPointerDown(pointer);
        clickable.OnDrag(pointer);
        clickable.OnPointerUp(pointer);
        clickable.OnPointerExit(pointer);
        clickable.OnPointerUp(pointer);
        Assert.Equal("enter press drag callback Thing click exit", string.Join(' ', listener.Events));
        Assert.True(door.IsActive);
    }

    [Fact]
    public void An_object_that_cannot_be_clicked_loses_the_pointer_without_an_event()
    {
        clickable.OnPointerEnter(pointer);
        // The switch is static and applies to all clickables. While it is off, neither the release
        // nor the exit is reported.
        ObjectClickable.pGlobalActive = false;
        clickable.OnPointerUp(pointer);
        clickable.OnPointerExit(pointer);
        // The pointer is lost even if the object can be clicked again before the next frame.
        ObjectClickable.pGlobalActive = true;
        process.Advance(0.1f, 4);
        Assert.False(clickable.pMouseOver);
        Assert.Null(ObjectClickable.pMouseOverObject);
        Assert.Equal(["enter"], listener.Events);

        clickable.OnPointerEnter(pointer);
        // Deactivating the object while the pointer is on it must clear the static reference and
        // the highlight, since no exit call follows.
        clickable.Owner.IsActive = false;
        Assert.Null(ObjectClickable.pMouseOverObject);
        Assert.Equal(["Diffuse", "Diffuse"], Shaders);
    }

    [Theory]
    [InlineData(false, "MrwHighlight MrwHighlight")]
    [InlineData(true, "MrwHighlight Diffuse")]
    public void The_highlight_leaves_shared_and_later_added_materials_unchanged(bool firstOnly, string expectedShaders)
    {
        clickable._FirstOnly = firstOnly;
        clickable.OnPointerEnter(pointer);
        Assert.Equal(expectedShaders, string.Join(' ', Shaders));
        Assert.Equal(3f, clickable.GetRenderers()[0].Materials[0].GetOrAddValue("_RimPower").Number);
        // The highlight goes onto materials of the renderers' own; changing the shared one would
        // light up other objects that use it.
        Assert.Equal("Diffuse", sharedMaterial.Shader);
        MeshRenderer hat = new SceneObject("Hat", clickable.Transform).Add<MeshRenderer>();
        hat.Materials = [new Material { Shader = "Hat" }];
        // The hat moves ahead of the part, so the renderers no longer have the positions they had
        // on enter. Restoring by position would give the hat the part's material.
        hat.Transform.SiblingIndex = 0;
        clickable.OnPointerExit(pointer);
        Assert.Equal(["Diffuse", "Hat", "Diffuse"], Shaders);
    }

    [Fact]
    public void An_object_with_a_range_is_highlighted_when_in_sight()
    {
        // No pointer event is sent here; the range alone switches the highlight on, and setting it
        // to 0 takes it away again.
        clickable._Range = 2f;
        process.Advance(0.1f, 4);
        Assert.Equal(["MrwHighlight", "MrwHighlight"], Shaders);
        clickable._Range = 0f;
        process.Advance(0.1f, 4);
        Assert.Equal(["Diffuse", "Diffuse"], Shaders);
    }

    [Fact]
    public void The_rollover_sound_plays_after_a_delay()
    {
        SoundChannel channel = new SceneObject("Channel").Add<SoundChannel>();
        clickable._RolloverSound = new Sound(new AudioClip { Name = "Hum", Length = 1f }, new SoundSettings());
        clickable.OnPointerEnter(pointer);
        // The sound is still silent after 48 × 0.02 = 0.96 seconds and plays by 1.04, which puts
        // the delay at about one second. Leaving stops it.
        process.Advance(0.02f, 48);
        Assert.False(channel.pInUse);
        process.Advance(0.02f, 4);
        Assert.True(channel.pInUse);
        clickable.OnPointerExit(pointer);
        Assert.False(channel.pInUse);
    }

    [Fact]
    public void Click_animations_alternate_and_return_to_the_default()
    {
        // The object starts inactive so that its clips and animation list are complete before the
        // components wake up.
        var moving = new SceneObject("Moving") { IsActive = false };
        ClipPlayer player = moving.Add<ClipPlayer>();
        player.Clips = [Clip("Still", ClipWrap.Loop), Clip("A", ClipWrap.Once), Clip("B", ClipWrap.Once)];
        ObjectClickableAnimate animated = moving.Add<ObjectClickableAnimate>();
        animated._AnimationList = [new() { _AnimationName = "A", _WrapMode = ClipWrap.Once }, new() { _AnimationName = "B", _Time = 0.5f }];
        moving.IsActive = true;
        foreach (string clipName in new[] { "A", "B", "A" })
        {
            animated.OnActivate();
            // A second activation during the animation must be ignored. If it counted, the list
            // would move on by two and the clips would not alternate.
            animated.OnActivate();
            // After 0.4 seconds the chosen clip is still running; 2 more seconds outlast its
            // length of 1, so the looping Still has taken over again.
            process.Advance(0.05f, 8);
            Assert.True(player[clipName]!.IsPlaying);
            Assert.False(player["Still"]!.IsPlaying);
            process.Advance(0.05f, 40);
            Assert.False(player[clipName]!.IsPlaying);
            Assert.True(player["Still"]!.IsPlaying);
        }

        static MotionClip Clip(string name, ClipWrap wrap) => new() { Name = name, Length = 1f, Wrap = wrap };
    }

    /// <summary>
    /// The clickable knows only the listener's scene object, so these methods are found by name.
    /// Renaming one would lose its event.
    /// </summary>
    private sealed class Listener : Component
    {
        public List<string> Events { get; } = [];

        public void OnPress(SceneObject sender) => Events.Add("press");

        public void OnPointerDrag(SceneObject sender) => Events.Add("drag");

        public void OnClick(SceneObject sender) => Events.Add("click");

        public void OnHoverEnter(SceneObject sender) => Events.Add("enter");

        public void OnHoverExit(SceneObject sender) => Events.Add("exit");
    }
}
