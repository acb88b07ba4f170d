using System.Globalization;
using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The power-ups that come along. Filled places stand before the empty ones; the choice is remembered for the next battle.
public partial class UiPreBattle
{
    private const string NONE = "-";

    /// <summary>The place that the player fills in the lesson on power-ups.</summary>
    private const int LESSON_SLOT = 2;

    private UiPreBattlePowerUpCard[] mSelectedPowerUps = [];

    /// <summary>The lesson on power-ups, which no titan has to wait for.</summary>
    private static PowerUpSelectionTutorialManager? pLesson => IsTitanNext ? null : PowerUpSelectionTutorialManager.pInstance;

    /// <summary>Where one more power-up can come along; none when all places are taken.</summary>
    public UiPreBattlePowerUpCard? pFreeSlot => Array.Find(mSelectedPowerUps, static slot => slot.pPowerUp == null);

    /// <summary>The chosen power-ups, in the order of their places.</summary>
    public List<PowerUp> GetSelectedPowerUps() => [.. mSelectedPowerUps.Select(static slot => slot.pPowerUp).Where(static powerUp => powerUp != null).Select(static powerUp => powerUp!)];

    /// <summary>Whether the lesson on power-ups would keep back something of the last choice: its own potion, or another one in its place.</summary>
    public static bool IsLessonPlaceTaken()
    {
        List<PowerUp> chosen = [.. LastSelectedPowerUps()];
        return chosen.Count > LESSON_SLOT || chosen.Exists(static powerUp => powerUp._Name == PowerUpSelectionTutorialManager.POWER_UP);
    }

    /// <summary>Remembers a choice for the next battle.</summary>
    public void SaveSelectedPowerUps(List<PowerUp> powerUps)
    {
        string value = powerUps.Count == 0 ? NONE : string.Join(',', powerUps.Select(static powerUp => powerUp._Id.ToString(CultureInfo.InvariantCulture)));
        GamePairData.pPairData?.SetValue(DataManager.SELECTED_POWERUPS, value);
        GamePairData.Save();
    }

    /// <summary>Lists the power-ups anew, the chosen ones first.</summary>
    public void SetPowerUps() => _PowerupsMenu.SetMenu([.. GetSelectedPowerUps()]);

    /// <summary>Puts a power-up into the first free place, if there is one.</summary>
    public void FillPowerUp(PowerUp powerUp)
    {
        if (Place(powerUp))
        {
            SetPowerUps();
        }
    }

    /// <summary>Fills the free places with what the player owns, the most numerous first.</summary>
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

    /// <summary>The last choice, but for what is used up.</summary>
    private static IEnumerable<PowerUp> LastSelectedPowerUps() => (GamePairData.pPairData?.GetStringValue(DataManager.SELECTED_POWERUPS, NONE) ?? NONE).Split(',')
        .Select(static id => int.TryParse(id, CultureInfo.InvariantCulture, out int number) ? GameData.pInstance!.GetPowerUp(number) : null)
        .OfType<PowerUp>()
        .Where(static powerUp => CommonInventoryData.pInstance.GetQuantity(powerUp._Id) > 0);

    private void PreparePowerUps()
    {
        mSelectedPowerUps = pProgression!.GetAllBelow<UiPreBattlePowerUpCard>(includeInactive: true);
        Array.ForEach(GameData.pInstance!._PowerUps, static powerUp => powerUp.ReInitQuantity());
        Array.ForEach(mSelectedPowerUps, static slot => slot.SetDetails(null));
        foreach (PowerUp powerUp in LastSelectedPowerUps())
        {
            Place(powerUp);
        }
        SetPowerUps();
        AutoFillPowerUps();
        if (pLesson != null && mSelectedPowerUps.Length > LESSON_SLOT)
        {
            pLesson.pTarget = mSelectedPowerUps[LESSON_SLOT];
        }
    }

    private bool Place(PowerUp powerUp)
    {
        UiPreBattlePowerUpCard? slot = pFreeSlot;
        if (slot == null || (pLesson != null && (powerUp._Name == PowerUpSelectionTutorialManager.POWER_UP || Array.IndexOf(mSelectedPowerUps, slot) >= LESSON_SLOT)))
        {
            return false;
        }
        slot.SetDetails(powerUp);
        return true;
    }

    /// <summary>A row of the list was tapped: its power-up comes along, or stays at home.</summary>
    private void OnPowerUpSelected(UIWidget widget)
    {
        UiPreBattlePowerUpDetails? row = UiPreBattlePowerUpsMenu.FindRow(widget);
        if (row == null || row.pData is not PowerUp powerUp || powerUp.pQuantity < 1)
        {
            return;
        }
        bool wasChosen = Array.Exists(mSelectedPowerUps, slot => slot.pPowerUp == powerUp);
        UiPreBattlePowerUpCard? slot = pFreeSlot;
        // The mark has changed by itself when it was tapped.
        row._Toggle.pChecked = wasChosen;
        if (wasChosen)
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

    /// <summary>Those in the places behind move up.</summary>
    private void Remove(PowerUp powerUp)
    {
        int from = Array.FindIndex(mSelectedPowerUps, slot => slot.pPowerUp == powerUp);
        for (int i = from; i >= 0 && i < mSelectedPowerUps.Length; i++)
        {
            mSelectedPowerUps[i].SetDetails(i + 1 < mSelectedPowerUps.Length ? mSelectedPowerUps[i + 1].pPowerUp : null);
        }
    }

    /// <summary>While the list is open, everything else rests.</summary>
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
        ShowParts();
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
        ShowParts();
    }

    private void SetPartyState(WidgetState state)
    {
        foreach (UIWidget? widget in mUICharacterInventory == null ? [] : (UIWidget?[])[mUICharacterInventory._TabContainer, mUICharacterInventory._EditPartyBtn])
        {
            if (widget != null)
            {
                widget.pState = state;
            }
        }
    }
}
