/*
 * Plays a film or a video address on the video player, with pausing and seeking. PlayVideo only
 * starts the preparation, behind a background and a loading cursor; OnVideoPrepared removes both
 * and starts playback. A failure is logged and then takes the same route as a normal end, through
 * OnVideoEnded. The active flag is shared with the animated scenes.
 */
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Cutscenes;

// Videos.
public partial class CutsceneManager
{
    private const string FILE_URL_PREFIX = "file://";

    /// <summary>Pauses the video; an animated scene goes on.</summary>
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

    /// <summary>Moves the video to a position between 0 and 100 percent; 100 ends it.</summary>
    public void SetSeek(float seekbarPercentage) =>
        mVideoPlayer.Frame = (int)(Math.Clamp(seekbarPercentage, 0f, 100f) / 100f * mVideoPlayer.FrameCount);

    /// <summary>Returns the URL or file path of a video. A location that doesn't start with "RS_MOVIES" is returned unchanged.</summary>
    private static string GetVideoAddress(string location)
    {
        if (!location.StartsWith("RS_MOVIES", StringComparison.Ordinal))
        {
            return location;
        }
        string url = ResourceManager.ParseURL(location, useLocalAsset: false);
        if (url.StartsWith(FILE_URL_PREFIX, StringComparison.Ordinal))
        {
            return url[FILE_URL_PREFIX.Length..];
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
        // A video that fails during preparation still has the background and loading cursor, so
        // they are removed here too.
        EndWaiting();
        // The flag is cleared and the player stopped before the callback runs; otherwise a video
        // started by the callback would be stopped at once.
        pIsCutSceneActive = false;
        mVideoPlayer.Stop();
        InvokeCallback();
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
