using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Pet;

/// <summary>Colours the present pet, which is seen behind it.</summary>
public class UiPetLooks : UI
{
    private const int PARTS = 3;

    /// <summary>Choose what is coloured, in the order of a pet's colours.</summary>
    public List<UIButton> _Parts = [];

    /// <summary>Each gives the colour that it has.</summary>
    public List<UIButton> _Colors = [];
    public UIButton _OKButton = null!;

    /// <summary>Leaves the pet as it was.</summary>
    public UIButton _CloseButton = null!;

    private Color[] mFormer = [];
    private Color[] mNow = [];
    private int mPart;

    protected override void OnStarted()
    {
        base.OnStarted();
        RaisedPetData? pet = SanctuaryManager.pCurPetData;
        mFormer = [.. Enumerable.Range(0, PARTS).Select(part => pet?.GetColor(part) ?? Color.White)];
        mNow = [.. mFormer];
        Choose(0);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _OKButton || widget == _CloseButton)
        {
            Show(widget == _OKButton ? mNow : mFormer, save: widget == _OKButton);
            SanctuaryManager.RefreshPetMeter();
            if (SanctuaryManager.pInstance != null)
            {
                SanctuaryManager.pInstance.EnableAvatar();
            }
            Dismiss();
        }
        else if (_Parts.FindIndex(part => part == widget) is var part and >= 0)
        {
            Choose(part);
        }
        else if (_Colors.Exists(color => color == widget))
        {
            mNow[mPart] = widget.pColor;
            Show(mNow, save: false);
        }
    }

    private void Choose(int part)
    {
        mPart = part;
        for (int i = 0; i < _Parts.Count; i++)
        {
            _Parts[i].pAlpha = i == part ? 1f : 0.6f;
        }
    }

    private static void Show(Color[] colors, bool save)
    {
        if (SanctuaryManager.pCurPetInstance != null)
        {
            SanctuaryManager.pCurPetInstance.SetColors(colors[0], colors[1], colors[2], save);
        }
    }
}
