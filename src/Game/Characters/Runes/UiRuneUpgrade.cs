/*
 * Shows a rune's next level, success chance, price and stat gain, starts the upgrade and displays
 * the outcome for a short time. A click disables the button, subscribes to the manager's result
 * event and calls UpgradeRune; the handler then unsubscribes and either restores the button after
 * an error or starts the result routine. Close stops that routine and drops the subscription, and
 * the base Show calls Close first, so neither carries over to the next rune.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The panel for upgrading a rune by one level. The upgrade can fail.</summary>
public class UiRuneUpgrade : UiRunePanel
{
    private const float RESULT_TIME = 2f;

    public UIWidget? _LevelInfoWidget;
    public UIWidget? _SuccessProbability;

    /// <summary>Duplicated for each stat.</summary>
    public UIWidget? _StatTemplate;
    public UIWidget? _StatsParent;
    public UIButton? _UpgradeButton;
    public UIWidget? _UpgradeResult;
    public LocaleString _LevelUpStringTemplate = new("Lvl. {0} -> Lvl. {1}");
    public Color _SuccessColor = Color.Green;
    public Color _FailureColor = Color.Red;

    private Routine? mResultRoutine;

    public override void Show(UserItemData rune)
    {
        base.Show(rune);
        ShowButton();
        Refresh();
    }

    public override void Close()
    {
        base.Close();
        if (mResultRoutine is not null)
        {
            // Left running, the routine would later reset the button and texts while another rune
            // is on display.
            StopRoutine(mResultRoutine);
            mResultRoutine = null;
        }
        if (CharacterTrainingManager.pInstance != null)
        {
            pManager._OnRuneUpgradeResult -= OnUpgradeResult;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The panel gets no event for an upgrade that had started before it opened.
        if (pVisible && mResultRoutine is null && _UpgradeButton!.pState == WidgetState.DISABLED && !ItemManager.pIsUpgrading)
        {
            ShowButton();
            Refresh();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _UpgradeButton && mRuneItemData is { } rune)
        {
            _UpgradeButton!.pState = WidgetState.DISABLED;
            // Must come before the call, because UpgradeRune reports a lack of stardust before it
            // returns.
            pManager._OnRuneUpgradeResult += OnUpgradeResult;
            pManager.UpgradeRune(rune);
        }
    }

    private void Refresh()
    {
        UserItemData rune = mRuneItemData!;
        int level = DataManager.GetLevel(rune);
        SetText(_LevelInfoWidget, _LevelUpStringTemplate.GetLocalizedString()
            .Replace("{0}", $"{level}", StringComparison.Ordinal)
            .Replace("{1}", $"{level + 1}", StringComparison.Ordinal));
        // Chance and price both belong to the next level: at level 3, the chance is that of level
        // 4 and the price is 4 times the cost multiplier.
        SetText(_SuccessProbability, $"{DataManager.pInstance.GetRuneUpgradeProbability(level + 1)}");
        SetText(_UpgradeButton, $"Upgrade - {CharacterTrainingManager.GetRuneUpgradeCost(rune)}");
        // A rune without a data row gives an empty array, which still makes ShowLines remove the
        // previous lines.
        string[] lines = DataManager.pInstance.GetImportedRuneData(rune.Item.ItemID) is { } row
            ? [string.Create(CultureInfo.InvariantCulture, $"{row._PrimaryStat} : +{row._PrimaryStatScale}")]
            : [];
        ShowLines(_StatsParent, _StatTemplate, lines);
    }

    private void OnUpgradeResult(UserItemData rune, UpgradeResult result)
    {
        // The manager reports results for other runes too, so the subscription stays until the
        // result for this one arrives.
        if (rune != mRuneItemData)
        {
            return;
        }
        pManager._OnRuneUpgradeResult -= OnUpgradeResult;
        if (result == UpgradeResult.ERROR)
        {
            // The manager has already opened a dialog for the error, so only the button needs
            // restoring.
            ShowButton();
        }
        else
        {
            mResultRoutine = StartRoutine(ShowResult(result == UpgradeResult.SUCCESS));
        }
    }

    private IEnumerator ShowResult(bool success)
    {
        _UpgradeButton!.pVisible = false;
        if (_UpgradeResult != null)
        {
            _UpgradeResult.pVisible = true;
            _UpgradeResult.pText = success ? "SUCCESS!" : "FAILED";
            _UpgradeResult.pTextColor = success ? _SuccessColor : _FailureColor;
        }
        yield return Wait.Seconds(RESULT_TIME);
        // Null tells OnFrame that no result is on display, and Close that there is nothing to
        // stop.
        mResultRoutine = null;
        ShowButton();
        if (success)
        {
            Refresh();
        }
    }

    private void ShowButton()
    {
        if (_UpgradeResult != null)
        {
            _UpgradeResult.pVisible = false;
        }
        if (_UpgradeButton != null)
        {
            _UpgradeButton.pVisible = true;
            // If an upgrade is still running, the button stays disabled until OnFrame notices its
            // end.
            _UpgradeButton.pState = ItemManager.pIsUpgrading ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
    }
}
