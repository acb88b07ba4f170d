/*
 * Checks where AvatarCamera places itself while it follows a figure, obeys mouse and fingers,
 * avoids walls, shakes and changes layers. The constructor creates the figure, then the camera,
 * and runs one frame so that the camera has found its place. The tests change the figure, the
 * simulated devices or the camera, advance the process and compare either the world position or
 * the offset. In the offset, X is the yaw, Y the pitch and Z the distance, which is negative
 * because the camera is behind the figure.
 */
using static Veltrix.Avatars.AvatarCamera;

namespace Framework.Tests.Avatars;

public sealed class AvatarCameraTests : IDisposable
{
    private readonly SimulatedInput devices = new();
    private readonly GameProcess process;
    private readonly AvatarCamera camera;

    public AvatarCameraTests()
    {
        process = GameProcess.Begin(new RuntimeOptions { Input = devices }, typeof(UserInfo).Assembly);
        AvAvatar.pObject = new SceneObject("PfAvatar");
        AvAvatar.pObject.Add<CapsuleMover>().Height = 1f;
        AvAvatar.pState = AvatarState.IDLE;
        camera = new SceneObject("Camera").Add<AvatarCamera>();
        // A pitch of 0 keeps the camera level, so the expected positions differ from the figure by
        // the plain height and distance.
        camera._DefaultPitch = 0f;
        process.Advance(0.02f);
    }

    private Vector3 Position => camera.Transform.Position;

    public void Dispose() => process.Dispose();

    [Fact]
    public void The_camera_follows_behind_the_figure()
    {
        Assert.Equal(camera.Owner, AvAvatar.pAvatarCam);
        AssertPosition(new Vector3(0f, 1.4f, -4f));
        AvAvatar.pObject!.Transform.Position = new Vector3(10f, 0f, 0f);
        process.Advance(0.02f);
        // After one frame the camera must have left 0 but not reached 10, which proves that it
        // moves gradually.
        Assert.InRange(Position.X, 0.1f, 9.9f);
        process.Advance(0.02f, 60);
        AssertPosition(new Vector3(10f, 1.4f, -4f));
        AvAvatar.pObject.Transform.Rotation = Rotations.FromEuler(0f, 90f, 0f);
        process.Advance(0.02f, 60);
        // The figure now faces along X, so behind it means 10 - 4 = 6 on that axis and no distance
        // along Z.
        AssertPosition(new Vector3(6f, 1.4f, 0f));
        Assert.Equal(1f, camera.Transform.Forward.X, 2);
    }

    /// <summary>
    /// Half a second is 5, 10 or 72 frames. The camera must have come equally far, which fails if
    /// the smoothing counts frames instead of time.
    /// </summary>
    [Theory]
    [InlineData(10)]
    [InlineData(20)]
    [InlineData(144)]
    public void The_camera_follows_equally_fast_at_every_frame_rate(int framesPerSecond)
    {
        AvAvatar.pObject!.Transform.Rotation = Rotations.FromEuler(0f, 90f, 0f);
        process.Advance(1f / framesPerSecond, framesPerSecond / 2);
        Assert.InRange(Position.X, -4.1f, -3.6f);
    }

    [Fact]
    public void The_right_mouse_button_rotates_the_camera()
    {
        // The first drag only presses the button. The second moves 25 to the right, which is 5
        // degrees: 179 + 5 = 184 wraps round to -176. The 500 in the vertical direction would be
        // 100 degrees and stops at the limit of -45.
        camera.SetYaw(179f);
        Drag(100f, 100f);
        Drag(125f, 600f);
        Assert.Equal((-176f, -45f), (camera.GetOffset().X, camera.GetOffset().Y));
        AvAvatar.pLevelState = AvatarLevelState.RACING;
        // During a race a drag still changes the yaw, but the 500 downwards leave the pitch at
        // -45.
        Drag(150f, 100f);
        Assert.Equal((-171f, -45f), (camera.GetOffset().X, camera.GetOffset().Y));
        AvAvatar.pState = AvatarState.PAUSED;
        Drag(500f, 100f);
        Assert.Equal(-171f, camera.GetOffset().X);
    }

    [Fact]
    public void Two_fingers_zoom_within_limits()
    {
        for (int i = 0; i < 20; i++)
        {
            // The fingers move from 200 to 580 apart, which brings the camera closer until it
            // reaches its minimum distance.
            Touch(100f, 300f + (20f * i));
        }
        Assert.Equal(-mMinCameraDistance, camera.GetOffset().Z, 3);
        for (int i = 0; i < 100; i++)
        {
            // The gap shrinks from 2200 to 220 and the camera moves away, but not beyond 12.
            Touch(100f, 2300f - (20f * i));
        }
        Assert.Equal(-12f, camera.GetOffset().Z, 3);
    }

    /// <summary>
    /// The near face of the wall is at -1.5, and the camera stops 0.25 in front of it. A trigger
    /// does not block it, and neither does a wall while collisions are ignored.
    /// </summary>
    [Theory]
    [InlineData(false, false, -1.25f)]
    [InlineData(true, false, -4f)]
    [InlineData(false, true, -4f)]
    public void The_camera_does_not_move_behind_a_wall(bool isTrigger, bool isIgnored, float expected)
    {
        BoxCollider wall = new SceneObject("Wall").Add<BoxCollider>();
        wall.Size = new Vector3(10f, 10f, 1f);
        wall.Transform.Position = new Vector3(0f, 0f, -2f);
        wall.IsTrigger = isTrigger;
        camera._IgnoreCollision = isIgnored;
        process.Advance(0.02f, 100);
        AssertPosition(new Vector3(0f, 1.4f, expected));
    }

