/*
 * Keeps sets of toggle buttons by group name. Registering does not uncheck anything: a group has a
 * single checked button only if UncheckOtherToggleButtonsInGroup is called when one gets checked.
 */
namespace Veltrix.Ui;

public partial class UI
{
    private readonly Dictionary<string, HashSet<UIToggleButton>> mToggleButtonGroups = [];

    public void RegisterToggleButtonInGroup(string groupName, UIToggleButton toggleButton)
    {
        if (!mToggleButtonGroups.TryGetValue(groupName, out HashSet<UIToggleButton>? group))
        {
            group = [];
            mToggleButtonGroups.Add(groupName, group);
        }
        // A set ignores a button that is registered twice, so one removal is enough.
        group.Add(toggleButton);
    }

    public void UnregisterToggleButtonInGroup(string groupName, UIToggleButton toggleButton)
    {
        if (mToggleButtonGroups.TryGetValue(groupName, out HashSet<UIToggleButton>? group))
        {
            // An emptied group stays in the dictionary, so the warning below appears only for
            // names that were never registered.
            group.Remove(toggleButton);
        }
        else
        {
            EngineLog.Warning("Toggle Button group name not found: " + groupName, this);
        }
    }

    public void UncheckOtherToggleButtonsInGroup(string groupName, UIToggleButton toggleButton)
    {
        // Copied, because a handler of the change may add toggles to the group.
        foreach (UIToggleButton other in (UIToggleButton[])[.. mToggleButtonGroups.GetValueOrDefault(groupName, [])])
        {
            if (other != toggleButton)
            {
                other.pChecked = false;
            }
        }
    }

    public UIToggleButton? GetCheckedToggleButtonInGroup(string groupName)
    {
        // An unknown name yields an empty group and thus null. If several buttons are checked, the
        // first one enumerated is returned.
        foreach (UIToggleButton toggleButton in mToggleButtonGroups.GetValueOrDefault(groupName, []))
        {
            if (toggleButton.pChecked)
            {
                return toggleButton;
            }
        }
        return null;
    }
}
