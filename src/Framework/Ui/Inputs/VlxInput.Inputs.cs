namespace Veltrix.Inputs;

// Named inputs. Without a facade there are none: definitions do nothing then, and queries answer false or 0.
public partial class VlxInput
{
    private readonly List<GameInput> mRegInputs = [];
    private GameInput? mLastAddedInput;
    private bool mForceHide;

    /// <summary>Keeps all on-screen controls hidden, whoever wants to show them.</summary>
    public static bool pForceHide
    {
        set
        {
            if (mInstance != null)
            {
                mInstance.mForceHide = value;
            }
        }
    }

    public bool pAreInputsHidden { get; private set; } = true;

    /// <summary>Defines an input; one of the same name goes. What is added next belongs to it.</summary>
    public static void AddInput(string strId)
    {
        if (mInstance == null)
        {
            return;
        }
        if (mInstance.GetInputForString(strId) is { } old)
        {
            old.Clear();
            mInstance.mRegInputs.Remove(old);
            VlxDebug.LogWarning("@@@ Input " + strId + " is already defined! Clearing old one. ");
        }
        mInstance.mLastAddedInput = new GameInput(strId);
        mInstance.mRegInputs.Add(mInstance.mLastAddedInput);
    }

    public static void AddScenes(SceneConfig sceneConfig) => LastAdded()?.AddScenes(sceneConfig);

    public static void AddPlatforms(PlatformConfig platforms) => LastAdded()?.AddPlatforms(platforms);

    /// <summary>Lets a device drive the input added last. A joystick is made for it where the device has use for one.</summary>
    public static void AddModifier(InputInfo info)
    {
        if (mInstance == null)
        {
            return;
        }
        if (mInstance.mLastAddedInput is not { } input)
        {
            VlxDebug.LogError("===================== Assert mLastAddedInput not good ====================");
        }
        else if (info._Type != InputType.JOYSTICK || mInstance.ProvideJoystick(info))
        {
            input.AddModifier(info);
        }
    }

    public static void ClearAll()
    {
        if (mInstance != null)
        {
            mInstance.mRegInputs.ForEach(static input => input.Clear());
            mInstance.mRegInputs.Clear();
            mInstance.mLastAddedInput = null;
        }
    }

    public static bool IsPressed(string name) => Find(name)?.IsPressed() ?? false;

    public static float GetValue(string name) => Find(name)?._Value ?? 0f;

    public static float GetAxis(string name) => GetValue(name);

    /// <summary>Whether an input is held, else the key of that name.</summary>
    public static bool GetKey(string name) => Find(name)?.IsPressed() ?? GetKey(FindKey(name));

    public static bool GetKeyUp(string name) => Find(name)?.IsUp() ?? GetKeyUp(FindKey(name));

    public static bool GetKeyDown(string name) => Find(name)?.IsDown() ?? GetKeyDown(FindKey(name));

    /// <summary>Whether an input is held, else the device's virtual button of that name.</summary>
    public static bool GetButton(string name) => Find(name)?.IsPressed() ?? Device.IsButtonHeld(name);

    public static bool GetButtonDown(string name) => Find(name)?.IsDown() ?? Device.WasButtonStruck(name);

    public static bool GetButtonUp(string name) => Find(name)?.IsUp() ?? Device.WasButtonReleased(name);

    public GameInput? GetInputForString(string name)
    {
        // Asked many times in each frame, so nothing may be allocated here.
        foreach (GameInput input in mRegInputs)
        {
            if (string.Equals(input._Name, name, StringComparison.OrdinalIgnoreCase))
            {
                return input;
            }
        }
        return null;
    }

    /// <summary>Whether an input listens to all of the device types.</summary>
    public bool GetInputTypeState(string name, InputType type) => GetInputForString(name)?.GetInputTypeState(type) ?? false;

    public void EnableInputType(string name, InputType type, bool enable)
    {
        GameInput? input = GetInputForString(name);
        if (enable)
        {
            input?.EnableInputType(type);
        }
        else
        {
            input?.DisableInputType(type);
        }
    }

    /// <summary>Sets what every input takes as the rest position of a device type.</summary>
    public void SetCalibration(float x, float y, float z, InputType type) => Calibrate(type, processor => processor.SetCalibration(x, y, z));

    /// <summary>Takes the present reading of a device type as its rest position.</summary>
    public void CalibrateInput(InputType type) => Calibrate(type, static processor => processor.Calibrate());

    /// <summary>Shows or hides all on-screen controls.</summary>
    public void ShowInputs(bool show)
    {
        show = show && !mForceHide;
        pAreInputsHidden = !show;
        foreach (UIJoystick joystick in mJoystickList)
        {
            if (joystick != null)
            {
                joystick.pVisible = show;
            }
        }
        mRegInputs.ForEach(input => input.ShowInput(show));
    }

    private static GameInput? LastAdded() => mInstance == null ? null : mInstance.mLastAddedInput;

    private static GameInput? Find(string name) => mInstance == null ? null : mInstance.GetInputForString(name);

    private void Calibrate(InputType type, Action<InputProcessor> calibrate)
    {
        foreach (GameInput input in mRegInputs)
        {
            if (input.pModifiers.Find(info => info._Type == type)?.pProcessor is { } processor)
            {
                calibrate(processor);
            }
        }
    }
}
