namespace Brindlemoor.Characters;

/// <summary>Item IDs of all characters of one element that the player has ever had.</summary>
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
