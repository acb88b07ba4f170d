namespace Veltrix.Inputs;

/// <summary>The one entry for player input: named inputs, on-screen joysticks, and the state of the devices.</summary>
[FrameOrder(-10)]
public partial class VlxInput : VlxBehaviour
{
    private const string TEMPLATE = "PfInputManager";

    private static VlxInput? mInstance;

    [RunTime]
    public InputMode pInputMode = InputMode.MOUSE;

    private InputState mState;
    private bool mLevelLoading;
    private Vector3 mPrevMousePos;

    /// <summary>The one facade; the first to ask makes it.</summary>
    public static VlxInput pInstance
    {
        get
        {
            Init();
            return mInstance!;
        }
    }

    /// <summary>Whether the inputs are defined and no joystick is awaited.</summary>
    public bool pIsReady => mState == InputState.READY;

    public static void Init()
    {
        if (mInstance == null)
        {
            new SceneObject("InputManager").Add<VlxInput>();
        }
    }

    /// <summary>Changes the state, but not while a joystick is awaited.</summary>
    public void SetState(InputState state)
    {
        if (mState != InputState.LOADING)
        {
            mState = state;
        }
        if (!ResourceManager.pLevelLoading)
        {
            ValidateInputs();
        }
    }

    /// <summary>Opens or closes the window in which a developer tunes the inputs.</summary>
    public void ShowTweak(bool show)
    {
        SceneObject? template = Finder.ByName(TEMPLATE);
        if (template == null && show)
        {
            template = LoadInputManager();
        }
        if (template != null && template.TryGet(out InputManager? manager))
        {
            manager.Enabled = show;
        }
    }

    protected override void OnCreated()
    {
        if (mInstance != null)
        {
            Destroy(Owner);
            return;
        }
        mInstance = this;
        mState = InputState.INIT;
        pInputMode = Platform.IsHandheldDevice() ? InputMode.TOUCH : InputMode.MOUSE;
        mPrevMousePos = mousePosition;
        Runtime.Current.Scenes.Keep(Owner);
        LoadInputManager();
    }

    protected override void OnStarted()
    {
        // Nothing has defined inputs: there are none, but nobody waits for them either.
        if (mState == InputState.INIT)
        {
            SetState(InputState.READY);
        }
    }

    /// <summary>The mouse may stand elsewhere after a change of scene; that is no movement.</summary>
    protected override void OnSceneLoaded(string sceneName) => mPrevMousePos = mousePosition;

    protected override void OnFrame()
    {
        if (ResourceManager.pLevelLoading)
        {
            mLevelLoading = true;
            return;
        }
        if (mLevelLoading)
        {
            mLevelLoading = false;
            SetState(InputState.READY);
        }
        for (int i = 0; i < mRegInputs.Count; i++)
        {
            mRegInputs[i].Update();
        }
        ChooseInputMode();
    }

    protected override void OnLateFrame()
    {
        if (mLevelLoading)
        {
            return;
        }
        for (int i = 0; i < mRegInputs.Count; i++)
        {
            mRegInputs[i].LateUpdate();
        }
        ReplaceDestroyedJoysticks();
    }

    /// <summary>Makes the object that defines the inputs from its template.</summary>
    private static SceneObject? LoadInputManager()
    {
        if (ResourceManager.LoadAssetFromResources(TEMPLATE, typeof(SceneObject)) is not SceneObject template)
        {
            VlxDebug.LogError("There is no " + TEMPLATE + ": no input has a name.");
            return null;
        }
        SceneObject made = Instantiate(template);
        made.Name = TEMPLATE;
        return made;
    }

    private void ValidateInputs()
    {
        if (!pIsReady)
        {
            return;
        }
        string scene = ResourceManager.pCurrentLevel.ToLowerInvariant();
        foreach (GameInput input in mRegInputs)
        {
            input.ValidateInputsForScene(scene);
            input.ValidateInputsForPlatform();
        }
    }

    /// <summary>Whoever moves or presses decides: fingers, or the mouse.</summary>
    private void ChooseInputMode()
    {
        Vector3 mouse = mousePosition;
        if (mouse != mPrevMousePos || GetMouseButtonDown(0))
        {
            pInputMode = touchCount == 0 ? InputMode.MOUSE : InputMode.TOUCH;
            mPrevMousePos = mouse;
        }
    }
}
