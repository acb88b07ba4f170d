using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Energy of the party's leader.
public partial class UICharacterInventory
{
    public UIWidget? _EnergyTimerWidget;
    public UIProgressBar? _EnergyProgressBar;
    public UIProgressBar? _EditEnergyProgressBar;

    private bool mForceEnergyVisibility = true;

    /// <summary>Shows or hides the energy. It is hidden while a character's details show it, and before titan battles, which do not use it.</summary>
    public void SetEnergyWigetVisibility(bool inStatus)
    {
        inStatus &= !IsTitanMode;
        mForceEnergyVisibility = inStatus;
        SetVisible(_EnergyTimerWidget, inStatus);
        SetVisible(_EnergyProgressBar, inStatus);
        SetVisible(_EditEnergyProgressBar, !IsTitanMode);
    }

    public void HandleOnEnergyUpdate(int inCurrentEnergy, int inMaxEnergy)
    {
        if (_EnergyProgressBar != null)
        {
            _EnergyProgressBar.ShowCount(inCurrentEnergy, inMaxEnergy);
        }
        ShowEditedLeaderEnergy();
        bool isRefilling = inCurrentEnergy < inMaxEnergy;
        SetVisible(_EnergyTimerWidget, mForceEnergyVisibility && isRefilling);
        if (isRefilling && EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.EnergyCountdown();
        }
    }

    public void OnEnergyRefillCountdown(double inTimerValue) => SetText(_EnergyTimerWidget, GameUtilities.FormatTimeMMSS((float)inTimerValue));

    /// <summary>
    /// Shows the energy of the leader in the edited party, or 0 if there is none. Until the party is saved, the <see
    /// cref="EnergyManager"/> works with the leader of the saved one.
    /// </summary>
    private void ShowEditedLeaderEnergy()
    {
        if (_EditEnergyProgressBar != null)
        {
            UserItemData? leader = pManager.pLeaderInParty;
            int energy = leader is null ? 0 : (int)EnergyManager.GetUpdatedEnergyUnits(leader).X;
            _EditEnergyProgressBar.ShowCount(energy, EnergyManager.GetMaxEnergy(leader));
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        PrepareTutorials();
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.OnEnergyUpdate += HandleOnEnergyUpdate;
            EnergyManager.pInstance.OnEnergyRefillCountdown += OnEnergyRefillCountdown;
            SetVisible(_EnergyTimerWidget, false);
        }
        if (CharacterInventoryManager.pInstance != null && Battles.GameManager.pGameMode == Battles.GameMode.NORMAL)
        {
            CharacterInventoryManager.pInstance.SetupLeaderForEnergy();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.OnEnergyUpdate -= HandleOnEnergyUpdate;
            EnergyManager.pInstance.OnEnergyRefillCountdown -= OnEnergyRefillCountdown;
        }
    }
}
