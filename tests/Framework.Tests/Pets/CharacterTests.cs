/*
 * Tests the Character base class through Creature, a subclass that records two of its callbacks. A
 * test gives the creature a clip, an action, a mood or a target, advances the stage by a number of
 * equal time steps or until a state is reached, and compares states, clips and positions. Actions,
 * fades, movement and the turning of the head progress as the stage advances, so the number of
 * steps is part of what is tested.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

public sealed class CharacterTests : IDisposable
{
    private readonly PetStage stage = new();
    /// <summary>
    /// Field initialisers run in the order of the fields, so the stage exists before the creature
    /// is added.
    /// </summary>
    private readonly Creature creature = PetStage.AddCreature<Creature>("Creature", "Idle", "Walk", "Run", "Eat", "Jump", "Flutter02", "Fly");

    public void Dispose() => stage.Dispose();

    [Fact]
    public void An_action_ends_with_the_last_repetition_of_its_clip()
    {
        Transform bowl = new SceneObject("Bowl").Transform;
        Transform cake = new SceneObject("Cake").Transform;
        creature.Initialize(null);
        creature.DoEat(bowl);
        creature.PlayAnim("Eat", 2, 1f, 0);
        // The two repetitions must not be over after 29 steps, which are 2.9 seconds, but must be
        // after 3.2 seconds. The action then ends by itself and reports true.
        stage.Process.Advance(0.1f, 29);
        Assert.Equal(Character_State.action, creature.mState);
        stage.Process.Advance(0.1f, 3);
        Assert.Equal((Character_State.idle, "eat True Bowl"), (creature.mState, creature.LastAction));

        // The same clip is played again while it still fades out, and another action interrupts it.
        creature.DoEat(bowl);
        creature.PlayAnim("Eat");
        stage.Process.Advance(0.1f, 5);
        // Starting to talk first ends the meal, so the callback gets false and the bowl of the old
        // action, not the cake of the new one.
        creature.DoAction(cake, Character_Action.talk);
        Assert.Equal("eat False Bowl", creature.LastAction);
        creature.PlayAnim("Eat", -1, 1f, 0);
        // With -1 as its repetitions the clip goes on, so the action still runs after 5 seconds
        // and only the change of state below ends it.
        stage.Process.Advance(0.1f, 50);
        Assert.Equal(Character_State.action, creature.mState);
        creature.SetState(Character_State.move);
        Assert.Equal("talk False Cake", creature.LastAction);
    }

    [Fact]
    public void A_clip_without_a_sound_ends_the_last_one()
    {
        AudioSource source = creature.Owner.Add<AudioSource>();
        var munching = new AudioClip { Name = "Munching", Length = 5f };
        creature._SoundMapper = [new SFXMap { _AnimName = "Eat", _ClipRes = munching, _SpatialBlend = 0.5f }];
        creature.PlayAnim("Eat", -1, 1f, 0);
        Assert.Equal((munching, true, 0.5f, true), (source.Clip, source.Loops, source.SpatialBlend, source.IsPlaying));
        // Walk has no entry in the sound map. No time passes and the sound loops, so only the
        // change of clip can have stopped it.
        creature.PlayAnim("Walk");
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Clips_on_other_layers_are_faded_out_too()
    {
        ClipPlayer clips = creature.Get<ClipPlayer>()!;
        creature.SetupAnimLayers();
        creature.Initialize(null);
        foreach ((string clip, string otherClip) in new[] { ("Walk", "Idle"), ("Idle", "Walk") })
        {
            creature.PlayAnim(clip, -1, 1f, 0);
            stage.Process.Advance(0.1f, 8);
            Assert.Equal((1f, 0f), (clips[clip]!.Weight, clips[otherClip]!.Weight));
        }
    }

    /// <summary>
    /// The creature starts as firedup and hungry. Happy pushes firedup out, while tired leaves it
    /// in place. Sick is set as well, as HasMood confirms, but the mood string does not list it.
    /// Switching firedup off brings no opposite mood in.
    /// </summary>
    [Theory]
    [InlineData(Character_Mood.happy, true, "happy hungry ")]
    [InlineData(Character_Mood.tired, true, "firedup hungry tired ")]
    [InlineData(Character_Mood.sick, true, "firedup hungry ")]
    [InlineData(Character_Mood.firedup, false, "hungry ")]
    public void Opposite_moods_replace_each_other(Character_Mood mood, bool isOn, string moods)
    {
        creature.mMood = Character_Mood.firedup | Character_Mood.hungry;
        creature.SetMood(mood, isOn);
        Assert.Equal(moods, creature.GetMoodString(creature.GetMoodValue()));
        Assert.Equal(isOn, creature.HasMood(mood));
    }

    [Fact]
    public void The_head_follows_a_target_in_front_and_returns_gradually()
    {
        Transform[] heads = [new SceneObject("Head", creature.transform).Transform, new SceneObject("Nose", creature.transform).Transform];
        Array.ForEach(heads, head => creature.SetHeadBoneFind(head.Name));
        creature.SetState(Character_State.sleep);
        Transform bird = new SceneObject("Bird").Transform;
        // Equal X and Z offsets put the bird 45 degrees to the right of the creature's forward
        // direction. A quarter of a second must turn the head only part of the way, and four more
        // seconds must bring it there.
        bird.Position = new Vector3(10f, 0f, 10f);
        creature.SetLookAtObject(bird, true, Vector3.Zero);
        stage.Process.Advance(0.05f, 5);
        Assert.InRange(heads[0].EulerAngles.Y, 5f, 40f);
        stage.Process.Advance(0.05f, 80);
        Assert.Equal(45f, heads[0].EulerAngles.Y, 1f);
        // This place is behind the creature, so the bones must keep their 45 degrees instead of
        // turning after it.
        bird.Position = new Vector3(-1f, 0f, -10f);
        stage.Process.Advance(0.05f, 20);
        Assert.Equal(45f, heads[1].EulerAngles.Y, 1f);

        creature.SetLookAtObject(null, true, Vector3.Zero);
        stage.Process.Advance(0.05f, 5);
        Assert.All(heads, static head => Assert.InRange(head.EulerAngles.Y, 10f, 42f));
        stage.Process.Advance(0.05f, 80);
        Assert.All(heads, static head => Assert.Equal(0f, head.EulerAngles.Y, 0.1f));
        // Two bones have returned, but the end of the movement is reported once for both together.
        Assert.Equal(1, creature.TweenOutCount);
    }

    [Theory]
    [InlineData(10f, 18.6f)]
    [InlineData(2f, 5f)]
    [InlineData(60f, 20f)]
    public void The_speed_depends_on_the_distance_to_the_target(float distance, float speed)
    {
        creature._VarSpeed = true;
        creature.DoMoveTo(CreateTarget(new Vector3(0f, 0f, distance)), false, fly: false);
        // The tiny step lets the speed be computed while the distance is still practically the
        // given one. The speed grows with the distance, but not in proportion: 2 gives 5, 10 gives
        // 18.6 and 60 gives only 20.
        stage.Process.Advance(0.0001f);
        Assert.Equal(speed, creature.Speed, 0.01f);
    }

    [Fact]
    public void The_creature_follows_a_moving_target_and_stops_there()
    {
        Transform flower = CreateTarget(new Vector3(4f, 0f, 6f));
        flower.EulerAngles = new Vector3(0f, 90f, 0f);
        Assert.Equal(Character_Action_Result.repeat, creature.DoMoveTo(flower, true, fly: false));
        creature.SetMoveSpeed(3f);
        for (int i = 0; i < 30; i++)
        {
            Vector3 previousPosition = creature.transform.Position;
            // The flower moves 0.05 in 0.05 seconds, which is 1 per second, so a creature with
            // speed 3 can catch up. The first step is exempt from the check because the movement
            // may only begin in it.
            flower.Position += new Vector3(0.05f, 0f, 0f);
            stage.Process.Advance(0.05f);
            Assert.True(i == 0 || creature.transform.Position != previousPosition, "The creature stood still.");
        }
        stage.WaitUntil(() => creature.mState == Character_State.idle);
        Assert.Equal((flower.Position, flower.Rotation), (creature.transform.Position, creature.transform.Rotation));
        Assert.Equal(Character_Action_Result.done, creature.DoMoveTo(flower, true, fly: false));
        Assert.Equal(Character_State.idle, creature.mState);

        Transform leaf = CreateTarget(new Vector3(0f, 0f, -9f));
        creature.DoMoveTo(leaf, true, fly: false);
        creature.SetMoveSpeed(3f);
        // A quarter of a second at speed 3 covers 0.75 of about 16 units, so the leaf vanishes
        // while the creature is on its way. It must then become idle instead of waiting for a
        // target that is gone.
        stage.Process.Advance(0.05f, 5);
        EngineObject.Destroy(leaf.Owner);
        stage.WaitUntil(() => creature.mState == Character_State.idle);
    }

    [Fact]
    public void A_flight_rises_and_comes_down_at_its_target()
    {
        Transform nest = CreateTarget(new Vector3(0f, 0f, 12f));
        creature.DoMoveTo(nest, false, fly: true);
        List<string> clips = [];
        float highest = 0f;
        stage.WaitUntil(() =>
        {
            // The condition also serves as a recorder: when it is evaluated, it notes the height
            // and adds the clip if it has changed. The state is checked last, so the final Idle is
            // in the list before the wait ends.
            highest = Math.Max(highest, creature.transform.Position.Y);
            if (clips.LastOrDefault() != creature.GetCurrentAnimation())
            {
                clips.Add(creature.GetCurrentAnimation());
            }
            return creature.mState == Character_State.idle;
        });
        Assert.Equal(["Jump", "Flutter02", "Fly", "Flutter02", "Idle"], clips);
        Assert.Equal(2f, highest, 0.01f);
        Assert.Equal(0f, Vector3.Distance(nest.Position, creature.transform.Position), 0.3f);
    }

    private static Transform CreateTarget(Vector3 position)
    {
        Transform target = new SceneObject("Place").Transform;
        target.Position = position;
        return target;
    }
}

/// <summary>A creature that records how its actions end.</summary>
internal sealed class Creature : Character
{
    public string LastAction { get; private set; } = "";

    public int TweenOutCount { get; private set; }

    /// <summary>
    /// The object must not be null here, so the tests that end an action start it with one.
    /// </summary>
    public override void ActionDone(Character_Action action, bool ended, Transform? obj) => LastAction = $"{action} {ended} {obj!.Name}";

    public override void TweenOutDone() => TweenOutCount++;
}