    [Fact]
    public void The_camera_rises_where_a_ledge_hides_the_figure()
    {
        BoxCollider ledge = new SceneObject("Ledge").Add<BoxCollider>();
        ledge.Size = new Vector3(10f, 1f, 5f);
        // The top of the ledge is at height 1 and its near edge at -1, so it cuts the view from
        // the usual place at height 1.4 to the lower part of the figure.
        ledge.Transform.Position = new Vector3(0f, 0.5f, -3.5f);
        process.Advance(0.02f, 200);
        Assert.InRange(Position.Y, 2.3f, 6.5f);
        ledge.Owner.IsActive = false;
        process.Advance(0.02f, 200);
        AssertPosition(new Vector3(0f, 1.4f, -4f));
    }

    [Fact]
    public void The_camera_returns_to_its_previous_mode_after_a_shake()
    {
        camera.Shake(1f, 0.1f, 1f);
        // A shake during another one has no effect. Otherwise these large numbers would carry the
        // camera more than 1 unit away and outlast the 0.2 seconds below.
        camera.Shake(100f, 100f, 1f);
        process.Advance(0.02f);
        Assert.InRange(Vector3.Distance(Position, camera.GetWorldPosition()), 0f, 1f);
        camera.SetAvatarCamParams(new AvatarCamParams(), AvatarSubState.FLYING);
        // New parameters for a flight do not interrupt the shake.
        Assert.Equal(CameraMode.MODE_SHAKE, camera.GetCurrentLayer().mode);

        // A shake ends also when another layer has taken over.
        camera.SetLayer(CameraLayer.LAYER_ENGAGEMENT, 0f);
        process.Advance(0.02f, 10);
        camera.SetAvatarCamParams(new AvatarCamParams(), AvatarSubState.NORMAL);
        Assert.Equal(CameraMode.MODE_RELATIVE, camera.GetCurrentLayer().mode);
        process.Advance(0.02f, 60);
        AssertPosition(new Vector3(0f, 1.4f, -4f));
    }

    [Fact]
    public void The_camera_looks_down_at_a_low_frame_rate_unless_its_position_is_fixed()
    {
        GameDataConfig.Init();
        process.Advance(0.02f);
        // No frame rate reaches 1000, so the five frames per second that follow count as low and
        // the pitch goes from 0 to 30.
        GameDataConfig.pInstance!.OptimizationData = new() { GoodFPS = 1000 };
        process.Advance(0.2f, 60);
        Assert.Equal(30f, camera.GetOffset().Y);
        var fixedPosition = new Vector3(0f, 2f, 5f);
        // With MODE_ABSOLUTE the same low frame rate must leave the position untouched.
        camera.SetMode(CameraMode.MODE_ABSOLUTE);
        camera.SetPosition(fixedPosition, 0f, 0f, 1f);
        process.Advance(0.2f, 20);
        AssertPosition(fixedPosition);
    }

    [Fact]
    public void The_camera_distance_ignores_the_flap_timer_on_the_ground()
    {
        AvatarController rider = new SceneObject("Rider").Add<AvatarController>();
        // A disabled controller does not run its timer down, so the value set next lasts for all
        // 200 frames.
        rider.Enabled = false;
        rider.pFlyingFlapCooldownTimer = 0.5f;
        camera.SetLookAt(rider.transform, null, 0f);
        process.Advance(0.02f, 200);
        Assert.Equal(-4f, Position.Z, 2);
    }

    [Fact]
    public void The_camera_has_its_own_distance_during_a_flight()
    {
        camera.SetAvatarCamParams(new AvatarCamParams(), AvatarSubState.FLYING);
        // Changes the distance of the flight alone: back in the NORMAL sub state, the camera has
        // its -4 again.
        camera.SetDistance(-8f);
        process.Advance(0.02f, 2);
        AssertPosition(new Vector3(0f, 2.4f, -8f));
        camera.SetAvatarCamParams(new AvatarCamParams(), AvatarSubState.NORMAL);
        Assert.Equal(-4f, camera.GetOffset().Z);
    }

    /// <summary>
    /// Moves the mouse with the right button held for one frame. The button stays down afterwards,
    /// so consecutive calls form one continuous drag.
    /// </summary>
    private void Drag(float x, float y)
    {
        (devices.MousePosition, devices.MouseButtons) = (new Vector2(x, y), 2);
        process.Advance(0.02f);
    }

    /// <summary>
    /// Replaces all touches and runs one frame. The index serves as the finger's identifier, so
    /// successive calls are seen as the same fingers moving.
    /// </summary>
    private void Touch(params ReadOnlySpan<float> heights)
    {
        devices.Touches.Clear();
        for (int i = 0; i < heights.Length; i++)
        {
            devices.Touches.Add(new TouchPoint(i, new Vector2(100f, heights[i])));
        }
        process.Advance(0.02f);
    }

    private void AssertPosition(Vector3 expected) => Assert.True(Vector3.Distance(expected, Position) < 0.05f, $"The camera is at {Position}, not {expected}.");
}
