/*
 * Adds one toggle per page from a template and checks the one whose index a CenterOnWidget page
 * change reports. Init has to fill the list first, and page changes are heard only while the menu
 * is enabled.
 */
using Veltrix.Ui;

namespace Veltrix.Store;

/// <summary>A row of dots that shows which item of a centred strip is in the middle.</summary>
public class DotMenu : UIMenu
{
    private readonly List<UIToggleButton> mToggleList = [];

    public void Init(int dotnumbers)
    {
        for (int i = 0; i < dotnumbers; i++)
        {
            if (AddWidget("DotTemplate") is UIToggleButton dot)
            {
                mToggleList.Add(dot);
            }
        }
    }

    public void UpdateDot(int a)
    {
        // With three dots, indexes 0 to 2 pass; -1 or 3 changes nothing.
        if (a >= 0 && a < mToggleList.Count)
        {
            mToggleList[a].pChecked = true;
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        CenterOnWidget.mPageChangeCallBack += UpdateDot;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        CenterOnWidget.mPageChangeCallBack -= UpdateDot;
    }
}
