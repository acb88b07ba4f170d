using Veltrix.Ui;

namespace Veltrix.Inputs;

// Decides where an input is available: by scene, by platform and by what the game turns off.
public partial class GameInput
{
    private const uint LOG_MASK = 31;

    private InputType mDisabledInputType;
    private InputType mPlatformExclusions;
    private bool mIsExclusionGroupType = true;

    /// <summary>Names of the scenes, each followed by a comma. A scene also counts as listed if its name is only a part of an entry.</summary>
    private string mScenesInGroup = "";

    private bool pAreButtonsEnabled => (mDisabledInputType & InputType.BUTTONS) == 0;

    public void AddScenes(SceneConfig sceneConfig)
    {
        mIsExclusionGroupType = sceneConfig._GroupType == GroupType.EXCLUDE;
        foreach (string scene in sceneConfig._Scenes)
        {
            mScenesInGroup += scene.ToLowerInvariant() + ",";
        }
    }

    public void AddPlatforms(PlatformConfig platforms)
    {
        bool isExclusion = platforms._GroupType == GroupType.EXCLUDE;
        mPlatformExclusions = isExclusion ? InputType.NONE : InputType.ALL;
        foreach (InputTypePlatformMap map in platforms._InputTypePlatformMap)
        {
            if (Array.IndexOf(map._Platforms, Platform.GetPlatformType()) >= 0)
            {
                mPlatformExclusions = isExclusion ? mPlatformExclusions | map._InputType : mPlatformExclusions & ~map._InputType;
            }
        }
    }

    public bool GetInputTypeState(InputType type) => (type & mDisabledInputType) == 0;

    public void EnableInputType(InputType type)
    {
        string scene = ResourceManager.pCurrentLevel.ToLowerInvariant();
        if (!IsEnabledInScene(scene))
        {
            VlxDebug.Log($" >>> {scene} {(mIsExclusionGroupType ? "excludes" : "doesn't include")} {_Name} <<<", LOG_MASK);
            return;
        }
        if (type != InputType.ALL && (type & mPlatformExclusions) != 0)
        {
            DisableInputType(type);
            VlxDebug.Log($" >>> {Platform.GetPlatformType()} platform doesn't include {_Name} <<<", LOG_MASK);
            return;
        }
        mDisabledInputType = (mDisabledInputType & ~type) | mPlatformExclusions;
        if (pAreButtonsEnabled)
        {
            SetUIButtonVisibility(true);
        }
    }

    public void DisableInputType(InputType type)
    {
        mDisabledInputType |= type | mPlatformExclusions;
        if (!pAreButtonsEnabled)
        {
            SetUIButtonVisibility(false);
        }
    }

    /// <summary>Turns the input on or off according to its list of scenes.</summary>
    public void ValidateInputsForScene(string sceneName)
    {
        if (mScenesInGroup.Length == 0)
        {
            return;
        }
        if (IsEnabledInScene(sceneName))
        {
            EnableInputType(InputType.ALL);
        }
        else
        {
            DisableInputType(InputType.ALL);
        }
    }

    /// <summary>Turns off the types of devices that are excluded on this platform.</summary>
    public void ValidateInputsForPlatform()
    {
        if (mPlatformExclusions != InputType.NONE)
        {
            // This also turns off the excluded types, whatever type is given.
            DisableInputType(InputType.NONE);
        }
    }

    /// <summary>Shows or hides the screens whose buttons drive the input.</summary>
    public void ShowInput(bool show)
    {
        foreach (InputInfo info in pModifiers)
        {
            if (info._UIButtons != null)
            {
                info._UIButtons.pVisible = show;
            }
        }
    }

    private bool IsEnabledInScene(string scene) =>
        mScenesInGroup.Length == 0 || mScenesInGroup.Contains(scene, StringComparison.Ordinal) != mIsExclusionGroupType;

    /// <summary>Shows or hides only the buttons that drive the input, not their screens.</summary>
    private void SetUIButtonVisibility(bool show)
    {
        foreach (InputInfo info in pModifiers)
        {
            UIButtons? screen = info._Type == InputType.BUTTONS ? FindScreen(info) : null;
            UIWidget? button = screen == null ? null : screen.FindWidget(info._ButtonName);
            if (button != null)
            {
                button.pVisible = show;
            }
        }
    }

    /// <summary>Returns the screen with a device's button. Finds it by name if <see cref="UIButtonProcessor"/> has not done so yet.</summary>
    private static UIButtons? FindScreen(InputInfo info)
    {
        if (info._UIButtons != null)
        {
            return info._UIButtons;
        }
        SceneObject? found = Finder.ByName(info._UIButtonString);
        return found == null ? null : found.Get<UIButtons>();
    }
}
