using System.Linq;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Drives the hub: one state at a time, each run by its own logic. It also holds the three places that the states fill:
/// content, bottom bar and top bar.
/// </summary>
public partial class StateManager : Singleton<StateManager>
{
    public List<StateData> _States = [];

    private HubState mState;
    private List<object?>? mStateParams;

    /// <summary>Called with the new state and its parameters once its logic has begun.</summary>
    public event Action<HubState, List<object?>>? OnStateChanged;

    public HubState pPrevState { get; set; }

    public BaseStateLogic? pCurrentStateLogic { get; private set; }

    /// <summary>Setting it enters the state with the parameters held, whatever scene it lives in.</summary>
    public HubState pState
    {
        get => mState;
        set
        {
            if (mState == value)
            {
                return;
            }
            if (mState != HubState.SCENE_TRANSITION)
            {
                pPrevState = mState;
            }
            mState = value;
            ProcessStateChange();
        }
    }

    public static void DestroyInstance()
    {
        if (pInstance != null)
        {
            pInstance.Destroy();
        }
    }

    /// <summary>Whether there is such a place.</summary>
    public bool HasState(HubState state) => _States.Exists(entry => entry._State == state);

    /// <summary>Enters a state, by way of a scene change where it lives in another scene. Other parameters enter it anew.</summary>
    public void SetState(HubState state, params ReadOnlySpan<object?> parameters)
    {
        StateData? data = _States.Find(entry => entry._State == state);
        if (data is null)
        {
            VlxDebug.LogError("Did not find State for :" + state, 0);
            return;
        }
        if (data._SceneName.Length > 0 && data._SceneName != Runtime.Current.Scenes.Active.Name)
        {
            SetState(HubState.SCENE_TRANSITION, new SceneTransitionData(data._SceneName, state, [.. parameters]));
            return;
        }
        List<object?>? previous = mStateParams;
        mStateParams = [.. parameters];
        if (state != mState)
        {
            pState = state;
        }
        else if (previous is not null && !previous.SequenceEqual(mStateParams))
        {
            ProcessStateChange();
        }
    }

    /// <summary>The parameters of the present state; on the way to another scene those of the state there.</summary>
    public List<object?>? GetCurrentStateParams() =>
        mState == HubState.SCENE_TRANSITION && mStateParams is [SceneTransitionData transition] ? transition.StateParams
        : pCurrentStateLogic == null ? null
        : pCurrentStateLogic.pStateParams;

    /// <summary>The parameter of a type, wherever it stands among those of the present state; none without one.</summary>
    public static T? FindParam<T>() where T : class
    {
        foreach (object? parameter in (pInstance == null ? null : pInstance.GetCurrentStateParams()) ?? [])
        {
            if (parameter is T found)
            {
                return found;
            }
        }
        return null;
    }

    public void Destroy() => Destroy(Owner);

    protected override void OnCreated()
    {
        base.OnCreated();
        ResourceManager.LoadLevelStarted += OnSceneLeft;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ResourceManager.LoadLevelStarted -= OnSceneLeft;
        DropRequests();
        mTopSlot.DropRequest();
    }

    /// <summary>A state's screens go with its scene. When that scene comes again, the state begins anew; with any other it is over.</summary>
    private void OnSceneLeft(string nextScene)
    {
        if (mState is HubState.SCENE_TRANSITION or HubState.NONE)
        {
            return;
        }
        if (_States.Find(entry => entry._State == mState)?._SceneName == nextScene)
        {
            SetState(HubState.SCENE_TRANSITION, new SceneTransitionData(nextScene, mState, mStateParams ?? []));
            return;
        }
        DropRequests();
        if (pCurrentStateLogic != null)
        {
            pCurrentStateLogic.DeInitialize();
        }
        pCurrentStateLogic = null;
        mStateParams = null;
        pPrevState = mState;
        mState = HubState.NONE;
    }

    private void ProcessStateChange()
    {
        DropRequests();
        if (pCurrentStateLogic != null)
        {
            pCurrentStateLogic.DeInitialize();
        }
        pCurrentStateLogic = _States.Find(entry => entry._State == mState)?._StateLogic;
        if (pCurrentStateLogic != null)
        {
            pCurrentStateLogic.Initialize(mStateParams ?? []);
        }
        else
        {
            VlxDebug.LogError("Did not find State for :" + mState, 0);
        }
        OnStateChanged?.Invoke(mState, mStateParams ?? []);
    }
}

/// <summary>The places of the hub and beyond that the player can be in.</summary>
public enum HubState
{
    SCENE_TRANSITION = -1,
    NONE,
    MAIN,
    INVENTORY,
    STORE,
    LEVEL_SELECTION,
    PRE_BATTLE,
    BATTLE,
    CREATION,
    CUSTOMIZATION,
    REWARDS,
    FTUE,
    SUMMONS,
    FRIENDS,
    SOLO_TITAN_PRE_BATTLE,
    SOLO_TITAN,
    WORLD_MAP,
}

/// <summary>A state with its logic and, where it lives in only one, its scene.</summary>
public class StateData
{
    public HubState _State;
    public BaseStateLogic? _StateLogic;
    public string _SceneName = "";
}

/// <summary>The scene to go to and what to enter there.</summary>
public record SceneTransitionData(string SceneName, HubState State, List<object?> StateParams);
