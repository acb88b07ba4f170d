using System.IO;

namespace Veltrix.Device;

/// <summary>Stores a photo from the device's photo picker in the user's folder, together with a thumbnail.</summary>
public class PhotoManager : Component
{
    private const int MAX_IMAGES = 100;

    public int _ThumbnailWidth = 249;
    public int _ThumbnailHeight = 189;

    private static string mTempFilePath = "";

    public static event Action<string, Texture>? cameraTextureLoaded;

    public static event Action? cameraCancelled;

    public static string pFullImageName { get; set; } = "CameraTexFullScreen";

    public static string pThumbnailName { get; set; } = "CameraTexThumbnail";

    /// <summary>Whether another photo may be taken.</summary>
    public static bool OpenCameraView() => !GetSaveFileName(pFullImageName, pThumbnailName);

    /// <summary>Whether the maximum number of images is stored already.</summary>
    public static bool GetSaveFileName(string fileName, string thumbnailName) => Count(fileName) + Count(thumbnailName) >= MAX_IMAGES;

    public static Texture ScaleTexture(Texture source, int targetWidth, int targetHeight) => Utilities.ScaleTexture(source, targetWidth, targetHeight);

    public void OnImageSelect(string imageFilePath) => mTempFilePath = imageFilePath;

    public void OnImageSelectCancelled() => cameraCancelled?.Invoke();

    public void OnTextureLoadFailed(string error)
    {
        VlxDebug.Log("Camera texture load failed!");
        cameraCancelled?.Invoke();
    }

    /// <summary>Stores the chosen photo and raises the event for it.</summary>
    public void OnTextureLoaded(Texture texture)
    {
        if (!OpenCameraView())
        {
            VlxDebug.Log("Save aborted! Camera images count at maximum.");
            return;
        }
        int number = FindFreeNumber();
        string imageName = $"{pFullImageName}{number}";
        File.Move(mTempFilePath, GetPath(imageName), overwrite: true);
        mTempFilePath = "";
        Texture thumbnail = ScaleTexture(texture, _ThumbnailWidth, _ThumbnailHeight);
        MobileUtilities.SaveToFile(GetPath($"{pThumbnailName}{number}"), thumbnail);
        DestroyNow(thumbnail);
        cameraTextureLoaded?.Invoke(imageName, texture);
    }

    /// <summary>Returns the lowest free number. It can be lower than the number of photos, because some may have been deleted.</summary>
    private static int FindFreeNumber()
    {
        int number = 0;
        while (File.Exists(GetPath($"{pFullImageName}{number}")) || File.Exists(GetPath($"{pThumbnailName}{number}")))
        {
            number++;
        }
        return number;
    }

    private static string GetPath(string name) => Path.Combine(Runtime.Current.UserFolder.Root, name + ".png");

    private static int Count(string name) => Directory.GetFiles(Runtime.Current.UserFolder.Root, name + "*.png").Length;
}
