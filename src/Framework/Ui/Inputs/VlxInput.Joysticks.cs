namespace Veltrix.Inputs;

public partial class VlxInput
{
    private readonly List<UIJoystick> mJoystickList = [];

    /// <summary>Positions for which a joystick is being loaded.</summary>
    private readonly List<JoystickPosition> mJoystickDownloadIDs = [];

    /// <summary>Whether new joysticks are hidden until the inputs are shown.</summary>
    public bool pHideJoystickOnCreation { get; set; } = true;

    public static UIJoystick? GetJoystick(JoystickPosition position) =>
        mInstance == null ? null : mInstance.mJoystickList.Find(joystick => joystick != null && joystick.pPos == position);

    public static void ShowJoystick(JoystickPosition position, bool show)
    {
        UIJoystick? joystick = GetJoystick(position);
        if (joystick != null)
        {
            joystick.pVisible = show;
        }
    }

    /// <summary>Returns how far a joystick is pushed on each axis, from -1 to 1.</summary>
    public static Vector2 GetJoystickVal(JoystickPosition position)
    {
        UIJoystick? joystick = GetJoystick(position);
        return joystick == null ? Vector2.Zero : joystick._Position;
    }

    public bool IsJoystickPresent(JoystickPosition position) => GetJoystick(position) != null;

    /// <summary>Registers a joystick that is already in the scene at its own position. Returns whether the scene contains it.</summary>
    public bool JoystickPresentInScene(string assetName)
    {
        SceneObject? existingObject = Finder.ByName(assetName);
        if (existingObject == null || !existingObject.TryGet(out UIJoystick? joystick))
        {
            return false;
        }
        AddJoystick(joystick, joystick.pPos);
        return true;
    }

    /// <summary>
    /// Provides the joystick for a position: one that is already in the scene, or else one from its bundle. <see cref="pIsReady"/> is
    /// false until it exists.
    /// </summary>
    public void CreateJoystick(JoystickPosition position, string assetPath, string assetName)
    {
        if (mJoystickDownloadIDs.Contains(position))
        {
            return;
        }
        mState = InputState.LOADING;
        mJoystickDownloadIDs.Add(position);
        SceneObject? existingObject = Finder.ByName(assetName);
        if (existingObject != null)
        {
            OnJoystickCreated(existingObject, position);
            return;
        }
        ResourceManager.LoadAssetFromBundle(assetPath, assetName, OnLoaded, typeof(SceneObject));

        void OnLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? loaded, object? userData)
        {
            if (loadEvent == ResourceLoadEvent.COMPLETE && loaded is SceneObject template)
            {
                if (url.LastIndexOf('/') is var slash and >= 0)
                {
                    ResourceManager.SetDontDestroy(url[..slash], true);
                }
                OnJoystickCreated(Instantiate(template), position);
            }
            else if (loadEvent.IsFinal())
            {
                OnJoystickCreated(null, position);
            }
        }
    }

    private void OnJoystickCreated(SceneObject? joystickObject, JoystickPosition position)
    {
        if (joystickObject != null && joystickObject.TryGet(out UIJoystick? joystick))
        {
            AddJoystick(joystick, position);
        }
        else
        {
            VlxDebug.LogError(" @@ Joystick load failed !!!");
        }
        mJoystickDownloadIDs.Remove(position);
        if (mJoystickDownloadIDs.Count == 0)
        {
            mState = InputState.READY;
            ValidateInputs();
        }
    }

    private void AddJoystick(UIJoystick joystick, JoystickPosition position)
    {
        joystick.pPos = position;
        mJoystickList.Add(joystick);
        joystick.pVisible = !pHideJoystickOnCreation;
    }

    /// <summary>Returns whether a joystick exists or is being loaded. Only handheld devices load one; others use those of the scene.</summary>
    private bool EnsureJoystick(InputInfo info)
    {
        if (IsJoystickPresent(info._Joystick))
        {
            return true;
        }
        if (Platform.IsHandheldDevice())
        {
            CreateJoystick(info._Joystick, info._JoystickPath, info._JoystickTemplateName);
            return true;
        }
        return false;
    }

    private void ReplaceDestroyedJoysticks()
    {
        for (int i = mJoystickList.Count - 1; i >= 0; i--)
        {
            if (mJoystickList[i] != null)
            {
                continue;
            }
            JoystickPosition position = mJoystickList[i].pPos;
            mJoystickList.RemoveAt(i);
            foreach (GameInput input in mRegInputs)
            {
                if (input.pModifiers.Find(info => info._Type == InputType.JOYSTICK && info._Joystick == position) is { } binding)
                {
                    EnsureJoystick(binding);
                    break;
                }
            }
        }
    }
}
