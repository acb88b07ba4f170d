using Veltrix.Avatars;
using Veltrix.Pet;

namespace Play.Tests;

/// <summary>A rider takes off by a second jump.</summary>
public sealed class TakeOffTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void It_succeeds_at_any_moment_of_the_first_jump_and_on_a_slow_machine()
    {
        SanctuaryPet gryph = OwnPet.Bring(run, OwnPet.GRYPH, RaisedPetStage.ADULT);
        AvatarController figure = AvAvatar.pObject!.Get<AvatarController>()!;
        foreach (float frame in (float[])[0.1f, 1f / 60f])
        {
            foreach (float pause in (float[])[0.1f, 0.3f, 0.5f, 0.6f, 0.8f])
            {
                gryph.Mount(figure.Owner, PetSpecialSkillType.RUN);
                Play(0.5f);
                Press();
                Play(pause);
                Press();
                Play(0.5f);
                Assert.True(figure.pSubState == AvatarSubState.FLYING && AvAvatar.position.Y > 2f, $"Frames of {frame} s, and {pause} s between the jumps: {figure.pSubState} at {AvAvatar.position}");
                gryph.OnFlyDismountImmediate(figure.Owner, false);
                AvAvatar.pSubState = AvatarSubState.NORMAL;
                AvAvatar.TeleportTo(new Vector3(0f, 0.1f, -9f));
                Play(1f);
            }

            void Press()
            {
                run.Hand.HeldKeys.Add(KeyCode.Space);
                Play(0.1f);
                run.Hand.HeldKeys.Remove(KeyCode.Space);
            }

            void Play(float seconds)
            {
                for (int i = 0; i < MathF.Round(seconds / frame); i++)
                {
                    run.Hand.StepGame(frame);
                }
            }
        }
    }
}
