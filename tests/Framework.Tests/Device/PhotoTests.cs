/*
 * Takes photos through PhotoManager in a temporary user folder and checks, by file content, that a
 * gap in the numbering doesn't lead to an overwritten photo.
 */
using System.IO;

namespace Framework.Tests.Device;

public sealed class PhotoTests
{
    [Fact]
    public void A_new_photo_never_replaces_an_existing_one()
    {
        string folder = Directory.CreateTempSubdirectory("quillhaven-photos-").FullName;
        using (GameProcess process = GameProcess.Begin(new RuntimeOptions { UserFolder = folder }, typeof(PhotoManager).Assembly))
        {
            PhotoManager photos = new SceneObject("Photos").Add<PhotoManager>();
            Take("first");
            Take("second");
            // With number 0 gone, a name made from the count of remaining photos would be number
            // 1, which could belong to the second photo. The third must get a free name instead.
            File.Delete(Path.Combine(folder, "CameraTexFullScreen0.png"));
            File.Delete(Path.Combine(folder, "CameraTexThumbnail0.png"));
            Take("third");

            void Take(string content)
            {
                string pickedPath = Path.Combine(folder, "picked");
                File.WriteAllText(pickedPath, content);
                photos.OnImageSelect(pickedPath);
                photos.OnTextureLoaded(new Texture(2, 2));
            }
        }
        Assert.Equal(["second", "third"], Directory.GetFiles(folder, "CameraTexFullScreen*").Select(File.ReadAllText).Order());
        Directory.Delete(folder, recursive: true);
    }
}
