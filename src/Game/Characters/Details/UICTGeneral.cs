/*
 * Fills the tab each time it is enabled, from the character currently selected in
 * CharacterTrainingManager. The character's data goes to the general menu, and for a leader the
 * tab also subscribes to EnergyManager, whose two events then drive the progress bar and the
 * timer. Disabling the tab ends the subscription, so each enable starts afresh.
 */
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The first tab: the character's abilities and, for a leader, its energy.</summary>
public class UICTGeneral : UI
{
    public SceneObject? _FeedContainer;
    public UIProgressBar? _EnergyProgressBar;
    public UIWidget? _EnergyTimer;
    public UICTGeneralMenu? _GeneralMenu;

    /// <summary>
    /// The manager this tab is subscribed to, or null when it has no subscription. Keeping the
    /// reference lets OnDisabled detach from the very instance that OnEnabled attached to.
    /// </summary>
    private EnergyManager? mEnergy;

    public void OnEnergyUpdate(int inCurrentEnergy, int inMaxEnergy)
    {
        if (_EnergyProgressBar != null)
        {
            _EnergyProgressBar.ShowCount(inCurrentEnergy, inMaxEnergy);
        }
        // Full energy leaves nothing to count down: 5 of 5 hides the timer, while 4 of 5 leaves
        // its visibility to the countdown handler.
        if (_EnergyTimer != null && inCurrentEnergy >= inMaxEnergy)
        {
            _EnergyTimer.pVisible = false;
        }
    }

    public void OnEnergyRefillCountdown(double inTimer) => SetText(_EnergyTimer, GameUtilities.FormatTimeMMSS((float)inTimer), inTimer > 0);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        CharacterTrainingManager? manager = CharacterTrainingManager.pInstance;
        if (manager == null)
        {
            return;
        }
        if (_GeneralMenu != null)
        {
            _GeneralMenu.SetUpData(manager.GetCurrentCharacterData());
        }
        // Without a selected item the lookup yields null, and comparing with true turns that into
        // "not a leader".
        bool isLeader = manager.pCurrentCharacterItem?.Item.HasCategory(manager._LeadersCategoryID) == true;
        if (_FeedContainer != null && !manager.pDisableFeedContainer)
        {
            _FeedContainer.IsActive = isLeader;
        }
        if (isLeader && !manager.pDisableFeedContainer && EnergyManager.pInstance != null)
        {
            if (CharacterInventoryManager.pInstance != null)
            {
                CharacterInventoryManager.pInstance.SetEnergyWigetVisibility(false);
            }
            if (_EnergyTimer != null)
            {
                _EnergyTimer.pVisible = false;
            }
            mEnergy = EnergyManager.pInstance;
            // Subscribe before initializing, so that an update raised during that call already
            // reaches the bar and the timer.
            mEnergy.OnEnergyUpdate += OnEnergyUpdate;
            mEnergy.OnEnergyRefillCountdown += OnEnergyRefillCountdown;
            mEnergy.InitializeLeaderEnergyData(manager.pCurrentCharacterItem);
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (mEnergy != null)
        {
            mEnergy.OnEnergyUpdate -= OnEnergyUpdate;
            mEnergy.OnEnergyRefillCountdown -= OnEnergyRefillCountdown;
            mEnergy = null;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.Name == "FeedBtn")
        {
            UIPetFeedPopup.ShowFeedPopup(null, CharacterTrainingManager.pInstance!.pCurrentCharacterItem);
        }
    }
}
