using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

public delegate void OnWumbleDisplayLoaded(UIWumbleDisplay display, object? userData);

/// <summary>Shows a leader. Until creatures are drawn in layers, this is the figure that goes into battle.</summary>
public partial class UIWumbleDisplay : UIFigure
{
    private const string ASSET_PATH = "PfUIWumbleDisplay";

    /// <summary>The inventory's entry that is shown.</summary>
    public UserItemData? pCurrentWumbleDisplayed { get; private set; }

    /// <summary>Puts a display into a widget, or uses the one that is there. An entry of the inventory as user data is shown at once.</summary>
    /// <param name="showNonParts">Shows what stands before and behind a creature, too.</param>
    public static void Load(OnWumbleDisplayLoaded? callback, UIWidget container, object? userData, bool showNonParts)
    {
        if (container.pChildWidgets.Find(static child => child is UIWumbleDisplay) is not UIWumbleDisplay display)
        {
            display = Instantiate(Runtime.Current.Assets.Load<SceneObject>(ASSET_PATH)!).Get<UIWumbleDisplay>()!;
            container.AddWidget(display);
            display.pLocalScale = Vector3.One;
            display.pRectTransform.AnchoredPosition = Vector2.Zero;
        }
        display.SetWumbleDisplay(userData as UserItemData);
        callback?.Invoke(display, userData);
    }

    /// <summary>Puts a display into a screen.</summary>
    public static void Load(OnWumbleDisplayLoaded? callback, UI container, object? userData, bool showNonParts)
    {
    }

    public void SetWumbleDisplay(UserItemData? wumble)
    {
        if (wumble is not null && CharacterData.GetDataForInventoryItem(wumble) is { } leader)
        {
            pCurrentWumbleDisplayed = wumble;
            ShowFigure(leader, pParentWidget!.pRectTransform.Size);
        }
    }
}
