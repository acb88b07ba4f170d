using System.Globalization;
using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The power-ups for the battle. Filled slots come before empty ones; the selection is saved for the next battle.
public partial class UiPreBattle
{
    private const string NONE = "-";

    /// <summary>Index of the slot that the player fills in the tutorial on power-ups.</summary>
    private const int TUTORIAL_SLOT = 2;

    private UiPreBattlePowerUpCard[] mSelectedPowerUps = [];

    /// <summary>The running tutorial on power-ups, or null. Titan battles ignore it.</summary>
    private static PowerUpSelectionTutorialManager? pTutorial => IsTitanNext ? null : PowerUpSelectionTutorialManager.pInstance;

    /// <summary>The first free slot, or null if all are filled.</summary>
    public UiPreBattlePowerUpCard? pFreeSlot => Array.Find(mSelectedPowerUps, static slot => slot.pPowerUp == null);

    /// <summary>Returns the selected power-ups in the order of their slots.</summary>
    public List<PowerUp> GetSelectedPowerUps() =>
        [.. mSelectedPowerUps.Select(static slot => slot.pPowerUp).Where(static powerUp => powerUp != null).Select(static powerUp => powerUp!)];

    /// <summary>Whether the last selection conflicts with the tutorial on power-ups: it contains the tutorial's potion or fills the tutorial's slot.</summary>
    public static bool ConflictsWithTutorial()
    {
        List<PowerUp> savedPowerUps = [.. GetSavedPowerUps()];
        return savedPowerUps.Count > TUTORIAL_SLOT || savedPowerUps.Exists(static powerUp => powerUp._Name == PowerUpSelectionTutorialManager.POWER_UP);
    }

    /// <summary>Saves a selection for the next battle.</summary>
    public void SaveSelectedPowerUps(List<PowerUp> powerUps)
    {
        string value = powerUps.Count == 0 ? NONE : string.Join(',', powerUps.Select(static powerUp => powerUp._Id.ToString(CultureInfo.InvariantCulture)));
        GamePairData.pPairData?.SetValue(DataManager.SELECTED_POWERUPS, value);
        GamePairData.Save();
    }

    /// <summary>Refreshes the list of power-ups, with the selected ones first.</summary>
    public void SetPowerUps() => _PowerupsMenu.SetMenu([.. GetSelectedPowerUps()]);

    /// <summary>Puts a power-up into the first free slot, if there is one.</summary>
    public void FillPowerUp(PowerUp powerUp)
    {
        if (TryPlace(powerUp))
        {
            SetPowerUps();
        }
    }

    /// <summary>Fills the free slots with power-ups that the player owns, the most numerous first.</summary>
    public void AutoFillPowerUps()
    {
        foreach (PowerUp powerUp in _PowerupsMenu.pPowerUps.ToArray())
        {
            if (CommonInventoryData.pInstance.GetQuantity(powerUp._Id) > 0)
            {
                FillPowerUp(powerUp);
            }
        }
    }

    /// <summary>Returns the saved selection without power-ups that are used up.</summary>
    private static IEnumerable<PowerUp> GetSavedPowerUps() => (GamePairData.pPairData?.GetStringValue(DataManager.SELECTED_POWERUPS, NONE) ?? NONE).Split(',')
        .Select(static id => int.TryParse(id, CultureInfo.InvariantCulture, out int number) ? GameData.pInstance!.GetPowerUp(number) : null)
        .OfType<PowerUp>()
        .Where(static powerUp => CommonInventoryData.pInstance.GetQuantity(powerUp._Id) > 0);

    private void PreparePowerUps()
    {
        mSelectedPowerUps = pProgression!.GetAllBelow<UiPreBattlePowerUpCard>(includeInactive: true);
        Array.ForEach(GameData.pInstance!._PowerUps, static powerUp => powerUp.ReInitQuantity());
        Array.ForEach(mSelectedPowerUps, static slot => slot.SetDetails(null));
        foreach (PowerUp powerUp in GetSavedPowerUps())
        {
            TryPlace(powerUp);
        }
        SetPowerUps();
        AutoFillPowerUps();
        if (pTutorial != null && mSelectedPowerUps.Length > TUTORIAL_SLOT)
        {
            pTutorial.pTarget = mSelectedPowerUps[TUTORIAL_SLOT];
        }
    }

    private bool TryPlace(PowerUp powerUp)
    {
        UiPreBattlePowerUpCard? slot = pFreeSlot;
        if (slot == null
            || (pTutorial != null && (powerUp._Name == PowerUpSelectionTutorialManager.POWER_UP || Array.IndexOf(mSelectedPowerUps, slot) >= TUTORIAL_SLOT)))
        {
            return false;
        }
        slot.SetDetails(powerUp);
        return true;
    }

    /// <summary>Selects or deselects the power-up of a tapped row.</summary>
    private void OnPowerUpSelected(UIWidget widget)
    {
        UiPreBattlePowerUpDetails? row = UiPreBattlePowerUpsMenu.FindRow(widget);
        if (row == null || row.pData is not PowerUp powerUp || powerUp.pQuantity < 1)
        {
            return;
        }
        bool wasSelected = Array.Exists(mSelectedPowerUps, slot => slot.pPowerUp == powerUp);
        UiPreBattlePowerUpCard? slot = pFreeSlot;
        // The tap has already changed the toggle, so it is set back first.
        row._Toggle.pChecked = wasSelected;
        if (wasSelected)
        {
            _PowerupsMenu.Reposition(row);
            Remove(powerUp);
            row._Toggle.pChecked = false;
        }
        else if (slot != null)
        {
            slot.SetDetails(powerUp);
            _PowerupsMenu.Reposition(row);
            row._Toggle.pChecked = true;
        }
    }

    /// <summary>Removes a power-up and moves those after it up by one slot.</summary>
    private void Remove(PowerUp powerUp)
    {
        int firstIndex = Array.FindIndex(mSelectedPowerUps, slot => slot.pPowerUp == powerUp);
        for (int i = firstIndex; i >= 0 && i < mSelectedPowerUps.Length; i++)
        {
            mSelectedPowerUps[i].SetDetails(i + 1 < mSelectedPowerUps.Length ? mSelectedPowerUps[i + 1].pPowerUp : null);
        }
    }

    /// <summary>Opens the list of power-ups and disables the rest of the screen.</summary>
    private void OpenPowerUps()
    {
        mIsLeadersContainerActive = IsChoosingLeader;
        if (mIsLeadersContainerActive)
        {
            mUICharacterInventory!.SetLeaderContainerStatus(inStatus: false);
        }
        SetPartyState(WidgetState.DISABLED);
        DeactivateTopHud(true);
        _PowerupsMenu.pVisible = true;
        UpdateWidgetStates();
    }

    private void ClosePowerUps()
    {
        _PowerupsMenu.pVisible = false;
        SetPartyState(WidgetState.INTERACTIVE);
        DeactivateTopHud(false);
        if (mIsLeadersContainerActive)
        {
            mUICharacterInventory!.SetLeaderContainerStatus(inStatus: true);
        }
        UpdateWidgetStates();
    }

    private void SetPartyState(WidgetState state)
    {
        UIWidget?[] partyWidgets =
            mUICharacterInventory == null ? [] : [mUICharacterInventory._TabContainer, mUICharacterInventory._EditPartyBtn];
        foreach (UIWidget? widget in partyWidgets)
        {
            if (widget != null)
            {
                widget.pState = state;
            }
        }
    }
}
