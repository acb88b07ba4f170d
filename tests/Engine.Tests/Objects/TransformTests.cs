namespace Engine.Tests.Objects;

public sealed class TransformTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(0f, 0f, 90f, 0f, 1f, 0f)]
    [InlineData(90f, 0f, 90f, 0f, 0f, 1f)]
    [InlineData(90f, 90f, 90f, 1f, 0f, 0f)]
    [InlineData(0f, 90f, 0f, 0f, 0f, -1f)]
    public void Angles_rotate_about_Z_then_X_then_Y(float x, float y, float z, float rightX, float rightY, float rightZ)
    {
        var box = new SceneObject("box");
        box.Transform.LocalEulerAngles = new Vector3(x, y, z);
        AssertNear(new Vector3(rightX, rightY, rightZ), box.Transform.Right);
    }

    [Fact]
    public void A_rotation_survives_the_conversion_to_angles_and_back()
    {
        for (int i = 0; i < 200; i++)
        {
            var angles = new Vector3((i * 37 % 180) - 90f, i * 53 % 360, i * 71 % 360);
            Quaternion rotation = Rotations.FromEuler(angles);
            Quaternion convertedRotation = Rotations.FromEuler(Rotations.ToEuler(rotation));
            Assert.True(MathF.Abs(Quaternion.Dot(rotation, convertedRotation)) > 0.9999f, $"{angles} became {Rotations.ToEuler(rotation)}");
        }
    }

    [Fact]
    public void A_transform_follows_its_parent_and_can_look_at_a_point()
    {
        var arm = new SceneObject("arm");
        var hand = new SceneObject("hand", arm.Transform);
        hand.Transform.LocalPosition = new Vector3(1f, 0f, 0f);
        AssertNear(new Vector3(1f, 0f, 0f), hand.Transform.Position);
        arm.Transform.LocalScale = new Vector3(2f);
        arm.Transform.LocalEulerAngles = new Vector3(0f, 0f, 90f);
        arm.Transform.Position = new Vector3(0f, 0f, 5f);
        AssertNear(new Vector3(0f, 2f, 5f), hand.Transform.Position);
        hand.Transform.Position = Vector3.Zero;
        AssertNear(Vector3.Zero, hand.Transform.Position);
        hand.Transform.LookAt(new Vector3(3f, 0f, 0f));
        AssertNear(Vector3.UnitX, hand.Transform.Forward);
        AssertNear(Vector3.UnitY, hand.Transform.Up);
    }

    [Fact]
    public void An_element_keeps_its_anchors_when_its_parent_changes_and_moves_with_it()
    {
        ElementRect panel = SceneObject.NewElement("panel").Element!;
        panel.Size = new Vector2(400f, 200f);
        ElementRect label = SceneObject.NewElement("label", panel).Element!;
        label.Stretch(10f);
        ElementRect corner = SceneObject.NewElement("corner", label).Element!;
        corner.AnchorMin = corner.AnchorMax = corner.Pivot = Vector2.One;
        corner.Size = new Vector2(20f, 20f);
        Assert.Equal(new Vector2(380f, 180f), label.Size);
        AssertNear(new Vector3(190f, 90f, 0f), corner.Position);
        panel.LocalPosition = new Vector3(100f, 0f, 3f);
        AssertNear(new Vector3(290f, 90f, 3f), corner.Position);
        panel.Size = new Vector2(600f, 200f);
        AssertNear(new Vector3(390f, 90f, 3f), corner.Position);
        Assert.Equal(new Vector2(100f, 0f), panel.AnchoredPosition);
        corner.Position = new Vector3(0f, 0f, 0f);
        AssertNear(Vector3.Zero, corner.Position);
        Assert.Equal(new Rect(-20f, -20f, 20f, 20f), corner.WorldRect);
        panel.SizeDelta = new Vector2(620f, 220f);
        AssertNear(new Vector3(10f, 10f, 0f), corner.Position);
    }

    [Fact]
    public void Siblings_can_be_put_in_order()
    {
        var parent = new SceneObject("parent");
        Transform[] children = [.. "abc".Select(name => new SceneObject(name.ToString(), parent.Transform).Transform)];
        children[2].SiblingIndex = 0;
        children[0].SiblingIndex = 99;
        Assert.Equal("cba", string.Concat(parent.Transform.Select(static c => c.Name)));
        Assert.Equal(2, children[0].SiblingIndex);
    }

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"expected {expected}, but it is {actual}");
}
