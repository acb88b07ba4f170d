namespace Brindlemoor.Characters;

/// <summary>A character that was drawn: by which token, and its entry in the inventory.</summary>
public record SummonData(ItemData SummonToken, int CharacterUserItemId, int CharacterItemId);

/// <summary>The place where characters are drawn.</summary>
public class UiCharacterSummon : Screens.PlaceScreen
{
    /// <summary>The summon that is to be revealed.</summary>
    public SummonData? pSummon { get; private set; }

    public void TriggerSummon(SummonData summon) => pSummon = summon;
}
