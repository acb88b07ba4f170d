/*
 * Checks where a level puts the avatar when it spawns. The constructor sets up an avatar and three
 * markers that stand 100 units apart, and each test calls SpawnAvatar and measures the distance
 * from the avatar to a marker. The avatar and the requested start location are static state of
 * AvAvatar, so Dispose resets them before it ends the runtime.
 */
using Brindlemoor.GameFlow;

namespace Game.Tests.Hub;

public sealed class AvatarEntryTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly LevelWithoutLoading level = new SceneObject("Level").Add<LevelWithoutLoading>();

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
    public void The_avatar_enters_beside_any_marker_except_the_last()
    {
        var usedMarkers = new HashSet<Transform>();
        // If the choice between two markers is even, 40 spawns miss one of them with a chance of
        // only 2 in 2^40.
        for (int i = 0; i < 40; i++)
        {
            level.SpawnAvatar();
            // The avatar stands 1 away from its marker and the markers are 100 apart, so the
            // nearest one is the one that was chosen.
            Transform nearest = level._AvatarStartMarker.MinBy(DistanceTo)!;
            Assert.Equal(1f, DistanceTo(nearest), 3);
            usedMarkers.Add(nearest);
        }
        Assert.Equal(level._AvatarStartMarker[..2], usedMarkers.OrderBy(marker => marker.Name));
    }

    [Theory]
    [InlineData("Marker2", 1f)]
    [InlineData(AvAvatar.pSpawnAtSetPosition, 0f)]
    public void A_requested_start_location_is_used_once(string location, float distance)
    {
        Transform target = level._AvatarStartMarker[2];
        AvAvatar.pStartPosition = target.Position;
        AvAvatar.pStartLocation = location;
        level.SpawnAvatar();
        Assert.Equal(distance, DistanceTo(target), 3);
        // The spawn has to clear the request, or the next one would use it again.
        Assert.Equal("", AvAvatar.pStartLocation);
    }

    private static float DistanceTo(Transform marker) => Vector3.Distance(marker.Position, AvAvatar.pObject!.Transform.Position);

    /// <summary>A scene that doesn't wait for anything to load.</summary>
    private sealed class LevelWithoutLoading : CommonLevel
    {
        public new void SpawnAvatar() => base.SpawnAvatar();

        protected override void Init()
        {
        }
    }
}
