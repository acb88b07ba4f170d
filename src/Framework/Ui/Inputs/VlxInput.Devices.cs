namespace Veltrix.Inputs;

public partial class VlxInput
{
    private static readonly Dictionary<string, KeyCode> KeysByName = MapKeyNames();

    /// <summary>Position of the mouse or of the first finger, in canvas units from the lower left.</summary>
    public static Vector3 mousePosition => new(Device.MousePosition, 0f);

    /// <summary>The fingers on the screen, including those that were lifted in this frame.</summary>
    public static IReadOnlyList<Finger> touches => Device.Fingers;

    public static int touchCount => Device.Fingers.Count;

    public static bool anyKey => Device.IsAnyHeld;

    /// <summary>Text that was typed in this frame.</summary>
    public static string inputString => Device.TypedText;

    public static Vector3 acceleration => Device.Current.Acceleration;

    private static Engine.InputState Device => Runtime.Current.Input;

    public static bool GetMouseButton(int button) => Device.IsButtonHeld(button);

    public static bool GetMouseButtonDown(int button) => Device.WasButtonPressed(button);

    public static bool GetMouseButtonUp(int button) => Device.WasButtonReleased(button);

    public static bool GetKey(KeyCode keyCode) => Device.IsHeld(keyCode);

    public static bool GetKeyDown(KeyCode keyCode) => Device.WasPressed(keyCode);

    public static bool GetKeyUp(KeyCode keyCode) => Device.WasReleased(keyCode);

    /// <summary>Returns the value of a device's axis, independent of the named inputs.</summary>
    public static float GetAxisRaw(string axisName) => Device.GetAxis(axisName);

    /// <summary>Makes all keys, buttons and axes count as unused until the next frame.</summary>
    public static void ResetInputAxes() => Device.Reset();

    public static Finger GetTouch(int index) => touches[index];

    public static Finger? GetTouchByFingerID(int fingerID)
    {
        foreach (Finger finger in touches)
        {
            if (finger.Id == fingerID)
            {
                return finger;
            }
        }
        return null;
    }

    /// <summary>
    /// Returns the position of a finger, with -1 that of the newest one. Returns the mouse position if there are no fingers, and null
    /// for an unknown finger.
    /// </summary>
    public static Vector3? GetFingerOrMousePos(int fingerID)
    {
        if (touchCount == 0)
        {
            return mousePosition;
        }
        Finger? finger = fingerID == -1 ? touches[^1] : GetTouchByFingerID(fingerID);
        if (finger is null)
        {
            VlxDebug.LogError("Cannot get position of invalid finger ID " + fingerID);
            return null;
        }
        return new Vector3(finger.Value.Position, 0f);
    }

    public static bool IsTouchInput() => pInstance.pInputMode != InputMode.MOUSE;

    /// <summary>Returns the key with a name such as "space", "a" or "1", or None if the name is unknown.</summary>
    internal static KeyCode FindKey(string keyName) => KeysByName.GetValueOrDefault(keyName);

    private static Dictionary<string, KeyCode> MapKeyNames()
    {
        var keys = new Dictionary<string, KeyCode>(StringComparer.OrdinalIgnoreCase);
        foreach (KeyCode key in Enum.GetValues<KeyCode>())
        {
            string name = key.ToString();
            keys[name] = key;
            if (key is >= KeyCode.Digit0 and <= KeyCode.Digit9)
            {
                keys[name[^1..]] = key;
            }
        }
        return keys;
    }
}
