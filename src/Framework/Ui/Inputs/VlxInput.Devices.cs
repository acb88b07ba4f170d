namespace Veltrix.Inputs;

public partial class VlxInput
{
    private static readonly Dictionary<string, KeyCode> KeysByName = NameKeys();

    /// <summary>In canvas units from the lower left; follows the first finger.</summary>
    public static Vector3 mousePosition => new(Device.MousePosition, 0f);

    /// <summary>The fingers on the screen, with those lifted in this frame.</summary>
    public static IReadOnlyList<Finger> touches => Device.Fingers;

    public static int touchCount => Device.Fingers.Count;

    public static bool anyKey => Device.IsAnyHeld;

    /// <summary>What was typed in this frame.</summary>
    public static string inputString => Device.TypedText;

    public static Vector3 acceleration => Device.Current.Acceleration;

    private static Engine.InputState Device => Runtime.Current.Input;

    public static bool GetMouseButton(int button) => Device.IsButtonHeld(button);

    public static bool GetMouseButtonDown(int button) => Device.WasButtonStruck(button);

    public static bool GetMouseButtonUp(int button) => Device.WasButtonReleased(button);

    public static bool GetKey(KeyCode keyCode) => Device.IsHeld(keyCode);

    public static bool GetKeyDown(KeyCode keyCode) => Device.WasStruck(keyCode);

    public static bool GetKeyUp(KeyCode keyCode) => Device.WasReleased(keyCode);

    /// <summary>A virtual axis of the device, whatever the named inputs say.</summary>
    public static float GetAxisRaw(string axisName) => Device.Axis(axisName);

    /// <summary>Lets everything read as at rest until the next frame.</summary>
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

    /// <summary>Where a finger is, or with -1 the newest one; the mouse's place while there are none.</summary>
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

    /// <summary>The key of a name such as "space", "a" or "1"; none for an unknown one.</summary>
    internal static KeyCode FindKey(string keyName) => KeysByName.GetValueOrDefault(keyName);

    private static Dictionary<string, KeyCode> NameKeys()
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
