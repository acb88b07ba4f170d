namespace Brindlemoor.GameFlow;

/// <summary>Controls a scene in which the player's figure walks about. The notices are shown once, when the scene is ready.</summary>
public partial class CommonLevel : LevelController
{
    /// <summary>Objects that get the message "OnLevelReady" when the scene is ready.</summary>
    public List<SceneObject?> _ObjectNotifyList = [];

    /// <summary>Further objects that the scene waits for, by their <see cref="ObjectStatus"/> components.</summary>
    public List<SceneObject?> _CheckReadyStatusList = [];

    protected override IEnumerable<DataLifecycle> pDataLifecycles => DataLifecycles.Of(LevelKinds.FIGURE);

    protected override void InitProgress()
    {
        base.InitProgress();
        foreach (SceneObject? entry in _CheckReadyStatusList)
        {
            // An object without a status must not delay the scene.
            if (entry != null && entry.TryGet(out ObjectStatus? status))
            {
                AddTask(entry.Name, () => status.pIsReady);
            }
        }
    }

    protected override void OnReady()
    {
        ResourceManager.DestroyLoadScreen();
        ShowAvatar();
        ActivateObjects();
        SaveScene();
        foreach (SceneObject? listener in _ObjectNotifyList)
        {
            if (listener != null)
            {
                listener.Send("OnLevelReady");
            }
        }
        OnWaitBegin();
    }

    protected override void AskForRetry(Action retry) => Screens.RetryDialog.Ask(retry, goBack: null);

    protected override bool BeginNotice(SceneObject entry)
    {
        if (!entry.TryGet(out UserNotify? notice))
        {
            return false;
        }
        notice.OnWaitBegin(Owner);
        return true;
    }
}
