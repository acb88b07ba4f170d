using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A row of dots, one for each page, that marks the current page.</summary>
public class UIDotMenu : UIMenu
{
    public bool _EnableDotInteraction;

    private const string DOT = "DotTemplate";

    private readonly List<UIToggleButton> mToggleList = [];

    /// <summary>Raised with the index of a clicked dot, if <see cref="_EnableDotInteraction"/> is set.</summary>
    public event Action<int>? OnDotSelected;

    public void Init(int dotnumbers)
    {
        for (int i = 0; i < dotnumbers; i++)
        {
            var dot = (UIToggleButton)AddWidget(DOT)!;
            dot.pState = _EnableDotInteraction ? WidgetState.INTERACTIVE : WidgetState.NOT_INTERACTIVE;
            mToggleList.Add(dot);
        }
    }

    public void UpdateDot(int index)
    {
        if (index >= 0 && index < mToggleList.Count)
        {
            mToggleList[index].pChecked = true;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (_EnableDotInteraction)
        {
            OnDotSelected?.Invoke(pChildWidgets.IndexOf(widget));
        }
    }
}
