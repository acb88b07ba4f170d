using Veltrix.Message;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the messages that wait for the player, one after another in one dialog. Each counts as read with its OK.</summary>
public class UserNotifyRewardNotification : UserNotifyBrm
{
    public LocaleString _TitleText = new("Reward");

    private List<MessageInfo> mMessages = [];
    private int mMessageCount;
    private UIGenericDB? mGenericDB;

    /// <summary>The dialog's message: the player has read what it shows.</summary>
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
        // Whoever is still learning gets them later.
        mMessages = pIsAtHome && UserMessage.pInstance != null && AreTutorialsCompleted() ? UserMessage.pInstance.GetMessageByType(MessageInfoType.Notification) ?? [] : [];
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
