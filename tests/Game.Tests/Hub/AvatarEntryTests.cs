using Brindlemoor.GameFlow;

namespace Game.Tests.Hub;

public sealed class AvatarEntryTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly Walk level = new SceneObject("Level").Add<Walk>();

    public AvatarEntryTests()
    {
        AvAvatar.pObject = new SceneObject("Avatar");
        for (int i = 0; i < 3; i++)
        {
            Transform marker = new SceneObject("Marker" + i).Transform;
            marker.Position = new Vector3(100f * i, 5f, 0f);
            level._AvatarStartMarker.Add(marker);
        }
    }

    public void Dispose()
    {
        AvAvatar.pObject = null;
        AvAvatar.pStartLocation = "";
        game.Dispose();
    }

    [Fact]
    public void Enters_a_step_beside_one_of_the_markers_but_the_last()
    {
        var used = new HashSet<Transform>();
        for (int i = 0; i < 40; i++)
        {
            level.SpawnAvatar();
            Transform nearest = level._AvatarStartMarker.MinBy(DistanceTo)!;
            Assert.Equal(1f, DistanceTo(nearest), 3);
            used.Add(nearest);
        }
        Assert.Equal(level._AvatarStartMarker[..2], used.OrderBy(marker => marker.Name));
    }

    [Theory]
    [InlineData("Marker2", 1f)]
    [InlineData(AvAvatar.pSpawnAtSetPosition, 0f)]
    public void Enters_where_it_was_sent_once(string location, float aside)
    {
        Transform target = level._AvatarStartMarker[2];
        AvAvatar.pStartPosition = target.Position;
        AvAvatar.pStartLocation = location;
        level.SpawnAvatar();
        Assert.Equal(aside, DistanceTo(target), 3);
        Assert.Equal("", AvAvatar.pStartLocation);
    }

    private static float DistanceTo(Transform marker) => Vector3.Distance(marker.Position, AvAvatar.pObject!.Transform.Position);

    /// <summary>A scene that waits for nothing.</summary>
    private sealed class Walk : CommonLevel
    {
        public new void SpawnAvatar() => base.SpawnAvatar();

        protected override void Init()
        {
        }
    }
}
