using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Message;

namespace Backend.Accounts;

/// <summary>A letter from the forest for every player who comes back: it is sent once, on the first day after the one on which the player came.</summary>
internal sealed class WelcomeLetter
{
    private readonly MessageInfo letter;

    public WelcomeLetter(ServiceRoutes routes)
    {
        MessageQueue.Prepare(routes.State);
        routes.State.Upgrade("welcomeLetters", $"CREATE TABLE welcomeLetter (user TEXT PRIMARY KEY) WITHOUT ROWID");
        letter = ServerTable.Read<MessageInfo>(routes.Options, nameof(WelcomeLetter));
    }

    public void SendWhenDue(StateStore state, Guid player, DateTimeOffset now)
    {
        var made = DateTimeOffset.FromUnixTimeSeconds(state.Value<long>($"SELECT made FROM child WHERE id = {player.ToString()}"));
        // An earlier day is another one, too: whoever came while the clock was ahead doesn't wait until then.
        if (letter.MemberMessage is not null && GameDay.Of(now) != GameDay.Of(made) && state.Execute($"INSERT OR IGNORE INTO welcomeLetter VALUES ({player.ToString()})") > 0)
        {
            MessageQueue.Add(state, player, letter);
        }
    }
}
