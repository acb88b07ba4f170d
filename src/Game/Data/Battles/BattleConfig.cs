namespace Brindlemoor.Battles;

/// <summary>The characters and power-ups that the player takes into a battle.</summary>
public class BattleConfig
{
    /// <summary>The first member is the leader.</summary>
    public List<CharacterData> _PartyMembers = [];
    /// <summary>The ally: a story character, or the creature that leads another player's party.</summary>
    public CharacterData? _AdditionalMember;
    public List<PowerUp>? _SelectedPowerUps;
    /// <summary>The player who owns the ally, if it is a suggested player; otherwise null.</summary>
    public SuggestFriendListResult? mSuggestFriend;
}
