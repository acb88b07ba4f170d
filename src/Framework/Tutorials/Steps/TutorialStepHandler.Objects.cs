/*
 * Applies a tutorial step's list of actions to scene objects: activating, showing, and playing or
 * stopping animations. Targets are found by name or by tag, and each goes through the same switch.
 * Objects that the step deactivates are remembered, so that a later entry can reach them by name.
 */
using System.Linq;

namespace Veltrix.Tutorials;

// What steps do to scene objects.
public partial class TutorialStepHandler
{
    /// <summary>Objects that this step has deactivated; the scene no longer finds them by name.</summary>
    private readonly List<SceneObject> mDisabledGameObjects = [];

    public virtual void ProcessGameObject(TutorialGameObject[] list)
    {
        foreach (TutorialGameObject entry in list)
        {
            foreach (string name in SplitNames(entry._GameObjectNames))
            {
                // The null test skips remembered objects that have been destroyed since.
                SceneObject? found = mDisabledGameObjects.Find(disabledObject => disabledObject != null && disabledObject.Name == name);
                // An object that the scene can find under this name takes precedence over the
                // remembered one.
                if (found == null || Finder.ByName(name) != null)
                {
                    found = FindObject(name);
                }
                if (found != null)
                {
                    ProcessObject(found, entry);
                }
            }
            // Tags are looked up in the scene alone, not among the remembered objects.
            foreach (SceneObject found in SplitNames(entry._GameObjectTags).SelectMany(Finder.AllByTag))
            {
                ProcessObject(found, entry);
            }
        }
    }

    /// <summary>
    /// "A, ,B" gives "A" and "B"; an empty text gives no names.
    /// </summary>
    private static string[] SplitNames(string names) => names.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    private void ProcessObject(SceneObject target, TutorialGameObject details)
    {
        switch (details._Action)
        {
            case TutorialGameObjectActions.ENABLE:
                target.IsActive = true;
                mDisabledGameObjects.Remove(target);
                break;
            case TutorialGameObjectActions.DISABLE:
                target.IsActive = false;
                // Removed before it is added, so that disabling an object twice leaves one entry.
                mDisabledGameObjects.Remove(target);
                mDisabledGameObjects.Add(target);
                break;
            // The condition applies to both actions. Without a renderer nothing happens; with one,
            // the object itself stays active and can still be found.
            case TutorialGameObjectActions.VISIBLE or TutorialGameObjectActions.INVISIBLE when target.TryGet(out WorldRenderer? renderer):
                renderer.Enabled = details._Action == TutorialGameObjectActions.VISIBLE;
                break;
            case TutorialGameObjectActions.START_ANIM when details._AnimName.Length > 0 && target.TryGet(out ClipPlayer? player):
                player.Play(details._AnimName);
                break;
            case TutorialGameObjectActions.STOP_ANIM when target.TryGet(out ClipPlayer? player):
                // Stopping works without a clip name, whereas starting requires one.
                if (details._AnimName.Length > 0)
                {
                    player.Stop(details._AnimName);
                }
                else
                {
                    player.Stop();
                }
                break;
            default:
                break;
        }
    }
}
