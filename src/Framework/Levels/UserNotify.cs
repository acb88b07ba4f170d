namespace Veltrix.Util;

/// <summary>A notice that a level controller begins when the previous one has ended. It runs until it reports its own end.</summary>
public abstract class UserNotify : Component
{
    private LevelController? mCommonLevel;

    public virtual void OnWaitBegin(SceneObject parentObj)
    {
        mCommonLevel = parentObj.Get<LevelController>();
        OnWaitBeginImpl();
    }

    public abstract void OnWaitBeginImpl();

    public virtual void OnWaitEnd()
    {
        if (mCommonLevel == null)
        {
            VlxDebug.LogError("OnWaitEnd call without parent object or Object is corrupted!!! ");
            return;
        }
        mCommonLevel.OnWaitEnd();
        Enabled = false;
    }
}
