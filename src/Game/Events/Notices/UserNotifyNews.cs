using NewsMessage = Veltrix.News.Message;

namespace Brindlemoor.Events;

/// <summary>Shows the pinned news that the player has not read, one after another.</summary>
public class UserNotifyNews : UserNotifyBrm
{
    private Queue<NewsMessage> mNewsMessages = [];

    protected override void OnWaitBeginImpl()
    {
        List<NewsMessage> news = GameData.pInstance != null && GameData.pInstance._News != null && AreTutorialsCompleted() ? GameData.pInstance._News.GetSortedMessageList() : [];
        mNewsMessages = new(news.FindAll(static message => message._IsPinned && message.GetMessageStatus() is not { _IsRead: true }));
        ShowNext();
    }

    private void ShowNext()
    {
        if (!mNewsMessages.TryDequeue(out NewsMessage? message))
        {
            OnWaitEnd();
            return;
        }
        Open(() => UINewsMessagePopup.LoadNewsMessage(message), static end => UINewsMessagePopup.OnExit += end, static end => UINewsMessagePopup.OnExit -= end, then: ShowNext);
    }
}
