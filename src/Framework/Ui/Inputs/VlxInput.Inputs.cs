namespace Veltrix.Inputs;

// Named inputs, which PfInputManager.template.xml defines with their keys. Without an instance there are none: definitions are ignored,
// and queries return false or 0.
public partial class VlxInput
{
    private readonly List<GameInput> mRegInputs = [];
    private GameInput? mLastAddedInput;
    private bool mForceHide;

    /// <summary>Keeps all on-screen controls hidden, even if other code shows them.</summary>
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

    /// <summary>Defines an input, replacing one of the same name. The scenes, platforms and devices that are added next belong to it.</summary>
    public static void AddInput(string strId)
    {
        if (mInstance == null)
        {
            return;
        }
        if (mInstance.GetInputForString(strId) is { } existing)
        {
            existing.Clear();
            mInstance.mRegInputs.Remove(existing);
            VlxDebug.LogWarning("@@@ Input " + strId + " is already defined! Clearing old one. ");
        }
        mInstance.mLastAddedInput = new GameInput(strId);
        mInstance.mRegInputs.Add(mInstance.mLastAddedInput);
    }

    public static void AddScenes(SceneConfig sceneConfig) => GetLastAddedInput()?.AddScenes(sceneConfig);

    public static void AddPlatforms(PlatformConfig platforms) => GetLastAddedInput()?.AddPlatforms(platforms);

    /// <summary>Adds a device to the input that was added last. A missing joystick is created on handheld devices and ignored on others.</summary>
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
        else if (info._Type != InputType.JOYSTICK || mInstance.EnsureJoystick(info))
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

    public static bool IsPressed(string name) => FindInput(name)?.IsPressed() ?? false;

    public static float GetValue(string name) => FindInput(name)?._Value ?? 0f;

    public static float GetAxis(string name) => GetValue(name);

    /// <summary>Whether the input with this name is held or, if there is none, the key with this name.</summary>
    public static bool GetKey(string name) => FindInput(name)?.IsPressed() ?? GetKey(FindKey(name));

    public static bool GetKeyUp(string name) => FindInput(name)?.IsUp() ?? GetKeyUp(FindKey(name));

    public static bool GetKeyDown(string name) => FindInput(name)?.IsDown() ?? GetKeyDown(FindKey(name));

    /// <summary>Whether the input with this name is held or, if there is none, the device's virtual button with this name.</summary>
    public static bool GetButton(string name) => FindInput(name)?.IsPressed() ?? Device.IsButtonHeld(name);

    public static bool GetButtonDown(string name) => FindInput(name)?.IsDown() ?? Device.WasButtonPressed(name);

    public static bool GetButtonUp(string name) => FindInput(name)?.IsUp() ?? Device.WasButtonReleased(name);

    public GameInput? GetInputForString(string name)
    {
        // Called many times per frame, so nothing may be allocated here.
        foreach (GameInput input in mRegInputs)
        {
            if (string.Equals(input._Name, name, StringComparison.OrdinalIgnoreCase))
            {
                return input;
            }
        }
        return null;
    }

    /// <summary>Whether all given types of devices are turned on for an input.</summary>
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

    /// <summary>Sets the rest position of a type of device, for all inputs.</summary>
    public void SetCalibration(float x, float y, float z, InputType type) => Calibrate(type, processor => processor.SetCalibration(x, y, z));

    /// <summary>Takes the current reading of a type of device as its rest position.</summary>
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

    private static GameInput? GetLastAddedInput() => mInstance == null ? null : mInstance.mLastAddedInput;

    private static GameInput? FindInput(string name) => mInstance == null ? null : mInstance.GetInputForString(name);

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
