/*
 * Gives a container one creature display and hands it to the callback. Load takes a display that
 * is already among the child widgets; otherwise it fetches the prefab, and OnLoaded looks again
 * before creating one, as another call may have been quicker. Both ways meet in Finish, which
 * shows the inventory entry, if there is one, before the callback runs.
 */
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Loads a <see cref="UIWumbleDisplay"/> into a screen or a widget, or uses the one that is there.</summary>
public sealed class WumbleDisplayLoader(
    OnWumbleDisplayLoaded? callback, UIBase container, object? userData, bool showNonParts, string path, Action? onMissing = null)
{
    public void Load()
    {
        if (!TryUseExisting())
        {
            ResourceManager.LoadAssetFromBundle(path, OnLoaded, typeof(SceneObject));
        }
    }

    private bool TryUseExisting()
    {
        // A display found here keeps its scenery setting, since showNonParts is applied only to a
        // new one.
        var existing = container.pChildWidgets.Find(static child => child is UIWumbleDisplay) as UIWumbleDisplay;
        if (existing == null)
        {
            return false;
        }
        Finish(existing);
        return true;
    }

    private void OnLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? loaded, object? data)
    {
        if (loadEvent != ResourceLoadEvent.COMPLETE)
        {
            if (loadEvent == ResourceLoadEvent.ERROR)
            {
                onMissing?.Invoke();
            }
            return;
        }
        // The container may be destroyed, or may already have a display from another call.
        if (container == null || loaded is not SceneObject template || TryUseExisting())
        {
            // No new display will use the bundle, so it is unloaded here; further down the path is
            // tied to the new display instead.
            ResourceManager.Unload(path);
            return;
        }
        UIWumbleDisplay display = EngineObject.Instantiate(template).Get<UIWumbleDisplay>()!;
        BundleReference.Add(display.Owner, path);
        display.DisplayNonParts(showNonParts);
        if (container is UI screen)
        {
            screen.AddWidget(display);
        }
        else
        {
            ((UIWidget)container).AddWidget(display);
        }
        display.pLocalScale = Vector3.One;
        display.pRectTransform.Stretch();
        Finish(display);
    }

    private void Finish(UIWumbleDisplay display)
    {
        // With other data, such as null, choosing the creature is left to the callback.
        if (userData is UserItemData entry)
        {
            display.SetWumbleDisplay(entry);
        }
        callback?.Invoke(display, userData);
    }
}
