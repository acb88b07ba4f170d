namespace Veltrix.Util;

/// <summary>
/// A notice in a scene where the player's figure walks about. It runs until it reports its own end. The notices in the forest derive
/// from <c>UserNotifyBrm</c> instead.
/// </summary>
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
