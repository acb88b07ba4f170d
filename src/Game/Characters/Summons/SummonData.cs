namespace Brindlemoor.Characters;

/// <summary>A character that was drawn already: by which token, and its entry in the inventory.</summary>
public record SummonData(ItemData SummonToken, int CharacterUserItemId, int CharacterItemId);
