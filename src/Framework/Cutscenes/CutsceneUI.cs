using Veltrix.Ui;

namespace Veltrix.Cutscenes;

/// <summary>The screen that is shown over a cutscene.</summary>
public class CutsceneUI : UI
{
    /// <summary>Covers the screen while a video is being loaded.</summary>
    public UIWidget? _Background;

    public UIWidget? _SkipButton;

    /// <summary>Called when the player wants to skip the cutscene.</summary>
    public Action? OnSkip;

    public void SetBackgroundVisibility(bool visible)
    {
        if (_Background != null)
        {
            _Background!.pVisible = visible;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (_SkipButton != null && widget == _SkipButton)
        {
            OnSkip?.Invoke();
        }
    }
}
