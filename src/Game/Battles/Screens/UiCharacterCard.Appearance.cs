/*
 * Keeps the look of a card in step with its fighter. ShowPortrait starts loading the image, and
 * OnFrame hides the loading gear once that has ended. Subscribe connects the card to its fighter's
 * events, after which health changes update the bar, while death and revival share OnLifeChanged.
 */
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class UiCharacterCard
{
    protected override void OnFrame()
    {
        base.OnFrame();
        if (mBundleitemData is { pIsEnded: true } && _LoadingGear != null && _LoadingGear.IsActive)
        {
            _LoadingGear.IsActive = false;
        }
    }

    protected override void OnDestroyed()
    {
        Unsubscribe();
        base.OnDestroyed();
    }

    private static void SetSpriteAndColor(UIWidget? widget, Sprite? sprite, Color color)
    {
        // A missing sprite leaves the colour unchanged too, so the old image is not tinted for
        // another element.
        if (widget != null && sprite != null)
        {
            widget.pSprite = sprite;
            widget.pColor = color;
        }
    }

    private void ShowPortrait()
    {
        if (_Card != null)
        {
            mBundleitemData = CharacterInfo.SetImage(_Card, pCharacter!.pCharacterData.GetCardIconName() ?? "");
        }
        if (_LoadingGear != null)
        {
            // No load handle means that there is nothing to wait for, so the gear is hidden at
            // once.
            _LoadingGear.IsActive = mBundleitemData is not null;
        }
    }

    private void ShowElement()
    {
        if (GameData.pInstance == null)
        {
            return;
        }
        ElementType element = pCharacter!.pCharacterData.pElementType;
        SetSpriteAndColor(_ProfileBackground, GameData.pInstance.GetCharacterBackgroundSprite(element), pElementColor);
        SetSpriteAndColor(_Border, GameData.pInstance.GetCharacterElementBorderSprite(element), pElementColor);
        SetSpriteAndColor(_Element, GameData.pInstance.GetCharacterElementIconSprite(element), Color.White);
    }

    private void Subscribe()
    {
        pCharacter!.SpecialChangedEvent += UpdateSpecial;
        pCharacter.StatChangedEvent += OnStatChanged;
        pCharacter.ReviveEvent += OnLifeChanged;
        // Death is a static event raised for any fighter, which is why OnDeath compares the
        // fighter with its own.
        Character.Death += OnDeath;
    }

    private void Unsubscribe()
    {
        // Outside the null check because the static event does not depend on the fighter. Removing
        // a handler that was not added does nothing.
        Character.Death -= OnDeath;
        if (pCharacter != null)
        {
            pCharacter.SpecialChangedEvent -= UpdateSpecial;
            pCharacter.StatChangedEvent -= OnStatChanged;
            pCharacter.ReviveEvent -= OnLifeChanged;
        }
    }

    private void OnStatChanged(StatType stat, float change)
    {
        if (stat == StatType.HEALTH)
        {
            SetHealthBarAmount();
        }
    }

    private void OnDeath(Character character)
    {
        if (character == pCharacter)
        {
            OnLifeChanged();
        }
    }

    private void OnLifeChanged()
    {
        if (_Countdown != null)
        {
            // Runs for both directions: the countdown is disabled for a dead fighter and enabled
            // again after a revival.
            _Countdown.pState = pCharacter!.pIsDead ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
        UpdateMask();
        UpdateSpecial();
    }
}
