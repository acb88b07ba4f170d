using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>A notice that the hub offers the player. It decides itself whether it has anything to say.</summary>
public abstract class UserNotifyBrm : Component
{
    private CommonLevelBrm? mCommonLevel;

    public void OnWaitBegin(SceneObject parentObj)
    {
        mCommonLevel = parentObj.Get<CommonLevelBrm>();
        UICursorManager.ShowExclusiveLoadingGear(true);
        OnWaitBeginImpl();
    }

    public void OnWaitEnd()
    {
        Enabled = false;
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (mCommonLevel != null)
        {
            mCommonLevel.OnWaitEnd();
        }
    }

    protected abstract void OnWaitBeginImpl();
}
