/*
 * Runs two pet features in a simulated game: a scene started by a tap must end on a later key
 * press or tap, and the current pet must report obstacles to its rider. xUnit creates one instance
 * per data row, so each case gets a new PetStage and disposes it afterwards. Input set on
 * stage.Hand and objects moved by hand take effect when stage.Process advances. Speaker and Leader
 * record the calls they receive, and the assertions read those records.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

public sealed class PetScenePartTests : IDisposable
{
    private readonly PetStage stage = new();

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_key_or_a_new_tap_ends_the_speech(bool usesKey)
    {
        Speaker speaker = PetStage.AddCreature<Speaker>("Ghost", "Idle");
        var scene = new SceneObject("Scene") { IsActive = false };
        scene.Add<CharacterEngage>()._CharacterName = "Ghost";
        // The second round shows that a scene which has ended can be activated again and then
        // speaks once more.
        for (int round = 1; round <= 2; round++)
        {
            // The tap that starts the scene is released after the start, which must not end the scene.
            stage.Hand.MouseButtons = 1;
            stage.Process.Advance(0.1f);
            scene.IsActive = true;
            stage.Process.Advance(0.1f);
            stage.Hand.MouseButtons = 0;
            stage.Process.Advance(0.1f, 2);
            Assert.Equal((round, true), (speaker.Stories, scene.IsActive));

            // The speaker is put to sleep so that the idle state asserted below can only come from
            // the scene ending.
            speaker.SetState(Character_State.sleep);
            Press(true);
            stage.Process.Advance(0.1f);
            Press(false);
            stage.Process.Advance(0.1f);
            Assert.Equal((Character_State.idle, false), (speaker.mState, scene.IsActive));
        }

        void Press(bool isDown)
        {
            // With usesKey true the button stays at 0, so the key alone has to end the scene.
            stage.Hand.MouseButtons = isDown && !usesKey ? 1 : 0;
            if (isDown && usesKey)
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
    public void A_ridden_pet_reports_collisions_with_obstacles(string name, string tag, int layer, bool isReported)
    {
        Leader rider = new SceneObject("Rider").Add<Leader>();
        AvAvatar.pObject = rider.Owner;
        SanctuaryPet pet = new SceneObject("Pet") { Transform = { Position = new Vector3(0f, 20f, 0f) } }.Add<SanctuaryPet>();
        SanctuaryManager.pCurPetInstance = pet;
        PetFlyCollide detector = AddDetector(pet);
        PetFlyCollide otherDetector = AddDetector(new SceneObject("Other").Add<SanctuaryPet>());
        stage.Process.Advance(0.1f);
        // Both detectors are built alike; the one on the pet that is not current is switched off.
        Assert.Equal((true, false), (detector.Owner.IsActive, otherDetector.Owner.IsActive));

        // The obstacle stands at height 50 while the pet is still at 20, so contact begins with
        // the move below.
        PetStage.AddGround(name, new Vector3(0f, 50f, 0f), Vector3.One, layer).Owner.Tag = tag;
        pet.transform.Position = new Vector3(0f, 50f, 0f);
        stage.Process.Advance(0.1f, 3);
        // Three frames pass in contact, yet the whole text must match, so a repeated report would
        // fail too.
        Assert.Equal(isReported ? "FlyCollider Tree " : "", rider.Collisions);

        static PetFlyCollide AddDetector(SanctuaryPet pet)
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
