/*
 * Lets a small pet, PsPet, follow a figure, do tricks when tapped and play a sequence of clips.
 * The fields create the stage, the pet and the figure in this order, and the constructor then
 * makes the pet follow the figure, so each test starts with the two together. The tests move the
 * figure and advance the clock in small steps, and then look at the pet's position, state and
 * current clip.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

public sealed class SmallPetTests : IDisposable
{
    /// <summary>
    /// The list must stay in sorted order, because the test of the tap compares it with the sorted
    /// names it has seen.
    /// </summary>
    private static readonly string[] Tricks = ["Trick360", "TrickDance", "TrickDoubleJump", "TrickForwardFlip", "TrickTurnStyle"];

    private readonly PetStage stage = new();
    private readonly PsPet pet = PetStage.AddCreature<PsPet>(
        "Mouse", ["NavStand", "Walk", "Run", "Swim", "Fidget01", "Fidget02", "Bow", "Hop", "Spin", .. Tricks]);
    private readonly Leader figure = new SceneObject("Figure").Add<Leader>();

    public SmallPetTests()
    {
        AvAvatar.pObject = figure.Owner;
        // The pet gets a speed that doesn't suit the player. Joining the figure must replace it,
        // which the first test checks with 5 for walking and 10 for running.
        pet._WalkSpeed = 1f;
        pet.SetAvatar(figure.Transform, true, true);
        stage.Process.Advance(0.1f);
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_pet_follows_the_player_everywhere()
    {
        Assert.Equal((pet, 5f, 10f), (figure.Pet, pet._WalkSpeed, pet._RunSpeed));
        // The figure moves 0.1 every 0.05 seconds, which is 2 units per second and 10 units in
        // all. The pet is faster and must never be 7 units away.
        for (int i = 0; i < 100; i++)
        {
            figure.Transform.Position += new Vector3(0f, 0f, 0.1f);
            stage.Process.Advance(0.05f);
            Assert.True(Vector3.Distance(pet.transform.Position, figure.Transform.Position) < 7f, "The pet is too far behind.");
        }
        stage.WaitUntil(IsBeside);

        // A figure on a rope above the pet is out of reach.
        pet.OnAvatarZiplineStateStarted();
        figure.Transform.Position += new Vector3(0f, 0f, 6f);
        // In these 2 seconds a pet walking at 5 units per second could cover 10 units, more than
        // the 6 to the figure, so not being beside it shows that the pet is really waiting.
        stage.Process.Advance(0.1f, 20);
        Assert.False(IsBeside());
        pet.OnAvatarZiplineStateEnded();
        stage.WaitUntil(IsBeside);

        // The pet's object was inactive for a while.
        pet.Owner.IsActive = false;
        // The figure moves while the pet is inactive, so the pet has to notice the distance by
        // itself once it is active again.
        figure.Transform.Position += new Vector3(8f, 0f, 0f);
        pet.Owner.IsActive = true;
        stage.WaitUntil(IsBeside);

        // The hill's centre is at height 2 and it is 2 high, so its top is at 3, where the figure
        // and then the pet must stand.
        PetStage.AddGround("Hill", new Vector3(40f, 2f, 0f), new Vector3(20f, 2f, 20f));
        figure.Transform.Position = new Vector3(40f, 3f, 0f);
        pet.OnAvatarSetPositionDone(figure.Transform.Position);
        // No frame has passed since the jump, so the pet must have been moved by the call itself,
        // not by walking.
        Assert.True(IsBeside());
        Assert.Equal(3f, pet.transform.Position.Y, 0.001f);

        pet.SetAvatar(null, false, false);
        Assert.Null(figure.Pet);

        // Both conditions are needed: a pet that is just passing the figure is near it but not
        // idle.
        bool IsBeside() => pet.mState == Character_State.idle && Vector3.Distance(pet.transform.Position, figure.Transform.Position) < 1.9f;
    }

    [Fact]
    public void A_tap_makes_the_pet_do_a_trick()
    {
        var tap = new PointerEvent();
        HashSet<string> seen = [];
        // The trick is chosen at random. If the five are equally likely, the chance that one is
        // missing after 60 taps is about 1 in 130,000.
        for (int i = 0; i < 60; i++)
        {
            pet.OnPointerClick(tap);
            string trick = pet.GetCurrentAnimation();
            seen.Add(trick);
            // At 4 units the figure is far enough away that the pet wants to follow, but it has to
            // finish its trick first.
            figure.Transform.Position = pet.transform.Position + new Vector3(0f, 0f, 4f);
            stage.Process.Advance(0.1f, 5);
            // A tap after half a second falls into the running trick and must not start another
            // one.
            pet.OnPointerClick(tap);
            Assert.Equal((trick, Character_State.idle), (pet.GetCurrentAnimation(), pet.mState));
            // After 1.3 seconds in all the trick is over and the pet is on its way to the figure.
            stage.Process.Advance(0.1f, 8);
            Assert.Equal(Character_State.move, pet.mState);
        }
        Assert.Equal(Tricks, seen.Order());
        // Without a player's figure a tap must not lead to a trick.
        AvAvatar.pObject = null;
        pet.OnPointerClick(tap);
        Assert.DoesNotContain(pet.GetCurrentAnimation(), Tricks);
    }

    [Fact]
    public void A_clip_sequence_repeats_unless_the_pet_is_sent_away()
    {
        pet._AnimSeq = ["Bow", "Hop", "Spin"];
        // Following and fidgeting are switched off, as either could put other clips between those
        // of the sequence.
        pet.SetFollowAvatar(false);
        pet.SetFidgetOnOff(false);
        List<string> played = [];
        pet.DoAnimSeq(2);
        // The condition is checked repeatedly and notes the clip each time it has changed. It does
        // so before testing for idle, which is why NavStand comes last in the list.
        stage.WaitUntil(() =>
        {
            if (played.LastOrDefault() != pet.GetCurrentAnimation())
            {
                played.Add(pet.GetCurrentAnimation());
            }
            return pet.mState == Character_State.idle;
        });
        Assert.Equal(["Bow", "Hop", "Spin", "Bow", "Hop", "Spin", "NavStand"], played);

        pet.DoAnimSeq(2);
        stage.Process.Advance(0.1f, 12);
        // Starting again in the middle of a sequence begins with its first clip, Bow.
        pet.DoAnimSeq(2);
        Assert.Equal(("Bow", Character_State.action), (pet.GetCurrentAnimation(), pet.mState));
        stage.Process.Advance(0.1f, 3);
        // An order to move ends the sequence at once, without waiting for the current clip.
        pet.DoMoveTo(new SceneObject("Far") { Transform = { Position = new Vector3(0f, 0f, 9f) } }.Transform, false, fly: false);
        Assert.Equal(Character_State.move, pet.mState);
    }

    [Fact]
    public void Following_pets_allocate_no_memory()
    {
        List<PsPet> pets = [pet];
        for (int i = 0; i < 19; i++)
        {
            PsPet follower = PetStage.AddCreature<PsPet>($"Mouse{i}", "NavStand", "Walk", "Run", "Fidget01", "Fidget02");
            follower.SetAvatar(figure.Transform, false, false);
            pets.Add(follower);
        }
        Assert.Equal(0, Allocations.LeastOf(i =>
        {
            // The figure swings between -4 and 4, so the 20 pets keep starting, walking and
            // stopping while memory is measured. Creating them is done before and doesn't count.
            figure.Transform.Position = new Vector3(0f, 0f, 4f * MathF.Sin(i * 0.1f));
            stage.Process.Advance(0.05f);
        }));
    }
}
