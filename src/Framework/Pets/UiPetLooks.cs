using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Pet;

/// <summary>Screen for changing the colours of the current pet, which is visible behind it.</summary>
public class UiPetLooks : UI
{
    private const int PART_COUNT = 3;

    /// <summary>Buttons that choose the part to colour, in the order of the pet's colours.</summary>
    public List<UIButton> _Parts = [];

    /// <summary>Buttons that apply their own colour.</summary>
    public List<UIButton> _Colors = [];
    public UIButton _OKButton = null!;

    /// <summary>Closes the screen and restores the old colours.</summary>
    public UIButton _CloseButton = null!;

    private Color[] mOriginalColors = [];
    private Color[] mSelectedColors = [];
    private int mSelectedPart;

    // Not in the start hook, because Escape can close the screen before that.
    protected override void OnInitialize()
    {
        base.OnInitialize();
        RaisedPetData? pet = SanctuaryManager.pCurPetData;
        mOriginalColors = [.. Enumerable.Range(0, PART_COUNT).Select(part => pet?.GetColor(part) ?? Color.White)];
        mSelectedColors = [.. mOriginalColors];
        SelectPart(0);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _OKButton || widget == _CloseButton)
        {
            ApplyColors(widget == _OKButton ? mSelectedColors : mOriginalColors, save: widget == _OKButton);
            SanctuaryManager.RefreshPetMeter();
            if (SanctuaryManager.pInstance != null)
            {
                SanctuaryManager.pInstance.EnableAvatar();
            }
            Dismiss();
        }
        else if (_Parts.FindIndex(part => part == widget) is var part and >= 0)
        {
            SelectPart(part);
        }
        else if (_Colors.Exists(color => color == widget))
        {
            mSelectedColors[mSelectedPart] = widget.pColor;
            ApplyColors(mSelectedColors, save: false);
        }
    }

    private void SelectPart(int part)
    {
        mSelectedPart = part;
        for (int i = 0; i < _Parts.Count; i++)
        {
            _Parts[i].pAlpha = i == part ? 1f : 0.6f;
        }
    }

    private static void ApplyColors(Color[] colors, bool save)
    {
        if (SanctuaryManager.pCurPetInstance != null)
        {
            SanctuaryManager.pCurPetInstance.SetColors(colors[0], colors[1], colors[2], save);
        }
    }
}
