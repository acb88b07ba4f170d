/*
 * Opens a character card through CharacterTrainingManager and hides this screen once the card has
 * loaded. From then on the screen listens to the static close event of UICharacterDetails, which
 * makes it visible again and gives up the card's exclusive state.
 */
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>A screen whose characters can be looked at: it steps back while one of them is shown.</summary>
public abstract class UICharacterAlbum : UI
{
    private UICharacterDetails? mUICharacterDetails;
    private bool mHasGear;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ShowGear(false);
        // The event is static and would otherwise keep a reference to this destroyed screen.
        // Removing a handler that was not added does nothing.
        UICharacterDetails.OnHandleClose -= OnCardClosed;
    }

    protected void ShowCharacter(CharacterData character, bool isEnemy = false)
    {
        if (CharacterTrainingManager.pInstance != null)
        {
            CharacterTrainingManager.pInstance.LoadCharacterCard(character, isEnemy, OnCardLoaded);
        }
    }

    /// <summary>Hides only the gear that this screen has shown.</summary>
    protected void ShowGear(bool show)
    {
        if (show != mHasGear)
        {
            mHasGear = show;
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
    }

    private void OnCardLoaded(UICharacterDetails? details)
    {
        // Loading ends in a callback, so this screen may be gone by then. In that case, or without
        // a card, it neither subscribes nor hides.
        if (details == null || this == null)
        {
            UICharacterDetails.ForgetAlbum();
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
