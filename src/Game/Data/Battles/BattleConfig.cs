namespace Brindlemoor.Battles;

/// <summary>Who and what the player takes into a battle.</summary>
public class BattleConfig
{
    /// <summary>The first is the leader.</summary>
    public List<CharacterData> _PartyMembers = [];
    /// <summary>Another player's leader that helps.</summary>
    public CharacterData? _AdditionalMember;
    public List<PowerUp>? _SelectedPowerUps;
    /// <summary>The player who lends the ally, where the game suggested them.</summary>
    public SuggestFriendListResult? mSuggestFriend;
}
