using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Cutscenes;

// Films.
public partial class CutsceneManager
{
    private const string FILE = "file://";

    /// <summary>Lets the film stand still; a scene in motion goes on.</summary>
    public void Pause()
    {
        if (mVideoPlayer.IsPlaying)
        {
            mVideoPlayer.Pause();
        }
    }

    public void UnPause()
    {
        if (!mVideoPlayer.IsPlaying)
        {
            mVideoPlayer.Play();
        }
    }

    /// <summary>Moves the film to a place between 0 and 100 percent; the last of them ends it.</summary>
    public void SetSeek(float seekbarPercentage) =>
        mVideoPlayer.Frame = (int)(Math.Clamp(seekbarPercentage, 0f, 100f) / 100f * mVideoPlayer.FrameCount);

    /// <summary>The address of a film, or the path of a file; what names no place of the content stays as it is.</summary>
    private static string AddressOf(string location)
    {
        if (!location.StartsWith("RS_MOVIES", StringComparison.Ordinal))
        {
            return location;
        }
        string url = ResourceManager.ParseURL(location, useLocalAsset: false);
        if (url.StartsWith(FILE, StringComparison.Ordinal))
        {
            return url[FILE.Length..];
        }
        bool isComplete = url.StartsWith("http://", StringComparison.Ordinal) || url.StartsWith("https://", StringComparison.Ordinal);
        return isComplete ? url : "http://" + url;
    }

    private void PlayVideo(Film? film, string address)
    {
        pIsCutSceneActive = true;
        ShowBackground(true);
        mVideoPlayer.Film = film;
        mVideoPlayer.Address = address;
        mVideoPlayer.SoundSource = mAudioSource;
        mVideoPlayer.Prepare();
        UICursorManager.SetCursor("Loading", false);
    }

    private void OnVideoPrepared()
    {
        EndWaiting();
        SoundChannel.StopAll();
        mVideoPlayer.Play();
        pIsCutSceneActive = true;
    }

    private void OnVideoFailed(string reason)
    {
        VlxDebug.LogError("The film can't be played: " + reason, 0);
        OnVideoEnded();
    }

    private void OnVideoEnded()
    {
        EndWaiting();
        pIsCutSceneActive = false;
        mVideoPlayer.Stop();
        CallBack();
    }

    private void EndWaiting()
    {
        ShowBackground(false);
        UICursorManager.SetCursor("Arrow", false);
    }

    private void ShowBackground(bool isShown)
    {
        if (_CutsceneUI != null)
        {
            _CutsceneUI!.SetBackgroundVisibility(isShown);
        }
    }
}
