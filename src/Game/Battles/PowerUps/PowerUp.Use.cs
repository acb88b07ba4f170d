namespace Brindlemoor.Battles;

// The use of a power-up, from the tap on it until it is used or cancelled.
public abstract partial class PowerUp
{
    private static UiPowerUp? pMenu => GameManager.pInstance == null ? null : GameManager.pInstance._UiPowerUp;

    private static bool pIsPlayerTurn => BattleManager.pInstance != null && BattleManager.pInstance.pBattle.Guard.IsPlayerTurn;

    /// <summary>Whether the player can confirm the power-up now.</summary>
    public abstract bool Ready();

    /// <summary>Starts the power-up, or raises <see cref="Invalid"/> if it cannot start. Has no effect outside the player's turn.</summary>
    public void Initialize()
    {
        if (!pIsPlayerTurn)
        {
            return;
        }
        bool isValid = Valid();
        if (isValid)
        {
            // The power-up may be started already. Its handlers must not be called twice.
            ListenToButtons(false);
            ListenToButtons(true);
            Initiated?.Invoke(this);
        }
        else
        {
            Invalid?.Invoke(this);
        }
        Begin(isValid);
        if (isValid)
        {
            NotifyReadyChanged();
        }
    }

    /// <summary>Uses up the power-up and raises <see cref="Used"/>, at which a free power-up ends the turn. Only then is it applied.</summary>
    public void Use()
    {
        if (!_Free)
        {
            int remaining = pQuantity - 1;
            CommonInventoryData.pInstance.RemoveItem(_Id, updateServer: true);
            mQuantity = remaining;
        }
        ListenToButtons(false);
        Used?.Invoke(this);
        Apply();
        End();
    }

    /// <summary>Whether the power-up can start now.</summary>
    protected virtual bool Valid() => true;

    /// <summary>Prepares the player's choice. Also called if the power-up cannot start.</summary>
    protected virtual void Begin(bool isValid)
    {
    }

    protected abstract void Apply();

    /// <summary>Clears the player's choice.</summary>
    protected virtual void End()
    {
    }

    /// <summary>Returns a warning if using the power-up now would be a waste, otherwise null.</summary>
    protected virtual LocaleString? GetWasteWarning() => null;

    protected void NotifyReadyChanged() => UpdateReady?.Invoke(Ready());

    protected override void OnDestroyed()
    {
        ListenToButtons(false);
        End();
    }

    private void OnConfirm()
    {
        if (!pIsPlayerTurn)
        {
            OnCancel();
        }
        else if (GetWasteWarning() is { } warning)
        {
            GameUtilities.ShowMessage(warning.GetLocalizedString());
        }
        else
        {
            Use();
        }
    }

    private void OnCancel()
    {
        ListenToButtons(false);
        Cancelled?.Invoke(this);
        End();
    }

    private void ListenToButtons(bool isListening)
    {
        UiPowerUp? menu = pMenu;
        if (menu == null)
        {
            return;
        }
        if (isListening)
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
