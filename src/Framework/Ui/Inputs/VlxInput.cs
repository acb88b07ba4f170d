namespace Veltrix.Inputs;

/// <summary>Central access to the player's input: named inputs, on-screen joysticks and the state of the devices.</summary>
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

    /// <summary>The only instance, created on first use.</summary>
    public static VlxInput pInstance
    {
        get
        {
            Init();
            return mInstance!;
        }
    }

    /// <summary>Whether the inputs are defined and no joystick is being loaded.</summary>
    public bool pIsReady => mState == InputState.READY;

    public static void Init()
    {
        if (mInstance == null)
        {
            new SceneObject("InputManager").Add<VlxInput>();
        }
    }

    /// <summary>Changes the state, except while a joystick is being loaded.</summary>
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

    /// <summary>Opens or closes the developers' window for tuning the inputs.</summary>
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
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        LoadInputManager();
    }

    protected override void OnStarted()
    {
        // Without defined inputs, the state becomes ready here, so that no other code waits for them.
        if (mState == InputState.INIT)
        {
            SetState(InputState.READY);
        }
    }

    /// <summary>Prevents a different mouse position after a scene change from counting as a movement.</summary>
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

    /// <summary>Creates the object that defines the inputs from its prefab.</summary>
    private static SceneObject? LoadInputManager()
    {
        if (ResourceManager.LoadAssetFromResources(TEMPLATE, typeof(SceneObject)) is not SceneObject template)
        {
            VlxDebug.LogError("Prefab " + TEMPLATE + " not found: no inputs are defined.");
            return null;
        }
        SceneObject managerObject = Instantiate(template);
        managerObject.Name = TEMPLATE;
        return managerObject;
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

    /// <summary>Switches to touch or mouse, depending on which of them moved or pressed last.</summary>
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
