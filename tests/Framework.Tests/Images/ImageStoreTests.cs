/*
 * Checks how pictures are kept in numbered slots, uploaded, cached in a folder and reported to
 * callers. The constructor starts a game process in a temporary folder, sets up the server's
 * answers and only then calls ImageData.Init, because that requests the list of used slots. Tests
 * start operations, let FakeServices.WaitForResponses deliver the answers, and compare the results
 * collected by AddResult or by a Viewer. Assertions made before that wait check what happens at
 * once. Dispose ends the process before it deletes the folder.
 */
using System.IO;
using Veltrix.Images;

namespace Framework.Tests.Images;

public sealed class ImageStoreTests : IDisposable
{
    private const string TYPE = "Drawing";

    private readonly string folder = Directory.CreateTempSubdirectory("quillhaven-images-").FullName;
    private readonly GameProcess process;
    private readonly FakeServices services;
    private readonly List<string> results = [];

    public ImageStoreTests()
    {
        process = GameProcess.Begin(new RuntimeOptions { UserFolder = folder }, typeof(ImageData).Assembly);
        services = new FakeServices();
        services.Responses["SetKeyValuePair"] = static _ => "<boolean>true</boolean>";
        // With 12 slots, only 11 and 1 count as used here. The "x" isn't a number and 99 is out of
        // range, but both have to survive when the list is saved.
        services.Responses["GetKeyValuePair"] =
            static _ => "<Pairs><Pair><PairKey>Drawing</PairKey><PairValue>11|1|x|99|</PairValue><UpdateDate>0001-01-01T00:00:00</UpdateDate></Pair></Pairs>";
        services.Responses["SetImage"] = static _ => "<boolean>true</boolean>";
        services.Responses["DelImage"] = static _ => "<boolean>true</boolean>";
        // The folder in front of the file name, "stamp", becomes part of the names of cached
        // files.
        services.Responses["GetImage"] = static _ => $"<ImageData><ImageURL>{WebService.mContentURL}stamp/picture.png</ImageURL></ImageData>";
        ImageData.Init(TYPE, 12);
        FakeServices.WaitForResponses(process);
    }

    /// <summary>The list of used slots that was last sent to the server.</summary>
    private string LastList =>
        Utilities.DeserializeFromXml<PairData>(services.Calls.Last(static call => call.Method == "SetKeyValuePair")["contentXML"])!.Pairs![0] is var pair
            ? $"{pair.PairKey}={pair.PairValue}"
            : "";

    /// <summary>
    /// Directory.GetFiles promises no order, so the names are sorted to make them comparable.
    /// </summary>
    private string[] CachedFiles =>
        [.. Directory.GetFiles(Path.Combine(folder, "cache", "ImageData")).Select(static path => Path.GetFileName(path)).Order(StringComparer.Ordinal)];

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void The_list_of_used_slots_is_kept_at_the_server()
    {
        Assert.True(ImageData.IsReady("DrawingColor"));
        // The list keeps its own order: "11|1" makes slot 11 the first picture and slot 1 the
        // second, counted from 0. The lowest free slot is 0.
        Assert.Equal(
            (2, 0, 11, 1),
            (
                ImageData.GetSavedImageCount(TYPE),
                ImageData.GetNextFreeSlotIndex(TYPE),
                ImageData.GetSlotIndexFromSequentialIndex(TYPE, 0),
                ImageData.GetSequentialIndexFromSlotIndex(TYPE, 1)));
        ImageData.DeleteImage(TYPE, 1, AddResult);
        FakeServices.WaitForResponses(process);
        Assert.Equal(["DELETE ok"], results);
        // Entries of slots that this device doesn't have belong to another device, and stay in the list.
        Assert.Equal("Drawing=11|x|99|", LastList);
    }

    [Fact]
    public void A_saved_picture_is_shown_at_once_and_needs_no_download_later()
    {
        ImageData.SaveImage(TYPE, 0, new Texture(400, 100), AddResult);
        // The thumbnail is ready before the upload has finished. It keeps the proportions: 400 by
        // 100 is reduced to 192 by 48.
        ImageData.LoadThumbnail(TYPE, 0, AddResult);
        // The first save of this slot is still waiting for its answer, so this one is refused at
        // once and doesn't replace the picture.
        ImageData.SaveImage(TYPE, 0, new Texture(1, 1), AddResult);
        Assert.Equal(["LOAD 192x48", "SAVE There is already a pending save operation on this slot"], results);
        FakeServices.WaitForResponses(process);
        Assert.Equal("SAVE ok", results[^1]);
        Assert.Equal(["Drawing.0.stamp.png", "TH_Drawing.0.stamp.png"], CachedFiles);
        // No wait follows, so the result can only be there if the picture came from memory or the
        // cache.
        ImageData.LoadImage(TYPE, 0, AddResult);
        Assert.Equal("LOAD 400x100", results[^1]);
        Assert.Equal("Drawing=11|1|x|99|0|", LastList);

        services.Responses["SetImage"] = static _ => "<boolean>false</boolean>";
        ImageData.SaveImage(TYPE, 0, new Texture(1, 1), AddResult);
        FakeServices.WaitForResponses(process);
        Assert.Equal("SAVE Image Save failed", results[^1]);
        // A refused save must not free the slot, as the server still has the earlier picture.
        Assert.Equal(SlotState.USED, ImageData.GetSlotState(TYPE, 0));
    }

