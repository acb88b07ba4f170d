using Backend.State;
using Veltrix.Message;

namespace Backend.Accounts;

/// <summary>The messages that wait for users, stored in the XML form that the game reads.</summary>
public static class MessageQueue
{
    public static void CreateTables(StateStore state) => state.Upgrade(
        "messages",
        $"""
        CREATE TABLE message (
            id INTEGER PRIMARY KEY AUTOINCREMENT, user TEXT NOT NULL, record TEXT NOT NULL, isNew INTEGER NOT NULL DEFAULT 1,
            isDeleted INTEGER NOT NULL DEFAULT 0)
        """,
        $"CREATE INDEX messageOfUser ON message (user)");

    public static void Add(StateStore state, Guid user, MessageInfo message) =>
        state.Execute($"INSERT INTO message (user, record) VALUES ({user.ToString()}, {Services.XmlRecords.WriteText(message)})");

    /// <summary>Returns a user's unread messages, oldest first, and on request the read and the deleted ones.</summary>
    public static ArrayOfMessageInfo GetMessages(StateStore state, Guid user, bool withOld, bool withDeleted) => new()
    {
        MessageInfo = [.. state.Query<MessageInfo?>(
            $"SELECT id, record FROM message WHERE user = {user.ToString()} AND (isNew OR {withOld}) AND (NOT isDeleted OR {withDeleted}) ORDER BY id",
            static row =>
            {
                var message = Services.XmlRecords.ReadStored<MessageInfo>(row.GetString(1));
                message?.UserMessageQueueID = row.GetInt32(0);
                return message;
            }).OfType<MessageInfo>()],
    };

    /// <summary>Returns the user to whom a message was sent, or null if there is no such message.</summary>
    public static Guid? FindOwner(StateStore state, int message) =>
        state.QueryValue<string>($"SELECT user FROM message WHERE id = {message}") is { } user ? Guid.Parse(user) : null;

    public static void SetFlags(StateStore state, int message, bool isNew, bool isDeleted) =>
        state.Execute($"UPDATE message SET isNew = {isNew}, isDeleted = {isDeleted} WHERE id = {message}");
}
