using Veltrix.Message;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the player's letters (messages on the server) one after another in one dialog. Each is marked as read when the player clicks OK.</summary>
public class UserNotifyRewardNotification : UserNotifyBrm
{
    public LocaleString _TitleText = new("Reward");

    private List<MessageInfo> mMessages = [];
    /// <summary>Number of messages shown so far, including the current one.</summary>
    private int mMessageCount;
    private UIGenericDB? mGenericDB;

    /// <summary>Called by the dialog's OK button. Marks the current message as read and shows the next one.</summary>
    public void ShowMessage()
    {
        if (mMessageCount > 0)
        {
            ReadLetters.Add(mMessages[mMessageCount - 1]);
        }
        if (mMessageCount < mMessages.Count)
        {
            MessageInfo message = mMessages[mMessageCount++];
            Show((message.MemberMessage ?? "").Replace("{}", message.Data));
            return;
        }
        if (mGenericDB != null)
        {
            mGenericDB.Destroy();
        }
        OnWaitEnd();
    }

    protected override void OnWaitBeginImpl()
    {
        // A player who hasn't completed the tutorials gets the messages later.
        mMessages = pIsInMainHub && UserMessage.pInstance != null && AreTutorialsCompleted()
            ? UserMessage.pInstance.GetMessageByType(MessageInfoType.Notification) ?? []
            : [];
        mMessages.RemoveAll(ReadLetters.Contains);
        mMessageCount = 0;
        ShowMessage();
    }

    private void Show(string text)
    {
        if (mGenericDB != null)
        {
            mGenericDB.SetText(text, interactive: false);
            return;
        }
        HideGear();
        mGenericDB = GameUtilities.DisplayGenericDB("PfUiGenericDB", text, _TitleText.GetLocalizedString(), Owner, nameof(ShowMessage), destroyOnClick: false);
        if (mGenericDB == null)
        {
            OnWaitEnd();
        }
    }
}
