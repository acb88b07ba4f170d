using System.IO;

namespace Veltrix.Device;

/// <summary>Takes over a photo that the device's picker delivers: keeps the picture and a small copy in the user's folder.</summary>
public class PhotoManager : Component
{
    private const int MOST_IMAGES = 100;

    public int _ThumbnailWidth = 249;
    public int _ThumbnailHeight = 189;

    private static string mTempFilePath = "";

    public static event Action<string, Texture>? cameraTextureLoaded;

    public static event Action? cameraCancelled;

    public static string pFullImageName { get; set; } = "CameraTexFullScreen";

    public static string pThumbnailName { get; set; } = "CameraTexThumbnail";

    /// <summary>Whether another photo may be taken.</summary>
    public static bool OpenCameraView() => !GetSaveFileName(pFullImageName, pThumbnailName);

    /// <summary>Whether as many images are kept as may be.</summary>
    public static bool GetSaveFileName(string fileName, string thumbnailName) => Count(fileName) + Count(thumbnailName) >= MOST_IMAGES;

    public static Texture ScaleTexture(Texture source, int targetWidth, int targetHeight) => Utilities.ScaleTexture(source, targetWidth, targetHeight);

    public void OnImageSelect(string imageFilePath) => mTempFilePath = imageFilePath;

    public void OnImageSelectCancelled() => cameraCancelled?.Invoke();

    public void OnTextureLoadFailed(string error)
    {
        VlxDebug.Log("Camera texture load failed!");
        cameraCancelled?.Invoke();
    }

    /// <summary>Stores the picked photo and tells whoever waits for it.</summary>
    public void OnTextureLoaded(Texture texture)
    {
        if (!OpenCameraView())
        {
            VlxDebug.Log("Save aborted! Camera images count at maximum.");
            return;
        }
        int number = FreeNumber();
        string imageName = $"{pFullImageName}{number}";
        File.Move(mTempFilePath, PathOf(imageName), overwrite: true);
        mTempFilePath = "";
        Texture thumbnail = ScaleTexture(texture, _ThumbnailWidth, _ThumbnailHeight);
        MobileUtilities.SaveToFile(PathOf($"{pThumbnailName}{number}"), thumbnail);
        DestroyNow(thumbnail);
        cameraTextureLoaded?.Invoke(imageName, texture);
    }

    /// <summary>Counting the photos is not enough: one between them may have been deleted.</summary>
    private static int FreeNumber()
    {
        int number = 0;
        while (File.Exists(PathOf($"{pFullImageName}{number}")) || File.Exists(PathOf($"{pThumbnailName}{number}")))
        {
            number++;
        }
        return number;
    }

    private static string PathOf(string name) => Path.Combine(Runtime.Current.UserFolder.Root, name + ".png");

    private static int Count(string name) => Directory.GetFiles(Runtime.Current.UserFolder.Root, name + "*.png").Length;
}
