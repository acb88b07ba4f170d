namespace Brindlemoor.Battles;

/// <summary>The characters and power-ups that the player takes into a battle.</summary>
public class BattleConfig
{
    /// <summary>The first member is the leader.</summary>
    public List<CharacterData> _PartyMembers = [];
    /// <summary>Another player's leader who helps in the battle.</summary>
    public CharacterData? _AdditionalMember;
    public List<PowerUp>? _SelectedPowerUps;
    /// <summary>The player who lends the additional member, if the game suggested that player; otherwise null.</summary>
    public SuggestFriendListResult? mSuggestFriend;
}
