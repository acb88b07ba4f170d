namespace Brindlemoor.Characters;

/// <summary>Everybody of an element whom the player has ever had, by their items.</summary>
public class CharacterCodex
{
    public ElementType _ElementType;
    public List<int> _ItemIds = [];
}

/// <summary>An achievement for collecting characters of a rarity; <see cref="RarityType.ANY"/> counts all.</summary>
public class RarityAchievement
{
    public RarityType _RarityType;
    public AchievementType _AchievementType;
    public int _TaskGroupId;
}
