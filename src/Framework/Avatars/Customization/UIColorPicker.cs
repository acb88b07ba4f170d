/*
 * Brings the palette's widgets and the two swatches together in one event, OnColorSelected.
 * OnInitialize creates the widgets from _Colors, and SetSkinColorPickersVisibility later only
 * recolours them, so it affects the palette only once they exist.
 */
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>Offers some colours, and an image from which any colour can be picked. Skin has its own colours.</summary>
public class UIColorPicker : UI
{
    public Color[] _Colors = [];

    /// <summary>Must have at least as many entries as <see cref="_Colors"/>.</summary>
    public Color[] _SkinColors = [];

    public UIMenu _ColorPaletteMenu;
    public UIColorSwatch? _SkinColorSwatch;
    public UIColorSwatch? _ColorSwatch;

    public event Action<Color>? OnColorSelected;

    public void SetSkinColorPickersVisibility(bool isSkin)
    {
        SetVisible(_SkinColorSwatch, isSkin);
        SetVisible(_ColorSwatch, !isSkin);
        Color[] colors = isSkin ? _SkinColors : _Colors;
        // Stops at the shorter of the two: with 8 widgets and 10 colours, the last 2 colours are
        // not offered.
        for (int i = 0; i < Math.Min(colors.Length, _ColorPaletteMenu.pChildWidgets.Count); i++)
        {
            _ColorPaletteMenu.pChildWidgets[i].pColor = colors[i];
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        foreach (Color color in _Colors)
        {
            UIWidget? widget = _ColorPaletteMenu.AddWidget(color.ToString());
            if (widget != null)
            {
                widget.pColor = color;
            }
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        foreach (UIColorSwatch? swatch in (ReadOnlySpan<UIColorSwatch?>)[_SkinColorSwatch, _ColorSwatch])
        {
            if (swatch != null)
            {
                // The event is read when a colour arrives, so listeners that subscribe later are
                // reached too.
                swatch.OnColorSelected += color => OnColorSelected?.Invoke(color);
            }
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        if (widget != null)
        {
            // Takes the widget's present colour, so after a switch to skin the same widget reports
            // its skin colour.
            OnColorSelected?.Invoke(widget.pColor);
        }
    }
}
