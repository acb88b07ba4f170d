using System.Linq;

namespace Veltrix.Cutscenes;

// Scenes in motion.
public partial class CutsceneManager
{
    /// <summary>Stands for the bundle that is awaited; none when nobody waits.</summary>
    private object? mAwaited;

    private bool mPlayingTimeline;

    /// <summary>The clip that moves the scene; none while no scene plays.</summary>
    private PlayedClip? mPlayableDirector;

    private SceneObject? mTimeline;

    /// <summary>The scene, where it was made of a bundle's template.</summary>
    private SceneObject? mMade;

    private void OnBundleLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? loaded, object? userData)
    {
        if (!loadEvent.IsFinal())
        {
            return;
        }
        if (!ReferenceEquals(userData, mAwaited))
        {
            // The cutscene was broken off meanwhile.
            if (!IsGone(loaded))
            {
                ResourceManager.Unload(url);
            }
            return;
        }
        mAwaited = null;
        if (loaded is SceneObject template)
        {
            mMade = Instantiate(template);
            BundleUser.Add(mMade, url);
            StartRoutine(PlayTimeline(mMade));
            return;
        }
        VlxDebug.LogError("CUTSCENE OBJECT NOT FOUND!", 0);
        CallBack();
    }

    private IEnumerator PlayTimeline(SceneObject timeline)
    {
        mTimeline = timeline;
        timeline.IsActive = true;
        mPlayableDirector = StartClip(timeline.GetBelow<ClipPlayer>());
        if (mPlayableDirector is null)
        {
            EngineLog.Error("AssetBundle does not have supported cutscene format!", this);
            Destroy(mMade);
            CallBack();
            yield break;
        }
        // A scene that began again would never come to its end.
        mPlayableDirector.Wrap = ClipWrap.Once;
        mPlayingTimeline = true;
        ShowMainCamera(false);
        pIsCutSceneActive = true;
        // A clip that has stopped, with its object or by itself, comes no further; nor does one whose object is gone.
        while (mTimeline != null && mPlayableDirector is { IsPlaying: true } clip && (int)clip.Time != (int)clip.Length)
        {
            yield return null;
        }
        if (mPlayingTimeline)
        {
            EndTimeline();
            CallBack();
        }
    }

    private void EndTimeline()
    {
        ShowMainCamera(true);
        if (mTimeline != null)
        {
            mTimeline.IsActive = false;
        }
        Destroy(mMade);
        pIsCutSceneActive = false;
        mPlayableDirector = null;
        mPlayingTimeline = false;
    }

    private static PlayedClip? StartClip(ClipPlayer? player)
    {
        if (player == null)
        {
            return null;
        }
        player!.Play();
        return player.States.FirstOrDefault(static clip => clip.IsPlaying);
    }

    private void ShowMainCamera(bool isShown)
    {
        if (mMainCamera != null)
        {
            mMainCamera.IsActive = isShown;
        }
    }
}