    [Fact]
    public void A_waiting_caller_is_notified_even_if_the_picture_is_replaced()
    {
        services.Responses["GetImage"] = static _ => "";
        Viewer viewer = new SceneObject("Viewer").Add<Viewer>();
        ImageData.LoadImage(TYPE, 1, AddResult);
        ImageData.Load(TYPE, 11, viewer.Owner);
        // Both slots get new data while their downloads are under way. The two callers still have
        // to hear back, and only once.
        ImageData.SetImage(TYPE, 1, new ImageData { Border = "gold" });
        ImageData.SetImage(TYPE, 11, new ImageData { Border = "gold" });
        FakeServices.WaitForResponses(process);
        Assert.Equal(["LOAD ok"], results);
        Assert.Equal([11], viewer.ReceivedSlots);
    }

    [Fact]
    public void The_next_user_finds_no_pictures()
    {
        ImageData.SaveImage(TYPE, 0, new Texture(4, 4), AddResult);
        FakeServices.WaitForResponses(process);
        // This save is still unanswered when the user changes. Its answer must not mark slot 2 as
        // used for the next user.
        ImageData.SaveImage(TYPE, 2, new Texture(4, 4), AddResult);
        ImageData.Reset();
        PairData.Reset();
        services.Responses["GetKeyValuePair"] = static _ => "<Pairs/>";
        ImageData.Init(TYPE, 12);
        FakeServices.WaitForResponses(process);
        Assert.Equal((0, SlotState.FREE), (ImageData.GetSavedImageCount(TYPE), ImageData.GetSlotState(TYPE, 2)));
        Assert.Empty(CachedFiles);
    }

    /// <summary>
    /// The stamp is the last folder of the URL. In the second case each dot and backslash of
    /// "..\..\" becomes an underscore, six in all, so the name can't climb out of the folder. A URL
    /// without a folder gives an empty stamp, and an empty URL gives "(PENDING)".
    /// </summary>
    [Theory]
    [InlineData("http://host/stamp/a.png", "Drawing.3.stamp.png")]
    [InlineData("http://host/..\\..\\evil/a.png", "Drawing.3.______evil.png")]
    [InlineData("http://host", "Drawing.3..png")]
    [InlineData("", "Drawing.3.(PENDING).png")]
    public void The_URL_of_a_picture_cannot_lead_out_of_the_cache(string url, string name) => Assert.Equal(name, ImageData.GetImageFilename(TYPE, 3, url));

    [Fact]
    public void Changed_pictures_are_uploaded_together()
    {
        bool? isSaved = null;
        // Save only marks the slot as changed. UpdateImages sends the changes and reports once
        // whether all of them succeeded.
        ImageData.Save(TYPE, 0, new Texture(4, 4));
        ImageData.Save(TYPE, 2, new Texture(4, 4));
        ImageData.UpdateImages(TYPE, all => isSaved = all);
        FakeServices.WaitForResponses(process);
        Assert.True(isSaved);
        // Saving null deletes the picture with the next update. Slot 2 hasn't changed since, so it
        // isn't sent again.
        ImageData.Save(TYPE, 0, null);
        ImageData.UpdateImages(TYPE);
        FakeServices.WaitForResponses(process);
        Assert.Equal(
            ["DelImage 0", "SetImage 0", "SetImage 2"],
            services.Calls.Where(static call => call["imageSlot"].Length > 0).Select(static call => $"{call.Method} {call["imageSlot"]}").Order());
        Assert.Contains("<TemplateName>T</TemplateName>", services.Calls.First(static call => call.Method == "SetImage")["contentXml"]);
    }

    [Fact]
    public void An_object_is_notified_even_if_its_picture_fails_to_load()
    {
        services.Responses.Remove("GetImage");
        Viewer viewer = new SceneObject("Viewer").Add<Viewer>();
        ImageData.Load(TYPE, 1, viewer.Owner, "OnPicture");
        FakeServices.WaitForResponses(process);
        services.Responses["GetImage"] = static _ => "";
        ImageData.Load(TYPE, 1, viewer.Owner, "OnPicture");
        FakeServices.WaitForResponses(process);
        // The second load got an answer, though an empty one, so this one is served without a
        // request and notifies at once. The failed first load wasn't remembered, hence two
        // requests for three notifications.
        ImageData.Load(TYPE, 1, viewer.Owner, "OnPicture");
        Assert.Equal([1, 1, 1], viewer.ReceivedSlots);
        Assert.Equal(2, services.Calls.Count(static call => call.Method == "GetImage"));
    }

    /// <summary>
    /// A picture is shown by its size, a success without one as "ok", and a failure by its error
    /// text.
    /// </summary>
    private void AddResult(ImageResult result) => results.Add(
        $"{result.pOperationType} {(result.pImage != null ? $"{result.pImage.Width}x{result.pImage.Height}" : result.pSuccess ? "ok" : result.pError)}");

    /// <summary>
    /// The receiving method is found by its name: OnImageLoaded unless the caller of Load gives
    /// another. Both end in the same list, so a double notification would show up.
    /// </summary>
    private sealed class Viewer : Component
    {
        public List<int> ReceivedSlots { get; } = [];

        public void OnImageLoaded(ImageDataInstance image) => OnPicture(image);

        public void OnPicture(ImageDataInstance image) => ReceivedSlots.Add(image.mSlotIndex);
    }
}
