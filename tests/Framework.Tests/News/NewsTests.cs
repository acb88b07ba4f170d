/*
 * Checks which news messages are shown, in what order, and how their read and deleted marks are
 * kept in the user's pair data. The stage's clock is set to Now, so that start, end and pin dates
 * can be placed exactly on their limits. Open builds a message that runs from a day before to a
 * day after Now, and the tests vary only what matters to them.
 */
using Veltrix.News;

namespace Framework.Tests.News;

public sealed class NewsTests : IDisposable
{
    private static readonly DateTime Now = new(2026, 4, 3, 12, 0, 0);

    private readonly AccountStage stage = new(Now);

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Pinned_messages_come_first_and_then_the_important_ones()
    {
        Veltrix.News.News news = CreateNews(
            Open(1, priority: 2),
            Open(2, priority: 1, pinnedUntil: Now.AddDays(1)),
            Open(3, priority: 1),
            Open(4, priority: 2, pinnedUntil: Now),
            new Message { _ID = 5, _StartDate = Now, _EndDate = Now.AddDays(1) },
            new Message { _ID = 6, _StartDate = Now.AddDays(-1), _EndDate = Now });
        // Message 2 leads because its pin is still running, while the pin of 4 ends exactly at Now
        // and no longer counts. The rest go by ascending priority number. Messages 5 and 6 are
        // missing, since one that starts or ends exactly at Now is not open.
        Assert.Equal([2, 3, 1, 4], news.GetSortedMessageList().Select(static message => message._ID));
    }

    [Fact]
    public void Read_and_deleted_messages_are_remembered()
    {
        stage.Services.Responses["GetKeyValuePair"] = static _ => """
            <Pairs>
              <Pair><PairKey>NewsMessage_2</PairKey><PairValue>{"_IsRead":true,"_IsDeleted":true}</PairValue></Pair>
              <Pair><PairKey>NewsMessage_3</PairKey><PairValue>{</PairValue></Pair>
            </Pairs>
            """;
        Veltrix.News.News news = CreateNews(Open(1), Open(2), Open(3));
        // Subscribing comes before Init, so the news hears of the loaded state.
        news.SubscribeToUserState();
        UserState.Init();
        stage.WaitForResponses();
        // Message 3 stays active because its broken value "{" is treated as having no state.
        Assert.Equal([1, 3], news.GetActiveMessages().Select(static message => message._ID));
        Assert.Equal("""{"_IsRead":false,"_IsDeleted":false}""", UserState.pPairData!.GetValue("NewsMessage_1"));
        Assert.Single(stage.Sent);

        news._Messages[0].SetMessageAsRead();
        news._Messages[0].SetMessageAsRead();
        stage.WaitForResponses();
        // The first entry is the save made after loading; marking the message as read twice adds
        // just one more.
        Assert.Equal("""NewsMessage_1={"_IsRead":true,"_IsDeleted":false}""", Assert.Single(stage.Sent[1..]));
        news._Messages[0].SetMessageAsDeleted();
        Assert.False(news._Messages[0].IsActive());
    }

    private static Veltrix.News.News CreateNews(params List<Message> messages) => new() { _Messages = messages };

    private static Message Open(int id, int priority = 0, DateTime? pinnedUntil = null) => new()
    {
        _ID = id,
        _Priority = priority,
        _StartDate = Now.AddDays(-1),
        _EndDate = Now.AddDays(1),
        _IsPinned = pinnedUntil is not null,
        _PinStartDate = Now.AddDays(-1),
        _PinEndDate = pinnedUntil ?? Now,
    };
}
