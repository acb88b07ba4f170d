using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Message;

namespace Backend.Accounts;

/// <summary>A message that every player gets once, at the first login on another day than the one on which the account was created.</summary>
internal sealed class WelcomeLetter
{
    private readonly MessageInfo letter;

    public WelcomeLetter(ServiceRoutes routes)
    {
        MessageQueue.CreateTables(routes.State);
        routes.State.Upgrade("welcomeLetters", $"CREATE TABLE welcomeLetter (user TEXT PRIMARY KEY) WITHOUT ROWID");
        letter = ServerTable.Read<MessageInfo>(routes.Options, nameof(WelcomeLetter));
    }

    public void SendIfDue(StateStore state, Guid player, DateTimeOffset now)
    {
        var creationTime = DateTimeOffset.FromUnixTimeSeconds(state.QueryValue<long>($"SELECT made FROM child WHERE id = {player.ToString()}"));
        // An earlier day counts, too: the account may have been created while the clock was ahead.
        if (letter.MemberMessage is not null
            && GameDay.GetNumber(now) != GameDay.GetNumber(creationTime)
            && state.Execute($"INSERT OR IGNORE INTO welcomeLetter VALUES ({player.ToString()})") > 0)
        {
            MessageQueue.Add(state, player, letter);
        }
    }
}
