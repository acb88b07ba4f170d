namespace Brindlemoor.Characters;

/// <summary>A character that has already been drawn: the token that was used, the character's inventory entry and its item.</summary>
public record SummonData(ItemData SummonToken, int CharacterUserItemId, int CharacterItemId);
