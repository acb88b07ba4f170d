/*
 * Puts the questions about mouse, keys and touches into static members, so that callers such as
 * the input processors need not hold an object. The input mode is different: it is a field of the
 * instance, and it begins as MOUSE.
 */
namespace Veltrix.Inputs;

/// <summary>The one entry for player input: named inputs, and the state of the devices.</summary>
public partial class VlxInput : VlxBehaviour
{
    public InputMode pInputMode = InputMode.MOUSE;

    public static VlxInput pInstance => throw new NotImplementedException();

    public static Vector3 mousePosition => throw new NotImplementedException();

    public static int touchCount => throw new NotImplementedException();

    public static bool anyKey => throw new NotImplementedException();

    public static void Init() => throw new NotImplementedException();

    public static bool GetMouseButton(int button) => throw new NotImplementedException();

    public static bool GetMouseButtonDown(int button) => throw new NotImplementedException();

    public static bool GetMouseButtonUp(int button) => throw new NotImplementedException();

    public static bool GetKey(KeyCode keyCode) => throw new NotImplementedException();

    public static bool GetKeyDown(KeyCode keyCode) => throw new NotImplementedException();

    public static bool GetKeyUp(KeyCode keyCode) => throw new NotImplementedException();

    /// <summary>
    /// The result is nullable, so a caller has to check it before using the position. A zero vector
    /// is a position like others and doesn't mean that there is none.
    /// </summary>
    public static Vector3? GetFingerOrMousePos(int fingerID) => throw new NotImplementedException();

    public static bool IsTouchInput() => throw new NotImplementedException();
}
