using Brindlemoor.SceneParts;
using Framework.Tests.Ui;
using Veltrix.Ui;

namespace Game.Tests.SceneParts;

public sealed class ScenePartTests
{
    [Fact]
    public void A_pool_gives_out_what_had_its_time()
    {
        using var stage = new UiStage();
        ObjectPool pool = new SceneObject("Pool").Add<ObjectPool>();
        SceneObject spark = new("Spark") { IsActive = false };
        ObSelfDestructTimer timer = spark.Add<ObSelfDestructTimer>();
        timer._Pool = pool;
        SceneObject first = pool.Spawn(spark);
        SceneObject second = pool.Spawn(spark);
        Assert.NotSame(first, second);
        first.Transform.LocalPosition = Vector3.One;
        pool.Despawn(second);
        stage.Hand.Wait(0.9f);
        Assert.True(first.IsActive);
        stage.Hand.Wait(0.2f);
        Assert.False(first.IsActive);
        Assert.Equal([first, second], [pool.Spawn(spark), pool.Spawn(spark)]);
        Assert.Equal((Vector3.Zero, true), (first.Transform.LocalPosition, first.IsActive));
        stage.Hand.Wait(0.5f);
        Assert.True(first.IsActive);
    }

    [Theory]
    [InlineData("CoinRedemptionValue", "250", 250, -1)]
    [InlineData("VCashRedemptionValue", "5", -1, 5)]
    [InlineData("VCashRedemptionValue", "many", -1, 0)]
    [InlineData("Color", "5", -1, -1)]
    public void An_item_tells_what_it_turns_into(string attribute, string value, int coins, int gems)
    {
        var item = new ItemData { Attribute = [new() { Key = attribute, Value = value }] };
        Assert.Equal((coins >= 0, gems >= 0, coins, gems), (item.IsCoin(), item.IsVCash(), item.GetCoinValue(), item.GetVCashValue()));
    }

    /// <summary>A canvas with a scaler is measured in the same units as any other.</summary>
    [Fact]
    public void What_hangs_in_a_lower_corner_stays_at_the_edge_of_the_display()
    {
        using var stage = new UiStage();
        stage.Game.Screen.Resize(new Vector2(1000f, 1000f), new Rect(0f, 90f, 1000f, 800f));
        ElementRect corner = null!;
        stage.AddScreen<WatchingScreen>("Screen", s =>
        {
            s.Owner.Add<CanvasScaler>();
            SceneObject area = UiStage.AddElement("SafeArea", default, s.Transform);
            corner = UiStage.AddElement("Corner", new Rect(10f, 10f, 80f, 80f), area.Transform).Element!;
            s.Owner.Add<UISafeArea>();
        });
        stage.Game.Step(0.1f);
        Assert.Equal(10f, corner.WorldRect.Y, 0.01f);
    }
}
