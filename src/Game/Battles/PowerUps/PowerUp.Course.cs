namespace Brindlemoor.Battles;

// From the tap on a power-up until it is used or given up.
public abstract partial class PowerUp
{
    private static UiPowerUp? pMenu => GameManager.pInstance == null ? null : GameManager.pInstance._UiPowerUp;

    private static bool pIsPlayerTurn => BattleManager.pInstance != null && BattleManager.pInstance.pBattle.Guard.IsPlayerTurn;

    /// <summary>Whether it could be confirmed now.</summary>
    public abstract bool Ready();

    /// <summary>Starts the power-up, in the player's turn only.</summary>
    public void Initialize()
    {
        if (!pIsPlayerTurn)
        {
            return;
        }
        bool isValid = Valid();
        if (isValid)
        {
            Listen(false);
            Listen(true);
            Initiated?.Invoke(this);
        }
        else
        {
            Invalid?.Invoke(this);
        }
        Begin(isValid);
        if (isValid)
        {
            ShowReady();
        }
    }

    /// <summary>Spends the power-up; it works when everyone has heard of it, and a free one has ended the turn.</summary>
    public void Use()
    {
        if (!_Free)
        {
            int left = pQuantity - 1;
            CommonInventoryData.pInstance.RemoveItem(_Id, updateServer: true);
            mQuantity = left;
        }
        Listen(false);
        Used?.Invoke(this);
        Apply();
        End();
    }

    /// <summary>Whether it can start now.</summary>
    protected virtual bool Valid() => true;

    /// <summary>Prepares the player's choice; called also when the power-up can't start.</summary>
    protected virtual void Begin(bool isValid)
    {
    }

    protected abstract void Apply();

    /// <summary>Forgets the player's choice.</summary>
    protected virtual void End()
    {
    }

    /// <summary>What speaks against a use that would be wasted; none where nothing does.</summary>
    protected virtual LocaleString? Objection() => null;

    protected void ShowReady() => UpdateReady?.Invoke(Ready());

    protected override void OnDestroyed()
    {
        Listen(false);
        End();
    }

    private void OnConfirm()
    {
        if (!pIsPlayerTurn)
        {
            OnCancel();
        }
        else if (Objection() is { } objection)
        {
            GameUtilities.ShowMessage(objection.GetLocalizedString());
        }
        else
        {
            Use();
        }
    }

    private void OnCancel()
    {
        Listen(false);
        Cancelled?.Invoke(this);
        End();
    }

    private void Listen(bool on)
    {
        UiPowerUp? menu = pMenu;
        if (menu == null)
        {
            return;
        }
        if (on)
        {
            menu.ConfirmClicked += OnConfirm;
            menu.CancelClicked += OnCancel;
        }
        else
        {
            menu.ConfirmClicked -= OnConfirm;
            menu.CancelClicked -= OnCancel;
        }
    }
}
