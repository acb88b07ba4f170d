using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Screen in which a creature is created or dressed.</summary>
public class UIWumbleCustomization : UI
{
    // The height of a row with its gap, and the space above and below the rows, as in the templates.
    private const float ROW_HEIGHT = 100f;
    private const float LIST_MARGINS = 34f;

    public UI _WumbleDisplayContainer;

    /// <summary>The player's creatures; only the wardrobe has this list.</summary>
    public UIDropDown? _UserWumblesDropDown;

    /// <summary>Part of the screen with the clothes, and with the widget "NoitemsText" that is shown if there are none.</summary>
    public UI _UICustomization;

    public LeaderWumbleDetails? _LeaderWumbleDetails;

    /// <summary>Shows the egg, and how the chosen creature hatches from it. Only in the creation of a creature.</summary>
    public GraphPlayer? _Hatching;

    private const string HATCH_PARAMETER = "hatch";

    /// <summary>Raised with the creature that the player wants to dress.</summary>
    public event Action<UserItemData>? OnWumbleSwitched;

    /// <summary>Lets the creature hatch, or puts it back into its egg if the player returns to the choice.</summary>
    public void SetHatched(bool hatched)
    {
        if (_Hatching != null)
        {
            _Hatching.SetBool(HATCH_PARAMETER, hatched);
        }
    }

    public void PopulateUserWumblesDropDown(UserItemData[] userWumbles, UserItemData defaultUserWumble)
    {
        if (_UserWumblesDropDown == null)
        {
            return;
        }
        _UserWumblesDropDown.pVisible = true;
        foreach (UserItemData wumble in userWumbles)
        {
            if (_UserWumblesDropDown._Menu.AddWidget(wumble.Item.ItemName) is UIUserWumbleSelect entry)
            {
                entry.pData = wumble;
                entry.Fill();
            }
        }
        // The list scrolls if it would be higher than the template allows.
        ElementRect list = _UserWumblesDropDown._Menu.pRectTransform;
        list.Size = list.Size with { Y = Math.Min(list.Size.Y, LIST_MARGINS + (userWumbles.Length * ROW_HEIGHT)) };
        ShowSelectedWumble(defaultUserWumble);
    }

    public void ShowSelectedWumble(UserItemData wumble)
    {
        if (_UserWumblesDropDown != null)
        {
            _UserWumblesDropDown.pSelectedWidget =
                _UserWumblesDropDown._Menu.pChildWidgets.Find(entry => entry.pData is UserItemData other && other.UserInventoryID == wumble.UserInventoryID);
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        object? selected = widget == null ? null : widget.pData;
        if (selected is UserItemData wumble && fromUI == _UserWumblesDropDown)
        {
            OnWumbleSwitched?.Invoke(wumble);
        }
        else if (selected is ItemData species && _LeaderWumbleDetails != null)
        {
            _LeaderWumbleDetails.Setup(species);
        }
    }
}

/// <summary>Entry for one creature in the list of those that can be dressed.</summary>
public class UIUserWumbleSelect : UIWidget
{
    public UIWidget _Icon;
    public UIWidget _Name;

    public void Fill()
    {
        var wumble = pData as UserItemData;
        WumbleData? record = WumbleData.Of(wumble);
        _Icon.pVisible = wumble is not null;
        _Name.pVisible = record is not null;
        if (wumble is not null)
        {
            _Icon.pSprite = GameData.pInstance!.GetCharacterElementIconSprite(DataManager.pInstance.GetElementTypeByItemID(wumble.Item.ItemID));
        }
        SetText(this, record?._Name ?? "");
        _Name.pText = record?._Name ?? "";
    }
}
