using Veltrix.Pet;

namespace Framework.Tests.Pets;

public sealed class PetScenePartTests : IDisposable
{
    private readonly PetStage stage = new();

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_speaks_is_ended_by_a_key_or_a_tap_that_began_meanwhile(bool byKey)
    {
        Speaker speaker = PetStage.AddCreature<Speaker>("Ghost", "Idle");
        var scene = new SceneObject("Scene") { IsActive = false };
        scene.Add<CharacterEngage>()._CharacterName = "Ghost";
        for (int story = 1; story <= 2; story++)
        {
            // The tap that opens it is let go when it has begun.
            stage.Hand.MouseButtons = 1;
            stage.Process.Advance(0.1f);
            scene.IsActive = true;
            stage.Process.Advance(0.1f);
            stage.Hand.MouseButtons = 0;
            stage.Process.Advance(0.1f, 2);
            Assert.Equal((story, true), (speaker.Stories, scene.IsActive));

            speaker.SetState(Character_State.sleep);
            Press(true);
            stage.Process.Advance(0.1f);
            Press(false);
            stage.Process.Advance(0.1f);
            Assert.Equal((Character_State.idle, false), (speaker.mState, scene.IsActive));
        }

        void Press(bool isDown)
        {
            stage.Hand.MouseButtons = isDown && !byKey ? 1 : 0;
            if (isDown && byKey)
            {
                stage.Hand.HeldKeys.Add(KeyCode.Space);
            }
            else
            {
                stage.Hand.HeldKeys.Clear();
            }
        }
    }

    [Theory]
    [InlineData("Tree", "", 0, true)]
    [InlineData("Tree", "IgnoreFlyCollider", 0, false)]
    [InlineData("Tree", "", 6, false)]
    [InlineData("FlyCollider", "", 0, false)]
    public void A_ridden_pet_feels_what_is_in_its_way(string name, string tag, int layer, bool isFelt)
    {
        Leader rider = new SceneObject("Rider").Add<Leader>();
        AvAvatar.pObject = rider.Owner;
        SanctuaryPet pet = new SceneObject("Pet") { Transform = { Position = new Vector3(0f, 20f, 0f) } }.Add<SanctuaryPet>();
        SanctuaryManager.pCurPetInstance = pet;
        PetFlyCollide feeler = AddFeeler(pet);
        PetFlyCollide idle = AddFeeler(new SceneObject("Other").Add<SanctuaryPet>());
        stage.Process.Advance(0.1f);
        Assert.Equal((true, false), (feeler.Owner.IsActive, idle.Owner.IsActive));

        PetStage.AddGround(name, new Vector3(0f, 50f, 0f), Vector3.One, layer).Owner.Tag = tag;
        pet.transform.Position = new Vector3(0f, 50f, 0f);
        stage.Process.Advance(0.1f, 3);
        Assert.Equal(isFelt ? "FlyCollider Tree " : "", rider.Met);

        static PetFlyCollide AddFeeler(SanctuaryPet pet)
        {
            var part = new SceneObject("FlyCollider", pet.transform) { Layer = Utilities.GetLayer("IgnoreGroundRay") };
            part.Add<SphereCollider>().IsTrigger = true;
            return part.Add<PetFlyCollide>();
        }
    }
}

internal sealed class Speaker : Character
{
    public int Stories { get; private set; }

    public void DoEngage(CharacterEngage scene) => Stories++;
}
