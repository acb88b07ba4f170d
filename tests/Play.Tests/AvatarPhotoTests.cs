/*
 * Requests portraits from the photo manager and checks what is built, cached and cleaned up for
 * them. OnPhotoTaken records the name passed with a request, so received shows which requests were
 * answered and in what order. CountFigures counts the figures set up for photos, so zero means
 * that the manager has removed them. The requests are answered over several frames unless the
 * picture is cached, which is why most checks follow a wait.
 */
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Tests portraits of players that come with the game.</summary>
public sealed class AvatarPhotoTests : IDisposable
{
    private const string HAZEL = "db1d74f0-f2db-5288-8df3-c15426aaf4c4";
    private const string BARNABY = "9f3d62f8-8f84-5183-8f95-e92d71376788";

    private readonly HubStage stage = new();
    private readonly List<string> received = [];

    private static AvatarPhotoManager PhotoManager => AvatarPhotoManager.Init("PfAvatarPhotoMgr")!;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Each_portrait_is_made_once_and_its_bundles_are_released()
    {
        Texture texture = new(256, 256);
        texture.Pixels[0] = 7;
        Texture? picture = null;
        PhotoManager.TakePhotoUI(HAZEL, texture, (taken, _) => picture = taken, null);
        PhotoManager.TakePhotoUI(BARNABY, OnPhotoTaken, "Barnaby");
        PhotoManager.TakePhotoUI(HAZEL, OnPhotoTaken, "Hazel");
        // Three requests, but two figures: both requests for the first player share one.
        Assert.Equal(2, CountFigures());
        stage.Run.WaitUntil(() => received.Count == 2 && picture != null);
        Assert.Equal(("PhotoManager-" + HAZEL, picture), (picture!.Name, PhotoManager.pPictureCache[HAZEL]));
        stage.Run.Hand.Wait(0.2f);
        Assert.Equal(0, CountFigures());
        Assert.DoesNotContain(ResourceManager.GetResourcesList(), static line => line.Contains("avatar", StringComparison.OrdinalIgnoreCase));

        PhotoManager.TakePhotoUI(HAZEL, OnPhotoTaken, "again");
        // Checked without a wait, because a cached picture is delivered before TakePhotoUI
        // returns.
        Assert.Equal("again", received[^1]);
    }

    /// <summary>A picture made while the services fail is not cached, so the next request gets the right one.</summary>
    [Fact]
    public void Only_correct_portraits_are_cached()
    {
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetAvatarByUserID"));
        PhotoManager.TakePhotoUI(HAZEL, OnPhotoTaken, "made up");
        // The caller still gets its answer when the service fails; only the cache stays empty.
        stage.Run.WaitUntil(() => received.Count == 1);
        Assert.Null(Newcomer.FindMessageButton());
        Assert.Empty(PhotoManager.pPictureCache);
        stage.Run.Backend.Faults.Clear();
        PhotoManager.TakePhotoUI(HAZEL, OnPhotoTaken, "Hazel");
        stage.Run.WaitUntil(() => received.Count == 2);
        Assert.Single(PhotoManager.pPictureCache);
    }

    [Fact]
    public void A_live_portrait_runs_until_the_next_photo_and_a_late_photo_needs_no_widget()
    {
        UIWidget frame = SceneObject.NewElement("Frame").Add<UIWidget>();
        frame._RawImageBackground = SceneObject.NewElement("Picture", frame.Transform).Add<RawImageElement>();
        var setter = new AvPhotoSetter(frame);
        PhotoManager._LiveShot = true;
        PhotoManager.TakePhoto(HAZEL, null, setter.PhotoCallback, null);
        stage.Run.WaitUntil(() => frame.pTexture != null);
        stage.Run.Hand.Wait(0.5f);
        // In live mode the figure remains after the photo, and the widget shows the camera's own
        // texture instead of a finished picture.
        Assert.Equal((1, PhotoManager._AvatarCam.pPictTexture), (CountFigures(), frame.pTexture));

        // The widget is destroyed before the photo is ready, so the setter's callback runs without
        // it.
        EngineObject.Destroy(frame.Owner);
        PhotoManager._LiveShot = false;
        // The name is recorded after the setter's callback, so a received name also proves that
        // the callback got through without an exception.
        PhotoManager.TakePhoto(BARNABY, null, (picture, name) => { setter.PhotoCallback(picture, name); OnPhotoTaken(picture, name); }, "Barnaby");
        stage.Run.WaitUntil(() => received.Count == 1);
        stage.Run.Hand.Wait(0.2f);
        Assert.Equal(0, CountFigures());
    }

    private static int CountFigures() =>
        Finder.AllOfType<AvatarController>().Count(static figure => figure.Name.StartsWith("Photo Avatar", StringComparison.Ordinal));

    private void OnPhotoTaken(Texture? picture, object? name) => received.Add((string)name!);
}
