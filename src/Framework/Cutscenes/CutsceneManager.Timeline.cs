using System.Linq;

namespace Veltrix.Cutscenes;

// Animated scenes.
public partial class CutsceneManager
{
    /// <summary>Identifies the bundle that is being loaded; null if there is none.</summary>
    private object? mPendingBundle;

    private bool mPlayingTimeline;

    /// <summary>The clip that animates the scene; null while no scene plays.</summary>
    private PlayedClip? mPlayableDirector;

    private SceneObject? mTimeline;

    /// <summary>The scene, if it was created from a bundle's prefab.</summary>
    private SceneObject? mCreatedScene;

    private void OnBundleLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? loaded, object? userData)
    {
        if (!loadEvent.IsFinal())
        {
            return;
        }
        if (!ReferenceEquals(userData, mPendingBundle))
        {
            // The cutscene was stopped while its bundle was loading.
            if (!IsNullOrDestroyed(loaded))
            {
                ResourceManager.Unload(url);
            }
            return;
        }
        mPendingBundle = null;
        if (loaded is SceneObject template)
        {
            mCreatedScene = Instantiate(template);
            BundleReference.Add(mCreatedScene, url);
            StartRoutine(PlayTimeline(mCreatedScene));
            return;
        }
        VlxDebug.LogError("CUTSCENE OBJECT NOT FOUND!", 0);
        InvokeCallback();
    }

    private IEnumerator PlayTimeline(SceneObject timeline)
    {
        mTimeline = timeline;
        timeline.IsActive = true;
        mPlayableDirector = StartClip(timeline.GetBelow<ClipPlayer>());
        if (mPlayableDirector is null)
        {
            EngineLog.Error("AssetBundle does not have supported cutscene format!", this);
            Destroy(mCreatedScene);
            InvokeCallback();
            yield break;
        }
        // A repeating clip would never end.
        mPlayableDirector.Wrap = ClipWrap.Once;
        mPlayingTimeline = true;
        ShowMainCamera(false);
        pIsCutSceneActive = true;
        // The scene ends in the last whole second of its clip. The clip may also stop early, or its object may be destroyed.
        while (mTimeline != null && mPlayableDirector is { IsPlaying: true } clip && (int)clip.Time != (int)clip.Length)
        {
            yield return null;
        }
        if (mPlayingTimeline)
        {
            EndTimeline();
            InvokeCallback();
        }
    }

    private void EndTimeline()
    {
        ShowMainCamera(true);
        if (mTimeline != null)
        {
            mTimeline.IsActive = false;
        }
        Destroy(mCreatedScene);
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
