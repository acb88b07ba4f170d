/*
 * Pairs the cards with the pet kinds from SanctuaryData at the start, then turns a tap on a card
 * into an egg request. During the request the screen stays open but locked under a loading gear,
 * and the request's callback dismisses it.
 */
using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>Lets the player choose the kind of pet that hatches from the egg.</summary>
public class UiPetChoice : UI
{
    public List<PetKindCard> _Cards = [];

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
        SanctuaryPetTypeInfo[] kinds = SanctuaryData.pPetTypes;
        // Cards and kinds are matched by index: with five cards and three kinds, cards 3 and 4 are
        // hidden. Kinds beyond the last card aren't shown.
        for (int i = 0; i < _Cards.Count; i++)
        {
            _Cards[i].pVisible = i < kinds.Length;
            if (i < kinds.Length)
            {
                _Cards[i].Show(kinds[i]);
            }
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Dismiss();
        }
        else if (widget is PetKindCard { pKind: { } kind })
        {
            pState = WidgetState.NOT_INTERACTIVE;
            UICursorManager.ShowExclusiveLoadingGear(true);
            Hatchery.RequestEgg(kind, () =>
            {
                UICursorManager.ShowExclusiveLoadingGear(false);
                // The screen may be gone when the callback runs, so the gear is removed before
                // this check.
                if (this != null)
                {
                    Dismiss();
                }
            });
        }
    }
}
