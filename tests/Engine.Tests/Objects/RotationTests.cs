namespace Engine.Tests.Objects;

public sealed class RotationTests
{
    [Fact]
    public void Rotating_towards_a_target_stops_after_the_given_degrees()
    {
        Quaternion target = Rotations.FromEuler(0f, 350f, 0f);
        Assert.Equal(357f, Rotations.ToEuler(Rotations.RotateTowards(Quaternion.Identity, target, 3f)).Y, 0.01f);
        Assert.Equal(target, Rotations.RotateTowards(Quaternion.Identity, target, 11f));
        Assert.Equal(1f, Math.Abs(Quaternion.Dot(target, Rotations.RotateTowards(-target, target, 0f))), 1e-5f);
    }

    [Fact]
    public void Directions_and_angles_are_interpolated_along_the_arc()
    {
        (Vector3 From, Vector3 To, float Share, Vector3 Mixed)[] samples =
        [
            (Vector3.UnitX, 3f * Vector3.UnitZ, 0.5f, new Vector3(MathF.Sqrt(2f), 0f, MathF.Sqrt(2f))),
            (Vector3.UnitX, Vector3.UnitZ, 7f, Vector3.UnitZ),
            (Vector3.UnitX, 2f * Vector3.UnitX, 0.5f, 1.5f * Vector3.UnitX),
            (Vector3.Zero, 2f * Vector3.UnitX, 0.5f, Vector3.UnitX),
            (Vector3.UnitY, -Vector3.UnitY, 1f, -Vector3.UnitY),
        ];
        Assert.All(samples, static w => Assert.True(Vector3.Distance(w.Mixed, Rotations.Slerp(w.From, w.To, w.Share)) < 1e-3f));
        Assert.Equal(1f, Rotations.Slerp(Vector3.UnitX, -Vector3.UnitX, 0.5f).Length(), 1e-3f);
        Assert.Equal(365f, Rotations.LerpAngles(350f, 20f, 0.5f), 1e-3f);
        Assert.Equal(-10f, Rotations.LerpAngles(10f, 350f, 2f), 1e-3f);
    }
}
