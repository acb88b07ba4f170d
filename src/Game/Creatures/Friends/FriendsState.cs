using Brindlemoor.Creatures;

namespace Brindlemoor.GameFlow;

/// <summary>The player's friends.</summary>
public class FriendsState : TabbedState
{
    public string _UIFriendsPath = "";
}
