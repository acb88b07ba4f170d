using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>The screen in which a creature is made or dressed.</summary>
public class UIWumbleCustomization : UI
{
    public UI _WumbleDisplayContainer;

    /// <summary>The player's creatures; only the wardrobe has it.</summary>
    public UIDropDown? _UserWumblesDropDown;

    /// <summary>The part with the clothes, and with "NoitemsText" where there are none.</summary>
    public UI _UICustomization;

    public LeaderWumbleDetails? _LeaderWumbleDetails;

    /// <summary>Told which creature the player wants to dress.</summary>
    public event Action<UserItemData>? OnWumbleSwitched;

    public void PopulateUserWumblesDropDown(UserItemData[] userWumbles, UserItemData defaultUserWumble) => OnWumbleSwitched?.Invoke(defaultUserWumble);
}

/// <summary>A creature in the list of those that can be dressed.</summary>
public class UIUserWumbleSelect : UIWidget
{
    public UIWidget _Icon;
    public UIWidget _Name;
}
