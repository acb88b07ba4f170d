using System.Linq;
using Veltrix.Message;

namespace Brindlemoor.Events;

/// <summary>Reports to the server which messages the player has read. They stay hidden even if the report is sent late.</summary>
public sealed class ReadLetters() : OutboxKind<ReadLetters.Letter, Confirmation>("readLetters")
{
    /// <summary>Ids that were already reported; messages loaded before that still include them.</summary>
    private readonly HashSet<int> mReported = [];

    public static ReadLetters Kind { get; } = new();

    protected override string pFamilyURL => WebService.mMessagingURL;

    public static void Add(MessageInfo message)
    {
        if (message.UserMessageQueueID is { } id)
        {
            Kind.Add(new Letter(id));
        }
    }

    public static bool Contains(MessageInfo message) =>
        message.UserMessageQueueID is { } id && (Kind.mReported.Contains(id) || Kind.pCalls.Any(call => call.pContent.ID == id));

    protected override ServiceRequest CreateRequest(Letter content) => MessageService.NewSaveRequest(content.ID, isNew: false, isDeleted: true);

    protected override void OnResponse(Letter content, Confirmation response, bool isRepeated) => mReported.Add(content.ID);

    protected override void Reset()
    {
        base.Reset();
        mReported.Clear();
    }

    public sealed record Letter(int ID);
}
