namespace Brindlemoor.Characters;

/// <summary>A character that was drawn.</summary>
public record SummonData(int ItemID);

/// <summary>The place where characters are drawn.</summary>
public class UiCharacterSummon : Screens.PlaceScreen
{
    /// <summary>The summon that is to be revealed.</summary>
    public SummonData? pSummon { get; private set; }

    public void TriggerSummon(SummonData summon) => pSummon = summon;
}
