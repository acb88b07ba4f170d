/*
 * Builds a player's figure that tests control with simulated keys on the meadow of a PetStage. The
 * constructor defines the input axes, assembles the figure, activates it and lets it settle for
 * half a second. After that, Wait advances the game in steps of 0.02 seconds, and Drop and
 * WaitUntil rely on it. The meadow owns the process, the input and the camera, so disposing it
 * ends the whole stage.
 */
using System.Runtime.CompilerServices;
using Framework.Tests.Pets;
using Framework.Tests.Ui.Inputs;
using Veltrix.Inputs;

namespace Framework.Tests.Avatars;

/// <summary>The player's figure on a meadow, controlled by keys, with settings for everything that it does in the air.</summary>
internal sealed class FlightStage : IDisposable
{
    private readonly PetStage meadow = new();

    public FlightStage()
    {
        VlxInput.Init();
        NamedInputTests.Define(
            Axis("Horizontal", KeyCode.D, KeyCode.A),
            Axis("Vertical", KeyCode.W, KeyCode.S),
            Axis("WingFlap", KeyCode.F),
            Axis("FerrunBrake", KeyCode.B),
            Axis("Soar", KeyCode.G),
            Axis("Remove", KeyCode.X));
        // The object stays inactive until the controller has its bones and state data, which it
        // needs once it runs.
        var body = new SceneObject("PfAvatar") { IsActive = false, Layer = Utilities.GetLayer("Avatar") };
        // The centre is at half the height, so the capsule's lower end is at the object's origin
        // and FigurePosition.Y is the height of the feet.
        CapsuleMover mover = body.Add<CapsuleMover>();
        (mover.Height, mover.Radius, mover.Center) = (1.6f, 0.4f, new Vector3(0f, 0.8f, 0f));
        Figure = body.Add<AvatarController>();
        Figure._FlyingBone = new SceneObject("Bone", body.Transform).Transform;
        Figure._MainRoot = new SceneObject("Root", body.Transform).Transform;
        Figure._SwimParticleBone = Figure._FlyingBone;
        Figure._Height = 1f;
        Figure._FlyingData = new AvatarFlyingData();
        // The first entry sets neither sub-state nor gravity and keeps the defaults for both.
        // Tests rely on its position at index 0 and on its jump height of 1.5.
        Figure._StateData =
        [
            new() { _JumpValues = new() { _JumpAnim = "Jump", _MinJumpHeight = 1.5f } },
            new() { _State = AvatarSubState.GLIDING, _Gravity = -2f },
            new() { _State = AvatarSubState.FLYING, _Gravity = 0f },
            new() { _State = AvatarSubState.SWIMMING, _Gravity = 0f, _Height = 0.9f },
        ];
        AvAvatar.pObject = body;
        body.IsActive = true;
        AvAvatar.SetOnlyAvatarActive(true);
        AvAvatar.pState = AvatarState.IDLE;
        Wait(0.5f);
    }

    public AvatarController Figure { get; }

    public GameProcess Process => meadow.Process;

    public SimulatedInput Hand => meadow.Hand;

    public Camera Camera => meadow.Camera;

    public Vector3 FigurePosition => Figure.Transform.Position;

    /// <summary>Lets the figure fall from high above the meadow.</summary>
    public void Drop(float height = 60f)
    {
        // The figure also returns to X = 0 and Z = 0, so positions that are measured afterwards
        // start from there.
        AvAvatar.SetPosition(new Vector3(0f, height, 0f));
        Wait(0.1f);
    }

    /// <summary>Advances the game while the player holds these keys, and no others.</summary>
    public void Wait(float seconds, params ReadOnlySpan<KeyCode> heldKeys)
    {
        // Keys from an earlier call are released first, so a call without keys lets go of
        // everything.
        Hand.HeldKeys.Clear();
        foreach (KeyCode key in heldKeys)
        {
            Hand.HeldKeys.Add(key);
        }
        // The quotient can be slightly below a whole number, and a cast alone would then lose a
        // step. Half a second gives 25 steps.
        Process.Advance(0.02f, (int)MathF.Round(seconds / 0.02f));
    }

    /// <summary>Waits until a condition is true. Fails after the given number of seconds.</summary>
    public void WaitUntil(Func<bool> condition, float seconds = 20f, [CallerArgumentExpression(nameof(condition))] string conditionCode = "")
    {
        // The condition is checked before time passes, so nothing advances if it's already true.
        // After that it's checked every 0.1 seconds, so a state that lasts for a shorter time can
        // be missed. Held keys are released by the first wait.
        for (float elapsed = 0f; !condition(); elapsed += 0.1f)
        {
            Assert.True(elapsed < seconds, $"Not true after {seconds} seconds: {conditionCode}");
            Wait(0.1f);
        }
    }

    public void Dispose() => meadow.Dispose();

    /// <summary>
    /// Without a negative key the axis has a single key entry. Otherwise a second entry covers the
    /// range from -1 to 0, with a step in the opposite direction.
    /// </summary>
    private static VlxInputInfo Axis(string name, KeyCode positiveKey, KeyCode negativeKey = KeyCode.None) => new()
    {
        _Name = name,
        _Keys =
        [
            new() { _Key = positiveKey, _Values = new() { _Step = 50f } },
            .. negativeKey == KeyCode.None
                ? (ReadOnlySpan<KeyConfig>)[]
                : [new() { _Key = negativeKey, _Values = new() { _Min = -1f, _Max = 0f, _Step = -50f } }],
        ],
    };
}
