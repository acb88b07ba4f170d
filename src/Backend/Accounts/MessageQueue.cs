using Backend.State;
using Veltrix.Message;

namespace Backend.Accounts;

/// <summary>The messages that wait for users. They are kept as the game reads them.</summary>
public static class MessageQueue
{
    public static void Prepare(StateStore state) => state.Upgrade(
        "messages",
        $"CREATE TABLE message (id INTEGER PRIMARY KEY AUTOINCREMENT, user TEXT NOT NULL, record TEXT NOT NULL, isNew INTEGER NOT NULL DEFAULT 1, isDeleted INTEGER NOT NULL DEFAULT 0)",
        $"CREATE INDEX messageOfUser ON message (user)");

    public static void Add(StateStore state, Guid user, MessageInfo message) =>
        state.Execute($"INSERT INTO message (user, record) VALUES ({user.ToString()}, {Services.XmlRecords.WriteText(message)})");

    /// <summary>A user's messages, the oldest first: those that it has not read, and others when wanted.</summary>
    public static ArrayOfMessageInfo Of(StateStore state, Guid user, bool withOld, bool withDeleted) => new()
    {
        MessageInfo = [.. state.Query<MessageInfo?>(
            $"SELECT id, record FROM message WHERE user = {user.ToString()} AND (isNew OR {withOld}) AND (NOT isDeleted OR {withDeleted}) ORDER BY id",
            static row =>
            {
                var message = Services.XmlRecords.ReadKept<MessageInfo>(row.GetString(1));
                message?.UserMessageQueueID = row.GetInt32(0);
                return message;
            }).OfType<MessageInfo>()],
    };

    /// <summary>The user for whom a message waits; none when there is no such message.</summary>
    public static Guid? OwnerOf(StateStore state, int message) =>
        state.Value<string>($"SELECT user FROM message WHERE id = {message}") is { } user ? Guid.Parse(user) : null;

    public static void Mark(StateStore state, int message, bool isNew, bool isDeleted) =>
        state.Execute($"UPDATE message SET isNew = {isNew}, isDeleted = {isDeleted} WHERE id = {message}");
}
