/*
 * Tests the two animals on the follower page. One button takes the cub through its actions in a
 * fixed order, while the fox follows a person who walks to the tapped position. Positions in the
 * world are converted to the screen before the hand taps them.
 */
using Brindlemoor.Workbench;
using Veltrix.Pet;
using Veltrix.Sounds;

namespace Game.Tests.Workbench;

public sealed class FollowerPageTests
{
    [Fact]
    public void The_cub_performs_every_action_of_the_page()
    {
        using var stage = new WorkbenchStage("Follower");
        AIActor cub = stage.Find<AIActor>("Cub");
        stage.Hand.Wait(1f);
        Assert.True(Utilities.FindChildTransform(cub.Owner, "Head")!.Forward.X < -0.5f, "It doesn't look at the person.");
        // Each tap starts the next action: a sound, the hat, the ring on the ground, the quest
        // icon in place of the ring, and finally no icon.
        stage.Tap("BtnCub");
        Assert.True(cub.Get<SoundChannel>()!.pIsPlaying);
        stage.Tap("BtnCub");
        Assert.True(Utilities.FindChildTransform(cub.Owner, "Hat") != null);
        stage.Tap("BtnCub");
        Assert.True(cub.GetBelow<GroundRing>() != null);
        stage.Tap("BtnCub");
        Assert.True(cub.GetBelow<GroundRing>() == null && cub.transform.Find("QuestIcon")!.Owner.IsActive);
        stage.Tap("BtnCub");
        Assert.False(cub.transform.Find("QuestIcon")!.Owner.IsActive);
        Vector3 position = cub.transform.Position;
        Assert.Equal(1f, Vector3.Distance(position, stage.Find<Stroller>("Person").transform.Position), 0.1f);
        // The ground is measured from one unit above the cub, so that the search starts over the
        // surface.
        Assert.Equal(Utilities.GetGroundHeight(position + Vector3.UnitY, 5f), position.Y, 0.01f);
    }

    [Fact]
    public void The_fox_follows_sits_down_and_looks_at_the_pointer()
    {
        using var stage = new WorkbenchStage("Follower");
        MeadowFox fox = stage.Find<MeadowFox>("Fox");
        Camera view = stage.Find<Camera>("View");
        Transform person = stage.Find<Stroller>("Person").transform;
        Transform head = fox.FindBoneTransform("Head")!;
        stage.Hand.Tap(GetScreenPosition(new Vector3(-2f, 0f, -1.5f)));
        // Leaves time for the person to arrive and for the fox to catch up and sit down 1.5 units
        // away.
        stage.Hand.Wait(12f);
        Assert.Equal(0f, Vector3.Distance(new Vector3(-2f, 0f, -1.5f), person.Position), 0.3f);
        Assert.Equal(1.5f, Vector3.Distance(fox.transform.Position, person.Position), 0.3f);
        Assert.Equal("Sit", fox.GetCurrentAnimation());
        Assert.True(LookSideways(1f) - LookSideways(-1f) > 0.3f, "It looks at something else.");

        stage.Tap("Stays");
        // Aims half a unit above the fox's feet to hit its body, not the ground.
        stage.Hand.Tap(GetScreenPosition(fox.transform.Position + new Vector3(0f, 0.5f, 0f)));
        stage.Hand.Wait(0.2f);
        Assert.True(fox.GetCurrentAnimation() is "Jump" or "Nod");
        Vector3 position = fox.transform.Position;
        stage.Hand.Tap(GetScreenPosition(new Vector3(1.5f, 0f, -2f)));
        stage.Hand.Wait(4f);
        // The person is called elsewhere, but a fox that stays must not move at all.
        Assert.Equal(position, fox.transform.Position);

        // Points two units to one side of the fox and waits until its head has turned.
        float LookSideways(float side)
        {
            stage.Hand.MousePosition = GetScreenPosition(fox.transform.Position + new Vector3(side * 2f, 0f, -1f));
            stage.Hand.Wait(6f);
            return head.Forward.X;
        }

        Vector2 GetScreenPosition(Vector3 position) => view.WorldToScreen(position).AsVector2();
    }
}
