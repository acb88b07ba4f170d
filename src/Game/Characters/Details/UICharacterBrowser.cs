using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Base class of screens on which the player can open the details of characters. The screen is hidden while details are shown.</summary>
public abstract class UICharacterBrowser : UI
{
    private UICharacterDetails? mUICharacterDetails;
    private bool mIsGearShown;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ShowGear(false);
        UICharacterDetails.OnHandleClose -= OnCardClosed;
    }

    protected void ShowCharacter(CharacterData character, bool isEnemy = false)
    {
        if (CharacterTrainingManager.pInstance != null)
        {
            CharacterTrainingManager.pInstance.LoadCharacterCard(character, isEnemy, OnCardLoaded);
        }
    }

    /// <summary>Shows or hides the loading gear. A gear that another screen has shown is not hidden.</summary>
    protected void ShowGear(bool show)
    {
        if (show != mIsGearShown)
        {
            mIsGearShown = show;
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
    }

    private void OnCardLoaded(UICharacterDetails? details)
    {
        if (details == null || this == null)
        {
            UICharacterDetails.ResetDisplayOptions();
            return;
        }
        UICharacterDetails.OnHandleClose += OnCardClosed;
        mUICharacterDetails = details;
        details.SetExclusive();
        pVisible = false;
    }

    private void OnCardClosed()
    {
        UICharacterDetails.OnHandleClose -= OnCardClosed;
        if (mUICharacterDetails != null)
        {
            mUICharacterDetails.RemoveExclusive();
        }
        mUICharacterDetails = null;
        pVisible = true;
    }
}
