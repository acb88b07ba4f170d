using System.Linq;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Controls the hub: one state at a time, each run by its own logic. It also holds the three slots for the states' screens: content,
/// bottom bar and top bar.
/// </summary>
public partial class StateManager : Singleton<StateManager>
{
    public List<StateData> _States = [];

    private HubState mState;
    private List<object?>? mStateParams;

    /// <summary>Raised with the new state and its parameters, after its logic has been initialised.</summary>
    public event Action<HubState, List<object?>>? OnStateChanged;

    public HubState pPrevState { get; set; }

    public BaseStateLogic? pCurrentStateLogic { get; private set; }

    /// <summary>The current state. Setting it enters the state with the current parameters and without changing the scene.</summary>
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

    public bool HasState(HubState state) => _States.Exists(entry => entry._State == state);

    /// <summary>Enters a state and changes the scene if necessary. The current state is entered again only if the parameters differ.</summary>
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

    /// <summary>Loads the scene of a state before the player enters it.</summary>
    public void PreloadScene(HubState state, ResourceEventHandler? callback = null) =>
        ResourceManager.PreloadLevel(_States.Find(entry => entry._State == state)!._SceneName, callback);

    /// <summary>Returns the parameters of the current state, or during a scene change those of the next state.</summary>
    public List<object?>? GetCurrentStateParams() =>
        mState == HubState.SCENE_TRANSITION && mStateParams is [SceneTransitionData transition] ? transition.StateParams
        : pCurrentStateLogic == null ? null
        : pCurrentStateLogic.pStateParams;

    /// <summary>Returns the first parameter of the current state that has the given type, or null.</summary>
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
        CancelRequests();
        mTopSlot.CancelRequest();
    }

    /// <summary>
    /// Ends the current state, because its screens are destroyed with the scene. If the same scene is loaded again, the state is
    /// entered again.
    /// </summary>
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
        CancelRequests();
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
        CancelRequests();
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

/// <summary>The parts of the game that the player can be in.</summary>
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

/// <summary>A state with its logic and the scene that it needs; an empty name means any scene.</summary>
public class StateData
{
    public HubState _State;
    public BaseStateLogic? _StateLogic;
    public string _SceneName = "";
}

/// <summary>The scene to load and the state to enter there.</summary>
public record SceneTransitionData(string SceneName, HubState State, List<object?> StateParams);
