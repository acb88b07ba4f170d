using Veltrix.Ui;

namespace Veltrix.Inputs;

// Where an input works: by scene, by platform and by what the game switches off.
public partial class GameInput
{
    private const uint LOG_MASK = 31;

    private InputType mDisabledInputType;
    private InputType mPlatformExclusions;
    private bool mIsExclusionGroupType = true;

    /// <summary>The names of the scenes, each with a comma after it; part of a name is enough to be listed.</summary>
    private string mScenesInGroup = "";

    private bool pHasButtons => (mDisabledInputType & InputType.BUTTONS) == 0;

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
        if (!IsOnIn(scene))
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
        if (pHasButtons)
        {
            SetUIButtonVisibility(true);
        }
    }

    public void DisableInputType(InputType type)
    {
        mDisabledInputType |= type | mPlatformExclusions;
        if (!pHasButtons)
        {
            SetUIButtonVisibility(false);
        }
    }

    /// <summary>Switches the input on or off as the scene lists say.</summary>
    public void ValidateInputsForScene(string sceneName)
    {
        if (mScenesInGroup.Length == 0)
        {
            return;
        }
        if (IsOnIn(sceneName))
        {
            EnableInputType(InputType.ALL);
        }
        else
        {
            DisableInputType(InputType.ALL);
        }
    }

    public void ValidateInputsForPlatform()
    {
        if (mPlatformExclusions != InputType.NONE)
        {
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

    private bool IsOnIn(string scene) =>
        mScenesInGroup.Length == 0 || mScenesInGroup.Contains(scene, StringComparison.Ordinal) != mIsExclusionGroupType;

    /// <summary>Shows or hides the very buttons that drive the input.</summary>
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

    /// <summary>The screen that is given, else the one of the name; that may not have been looked for yet.</summary>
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
