using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Puts a display of a creature into a screen or a widget.</summary>
public sealed class WumbleDisplayLoader(OnWumbleDisplayLoaded? callback, UIBase container, object? userData, bool showNonParts, string path, Action? onMissing = null)
{
    public void Load()
    {
        if (!UsePresent())
        {
            ResourceManager.LoadAssetFromBundle(path, OnLoaded, typeof(SceneObject));
        }
    }

    private bool UsePresent()
    {
        var present = container.pChildWidgets.Find(static child => child is UIWumbleDisplay) as UIWumbleDisplay;
        if (present == null)
        {
            return false;
        }
        Finish(present);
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
        // The container may have gone, or have got its display by another call.
        if (container == null || loaded is not SceneObject template || UsePresent())
        {
            ResourceManager.Unload(path);
            return;
        }
        UIWumbleDisplay display = EngineObject.Instantiate(template).Get<UIWumbleDisplay>()!;
        BundleUser.Add(display.Owner, path);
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
        if (userData is UserItemData entry)
        {
            display.SetWumbleDisplay(entry);
        }
        callback?.Invoke(display, userData);
    }
}
