namespace Veltrix.Resources;

/// <summary>Reports the progress of an operation, such as loading a scene, to a resource callback. It can watch only one operation at a time.</summary>
public class RsAsyncMonitor : Component
{
    private const float PROGRESS_STEP = 0.25f;

    private static RsAsyncMonitor? mInstance;

    private AsyncOperation? mLoader;
    private string mLevel = "";
    private ResourceEventHandler? mEventDelegate;
    private float mPrevious;

    public static RsAsyncMonitor pInstance
    {
        get
        {
            if (mInstance == null)
            {
                var owner = new SceneObject("PfAsyncMonitor");
                Runtime.Current.Scenes.KeepOnSceneChange(owner);
                mInstance = owner.Add<RsAsyncMonitor>();
            }
            return mInstance;
        }
    }

    public void AddTarget(AsyncOperation newTarget, string level, ResourceEventHandler? inCallback)
    {
        if (mLoader is not null)
        {
            VlxDebug.LogError("AddNewTarget failed");
            return;
        }
        mLoader = newTarget;
        mLevel = level;
        mEventDelegate = inCallback;
        mPrevious = 0f;
    }

    protected override void OnFrame()
    {
        if (mLoader is { IsDone: true })
        {
            // This comes first, because the callback may add the next operation.
            mLoader = null;
            ResourceManager.Call(mEventDelegate, mLevel, ResourceLoadEvent.COMPLETE, 1f, null, null);
        }
        else if (mLoader is not null && mLoader.Progress > mPrevious + PROGRESS_STEP)
        {
            mPrevious = mLoader.Progress;
            ResourceManager.Call(mEventDelegate, mLevel, ResourceLoadEvent.PROGRESS, mPrevious, null, null);
        }
    }
}
