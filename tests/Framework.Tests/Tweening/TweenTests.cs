/*
 * Checks the easing curves as plain functions of start, end and time, and then the tweens that use
 * them, on scene objects moved by game.Step. Most frames last 0.25 seconds, which makes the
 * expected positions simple fractions of the way. Callbacks write to events, so a test can also
 * see when a tween ends, or that it doesn't.
 */
using Veltrix.Tweening;

namespace Framework.Tests.Tweening;

public sealed class TweenTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly List<string> events = [];

    /// <summary>
    /// Built from the enum, so a new EaseType is tested without a change here. It is public and
    /// static because MemberData requires that.
    /// </summary>
    public static TheoryData<EaseType> Curves => [.. Enum.GetValues<EaseType>()];

    [Theory]
    [MemberData(nameof(Curves))]
    public void A_curve_leads_from_start_to_end(EaseType type)
    {
        // The Expo curves don't quite reach their ends, by design.
        float gap = type switch
        {
            EaseType.EaseInExpo or EaseType.EaseOutExpo => 1f / 1024f,
            EaseType.EaseInOutExpo => 1f / 2048f,
            _ => 0f,
        };
        CustomCurve curve = Tween.GetCustomCurve(type);
        // EaseInExpo is off at its start, at 10 + 20/1024 or about 10.02, and exact at its end;
        // EaseOutExpo is the reverse. EaseInOutExpo is off by 20/2048 at both ends. The tolerance
        // is far smaller than these gaps.
        Assert.Equal(10f + (type == EaseType.EaseOutExpo ? 0f : 20f * gap), curve(10f, 30f, 0f), 1e-4f);
        Assert.Equal(30f - (type == EaseType.EaseInExpo ? 0f : 20f * gap), curve(10f, 30f, 1f), 1e-4f);
    }

    [Theory]
    [InlineData("Quad", 0.0625f)]
    [InlineData("Cubic", 0.015625f)]
    [InlineData("Quart", 0.00390625f)]
    [InlineData("Quint", 0.0009765625f)]
    [InlineData("Sine", 0.0761205f)]
    [InlineData("Expo", 0.0055243f)]
    [InlineData("Circ", 0.0317542f)]
    [InlineData("Bounce", 0.0273438f)]
    [InlineData("Back", -0.0641366f)]
    [InlineData("Elastic", -0.0055243f)]
    public void Each_ease_out_curve_mirrors_its_ease_in_curve(string family, float atQuarter)
    {
        CustomCurve easeIn = Tween.GetCustomCurve(Enum.Parse<EaseType>("EaseIn" + family));
        CustomCurve easeOut = Tween.GetCustomCurve(Enum.Parse<EaseType>("EaseOut" + family));
        // One fixed value pins the shape, such as 0.25 squared = 0.0625 for Quad, since the mirror
        // check below would also hold for two curves that are wrong in the same way.
        Assert.Equal(atQuarter, easeIn(0f, 1f, 0.25f), 1e-5f);
        for (float t = 0f; t <= 1f; t += 0.05f)
        {
            Assert.Equal(easeIn(0f, 1f, t), 1f - easeOut(0f, 1f, 1f - t), 1e-4f);
        }
    }

    [Fact]
    public void An_unknown_curve_is_linear()
    {
        Assert.Equal(0.25f, Tween.GetCustomCurve((EaseType)32)(0f, 1f, 0.25f));
        Assert.Equal(0.25f, Tween.GetCustomCurve((EaseType)(-1))(0f, 1f, 0.25f));
    }

    /// <summary>
    /// Each frame is a quarter of the run and moves the object by 1. Zero loops still give one run,
    /// a ping-pong loop is one way there and back, and -1 goes on without an end for the 20 frames
    /// watched.
    /// </summary>
    [Theory]
    [InlineData(0, false, "1 2 3 4 end")]
    [InlineData(2, false, "1 2 3 4 1 2 3 4 end")]
    [InlineData(1, true, "1 2 3 4 3 2 1 0 end")]
    [InlineData(2, true, "1 2 3 4 3 2 1 0 1 2 3 4 3 2 1 0 end")]
    [InlineData(-1, false, "1 2 3 4 1 2 3 4 1 2 3 4 1 2 3 4 1 2 3 4")]
    public void Loops_restart_or_go_back(int loops, bool pingPong, string expected)
    {
        SceneObject target = new("Thing");
        Tween.MoveLocalTo(target, Vector3.Zero, new Vector3(4f, 0f, 0f), new TweenParam(1f, 0f, loops, pingPong, EaseType.Linear, _ => events.Add("end")));
        for (int i = 0; i < 20 && !events.Contains("end"); i++)
        {
            // A callback adds "end" during the step. Inserting the position at the earlier count
            // puts it in front of that, so the last position is listed before the end.
            int insertIndex = events.Count;
            game.Step(0.25f);
            events.Insert(insertIndex, $"{target.Transform.LocalPosition.X:0.##}");
        }
        Assert.Equal(expected, string.Join(' ', events));
    }

    [Fact]
    public void The_delay_applies_once_and_leaves_the_object_unchanged()
    {
        SceneObject target = new("Thing");
        target.Transform.LocalPosition = new Vector3(9f, 0f, 0f);
        Tween.MoveLocalTo(target, Vector3.Zero, new Vector3(4f, 0f, 0f), new TweenParam(0.5f, 0.5f, 2, false, EaseType.Linear));
        float[] positions = [.. Enumerable.Range(0, 6).Select(_ =>
        {
            game.Step(0.25f);
            return target.Transform.LocalPosition.X;
        })];
        // During the delay the object stays at 9 instead of jumping to the start at 0. The second
        // loop follows directly with 2 and 4, without another delay.
        Assert.Equal([9f, 9f, 2f, 4f, 2f, 4f], positions);
    }

    [Fact]
    public void The_duration_of_a_tween_by_speed_depends_on_the_distance()
    {
        SceneObject target = new("Thing");
        Tween.MoveBy(target, Vector3.Zero, new Vector3(3f, 4f, 0f), new TweenParam(10f));
        game.Step(0.25f);
        // The distance is 5 and the speed 10, so the move takes 0.5 seconds and is halfway after
        // 0.25.
        Assert.Equal(2.5f, target.Transform.Position.Length(), 1e-4f);
        Tween.Stop(target);
        // With no distance the duration is zero. A frame of zero length must not end the tween
        // yet; the next one does, with a valid position and one callback.
        Tween.MoveBy(target, Vector3.One, Vector3.One, new TweenParam(10f, _ => events.Add("end")));
        game.Step(0f);
        Assert.Empty(events);
        game.Step(0.01f);
        Assert.Equal(Vector3.One, target.Transform.Position);
        Assert.Equal(["end"], events);
    }

    [Fact]
    public void Stopping_tweens_in_a_callback_skips_no_other_tween()
    {
        SceneObject[] targets = [.. Enumerable.Range(0, 5).Select(i => new SceneObject("Thing " + i))];
        for (int i = 0; i < targets.Length; i++)
        {
            // The callbacks run later, when the loop variable has moved on, so each captures its
            // own copy.
            int index = i;
            Tween.MoveTo(targets[i], Vector3.Zero, Vector3.UnitX, new TweenParam(i == 2 ? 0.1f : 1f, _ =>
            {
                Assert.False(Tween.IsRunning(targets[index]));
                // Tween 2 ends in the first frame and its callback removes two tweens that come
                // before it and adds a new one. If that shifted the running update, tween 3 or 4
                // would miss the frame and not reach 0.25.
                Tween.Stop(targets[0]);
                Tween.Stop(targets[1]);
                Tween.MoveTo(targets[index], Vector3.Zero, Vector3.UnitY, new TweenParam(1f));
            }));
        }
        game.Step(0.25f);
        Assert.Equal([0.25f, 0.25f, 0f, 0.25f, 0.25f], targets.Select(target => target.Transform.Position.X));
        // The tween started in the callback already takes part in the same frame, with its full
        // 0.25 seconds.
        Assert.Equal(0.25f, targets[2].Transform.Position.Y);
        game.Step(0.25f);
        Assert.Equal([0.25f, 0.25f, 0f, 0.5f, 0.5f], targets.Select(target => target.Transform.Position.X));
    }

    [Fact]
    public void Tweens_can_be_paused_and_destroyed_objects_cause_no_callbacks()
    {
        SceneObject pausedObject = new("Held");
        SceneObject destroyedObject = new("Gone");
        Tween.MoveTo(pausedObject, Vector3.Zero, Vector3.UnitX, new TweenParam(1f));
        Tween.MoveTo(destroyedObject, Vector3.Zero, Vector3.UnitX, new TweenParam(0.5f, _ => events.Add("end")));
        game.Step(0.25f);
        Tween.Pause(pausedObject, true);
        Destroy(destroyedObject);
        game.Step(0.25f);
        // A paused tween counts as not running, though it is kept and can go on.
        Assert.False(Tween.IsRunning(pausedObject));
        Tween.Pause(pausedObject, false);
        // The object's own pause has just been lifted, so it is the global pause that holds it at
        // 0.25 here.
        Tween.PauseAll(true);
        game.Step(0.25f);
        Assert.Equal(0.25f, pausedObject.Transform.Position.X);
        Tween.PauseAll(false);
        game.Step(0.25f);
        Assert.Equal(0.5f, pausedObject.Transform.Position.X);
        // The destroyed object's tween would have ended at 0.5 seconds, so its callback was
        // dropped with the object.
        Assert.Empty(events);
    }

    /// <summary>A red stone that is tweened to blue ends up blue, and the stones that share its material stay red.</summary>
    [Fact]
    public void A_tweened_colour_leaves_the_shared_material_unchanged()
    {
        Material shared = new() { Color = new Color(1f, 0f, 0f) };
        MeshRenderer stone = new SceneObject("Stone").Add<MeshRenderer>();
        stone.Materials = [shared, shared];
        Tween.ColorTo(stone.Owner, shared.Color, new Color(0f, 0f, 1f), new TweenParam(0.5f));
        // Lasts longer than the colour tween, whose target has full alpha, so the alpha of 0.5 is
        // written last and remains.
        Tween.AlphaTo(stone.Owner, 1f, 0.5f, new TweenParam(0.75f));
        for (int i = 0; i < 4; i++)
        {
            game.Step(0.25f);
        }
        // The colour tween changes the first material slot, the alpha tween both. The shared
        // material and the renderer's own colour keep their values, so the slots no longer refer
        // to the shared one.
        Assert.Equal([new Color(0f, 0f, 1f, 0.5f), new Color(1f, 0f, 0f, 0.5f)], stone.Materials.Select(material => material.Color));
        Assert.Equal((Color.White, new Color(1f, 0f, 0f)), (stone.Color, shared.Color));
    }

    public void Dispose() => game.Dispose();
}
