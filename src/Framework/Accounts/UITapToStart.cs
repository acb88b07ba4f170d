using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>The title's invitation to tap: the tap begins the download of what the game needs.</summary>
public class UITapToStart : UI
{
    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.Name != "TapToStart")
        {
            return;
        }
        pVisible = false;
        if (LoginManager.pInstance != null)
        {
            LoginManager.pInstance.ShowPrefetchPermissionDB();
        }
    }
}
