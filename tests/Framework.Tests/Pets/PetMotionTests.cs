/*
 * Moves, feeds, pets and plays with one fox and checks the clip it plays, the state of its AI and
 * the events it reports. The constructor prepares the fox on a FoxStage, and each test then
 * changes its position, mood or input and lets simulated time pass with Wait. Clips and states
 * follow only during those waits, so the order of action, wait and check matters, and many
 * durations lie just beside a limit. Playing reads the visible clip from the animation, while the
 * stage's listener collects the events in order.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

/// <summary>Tests which clips a raised pet plays, and what it does with toys and food.</summary>
public sealed class PetMotionTests : IDisposable
{
    private readonly FoxStage stage = new();
    private readonly SanctuaryPet fox;

    public PetMotionTests()
    {
        fox = stage.Fox;
        stage.InitFox();
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The limit between standing and walking lies between 0.02 and 0.03 units per second. Turning
    /// alone counts as walking, too: one degree per step of 0.05 seconds is 20 degrees per second.
    /// </summary>
    [Theory]
    [InlineData(0f, 0f, "Idle")]
    [InlineData(0.02f, 0f, "Idle")]
    [InlineData(0.03f, 0f, "Walk")]
    [InlineData(0f, 1f, "Walk")]
    [InlineData(5f, 0f, "Run")]
    public void The_played_clip_matches_the_movement(float speed, float degrees, string clip)
    {
        // Thirty steps last 1.5 seconds, which leaves time for a change of clip to finish. The pet
        // is moved from outside, so it has to work out its speed from its positions: 5 units per
        // second are 0.25 per step.
        for (int i = 0; i < 30; i++)
        {
            fox.transform.Position += new Vector3(speed * 0.05f, 0f, 0f);
            fox.transform.Rotate(new Vector3(0f, degrees, 0f));
            stage.Wait(0.05f);
        }
        Assert.Equal(clip, Playing());
    }

    [Fact]
    public void The_mood_or_a_requested_animation_chooses_the_clip()
    {
        fox.SetMeter(SanctuaryPetMeterType.HAPPINESS, 1f, false);
        stage.Wait(1f);
        Assert.Equal("IdleAngry", Playing());
        fox.pAnimToPlay = "Jump01";
        stage.Wait(0.7f);
        Assert.Equal("Jump01", Playing());
        // The request stays in force until it is cleared, and would otherwise compete with the
        // clip played next.
        fox.pAnimToPlay = "";
        fox.PlayAnimation("Sleep", ClipWrap.Once, 2f, 0f);
        Assert.Equal(2f, Clip("Sleep").Speed);
        stage.Wait(1.1f);
        // The doubled speed belongs to that one playback, so it must be back at 1 when the clip
        // has ended.
        Assert.Equal(1f, Clip("Sleep").Speed);
    }

    [Fact]
    public void Eating_ends_with_the_clip_and_removes_the_food()
    {
        AIActor_Pet mind = fox.Owner.Add<AIActor_Pet>();
        // Eating replaces this state with IDLE and has to restore it afterwards, so it is set to
        // something else first.
        mind.SetState(AISanctuaryPetFSM.NORMAL);
        var berry = new SceneObject("Berry");
        Assert.True(fox.DoEatFood(berry, new ItemData()));
        stage.Wait(0.5f);
        // Half a second in, the food still exists and the pet is busy. Both the food and the
        // requested clip are gone one second later.
        Assert.Equal((true, AISanctuaryPetFSM.IDLE, Character_State.action), (berry != null, mind._State, fox.mState));
        Assert.StartsWith("EatFirefly", Playing(), StringComparison.Ordinal);
        stage.Wait(1f);
        Assert.Equal((true, AISanctuaryPetFSM.NORMAL, Character_State.idle, ""), (berry == null, mind._State, fox.mState, fox.pAnimToPlay));

        // A full pet refuses food, and an angry one refuses toys. The refused toy is hidden at
        // once but destroyed only later.
        fox.SetMood(Character_Mood.full, true);
        Assert.False(fox.DoEatFood(new SceneObject("Berry"), new ItemData()));
        fox.SetMood(Character_Mood.angry, true);
        var bone = new SceneObject("Bone");
        Assert.Equal((false, false), (fox.DoChewToy(bone), bone.IsActive));
        stage.Wait(2f);
        Assert.True(bone == null);
    }

    [Fact]
    public void Petting_the_head_plays_a_clip_and_counts_as_brushing()
    {
        fox.SetCamera(stage.Meadow.Camera);
        fox.SetCanBePetted(true);
        // Petting depends on the pointer being over the head, so its place in the world is
        // converted to screen coordinates.
        Vector3 headOnScreen = stage.Meadow.Camera.WorldToScreen(fox.GetHeadPosition());
        (stage.Meadow.Hand.MousePosition, stage.Meadow.Hand.MouseButtons) = (new Vector2(headOnScreen.X, headOnScreen.Y), 1);
        stage.Wait(2f);
        Assert.Equal("GlassDownPetHead", Playing());
        Assert.Equal(["ready Fox"], stage.Listener.Events);
        // The clip already plays after 2 seconds, but brushing has not been counted by then. The
        // button is held for 4.2 seconds in total before it is released.
        stage.Wait(2.2f);
        stage.Meadow.Hand.MouseButtons = 0;
        stage.Wait(1f);
        Assert.Equal(["ready Fox", "counts BRUSH"], stage.Listener.Events);
        Assert.Equal(("Idle", ""), (Playing(), fox.pAnimToPlay));
    }

    /// <summary>
    /// The two durations lie on either side of the limit. A pull that is too short still ends with
    /// "done TOW" but lacks "counts TOW".
    /// </summary>
    [Theory]
    [InlineData(2.8f, false)]
    [InlineData(3.2f, true)]
    public void Pulling_a_rope_counts_after_three_seconds(float seconds, bool counts)
    {
        var rope = new SceneObject("Rope");
        rope.Add<SphereCollider>();
        Assert.True(fox.SetTOW(rope));
        stage.Meadow.Hand.MouseButtons = 1;
        stage.Wait(0.05f);
        fox.DoTOW(rope.Transform);
        stage.Wait(seconds);
        Assert.Equal("TugOWar", Playing());
        stage.Meadow.Hand.MouseButtons = 0;
        stage.Wait(1.5f);
        // The rope outlives the release of the button: it is still there after 1.5 seconds and
        // gone after 2.5.
        Assert.True(rope != null);
        stage.Wait(1f);
        Assert.True(rope == null);
        Assert.Equal(counts ? ["ready Fox", "counts TOW", "done TOW"] : ["ready Fox", "done TOW"], stage.Listener.Events);
    }

    [Fact]
    public void The_pet_holds_a_rope_for_ten_seconds()
    {
        AIActor_Pet mind = fox.AIActor = fox.Owner.Add<AIActor_Pet>();
        mind.SetState(AISanctuaryPetFSM.NORMAL);
        fox.SetTOW(new SceneObject("Rope"));
        Assert.Equal(AISanctuaryPetFSM.IDLE, mind._State);
        // Nobody pulls the rope here, so the pet gives up by itself just after ten seconds and
        // gets its earlier state back.
        stage.Wait(10.1f);
        Assert.Equal((AISanctuaryPetFSM.NORMAL, "done TOW"), (mind._State, stage.Listener.Events[^1]));
    }

    [Fact]
    public void A_swimming_pet_that_hardly_moves_idles()
    {
        fox.ApplySwim(true);
        // Without an AI actor the call has no effect, which is why it is repeated once the actor
        // has been added.
        Assert.Equal((false, "Idle"), (fox.IsSwimming(), fox._IdleAnimName));
        fox.Owner.Add<AIActor_Pet>();
        fox.ApplySwim(true);
        fox.AIActor!.SetState(AISanctuaryPetFSM.IDLE);
        stage.Wait(1f);
        Assert.Equal((true, true, "SwimIdle"), (fox.IsSwimming(), fox.IsPetSwimIdle(), Playing()));
    }

    /// <summary>This includes a sleeping pet that has no sound for its sleep.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Updating_a_pet_allocates_no_memory(bool isAsleep)
    {
        fox.Owner.Add<AIActor_Pet>().SetState(AISanctuaryPetFSM.IDLE);
        fox.Owner.Add<AudioSource>();
        // Only "Bark" has an entry, so a search for a sleeping sound finds nothing, and that path
        // must not allocate either.
        fox._SoundMapper = [new() { _AnimName = "Bark" }];
        stage.Record.pIsSleeping = isAsleep;
        stage.Settings._UpdateFrequency = 1e6f;
        Assert.Equal(0, Allocations.LeastOf(i =>
        {
            // A change of 0.1 within a step of 0.02 seconds is 5 units per second, the speed that
            // makes the pet run in the first test.
            fox.transform.Position = new Vector3(i * 0.1f, 0f, 0f);
            stage.Meadow.Process.Game.Step(0.02f);
        }));
    }

    private PlayedClip Clip(string name) => fox.animation![name]!;

    /// <summary>
    /// Several clips can be enabled while one fades into another, so the one with the greatest
    /// weight counts. At least one must be enabled.
    /// </summary>
    private string Playing() => fox.animation!.States.Where(static clip => clip.Enabled).MaxBy(static clip => clip.Weight)!.Name;
}
