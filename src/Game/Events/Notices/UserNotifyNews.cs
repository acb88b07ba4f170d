/*
 * Queues the messages once per wait, then ShowNext runs again after each popup closes until the
 * queue is empty and the wait ends.
 */
using NewsMessage = Veltrix.News.Message;

namespace Brindlemoor.Events;

/// <summary>Shows the pinned news that the player has not read, one after another.</summary>
public class UserNotifyNews : UserNotifyBrm
{
    private Queue<NewsMessage> mNewsMessages = [];

    protected override void OnWaitBeginImpl()
    {
        mNewsMessages = new(AreTutorialsCompleted() ? GameData.GetNews().FindAll(static message => message._IsPinned && message.IsUnread()) : []);
        ShowNext();
    }

    private void ShowNext()
    {
        if (!mNewsMessages.TryDequeue(out NewsMessage? message))
        {
            OnWaitEnd();
            return;
        }
        // Passing ShowNext replaces the default OnWaitEnd: with two messages it runs three times,
        // and the third run ends the notice.
        Open(
            () => UINewsMessagePopup.LoadNewsMessage(message),
            static end => UINewsMessagePopup.OnExit += end,
            static end => UINewsMessagePopup.OnExit -= end,
            then: ShowNext);
    }
}
