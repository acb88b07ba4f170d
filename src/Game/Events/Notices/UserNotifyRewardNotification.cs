using Veltrix.Message;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the player's letters (messages on the server) one after another in one dialog. Each is marked as read when the player clicks OK.</summary>
public class UserNotifyRewardNotification : UserNotifyBrm
{
    public LocaleString _TitleText = new("Reward");

    /// <summary>How long OK is ignored after the next letter has replaced one, so that a double tap doesn't close both.</summary>
    private const float DOUBLE_TAP_SECONDS = 0.4f;

    private List<MessageInfo> mMessages = [];
    /// <summary>Number of messages shown so far, including the current one.</summary>
    private int mMessageCount;

    /// <summary>When a letter last replaced another in the open dialog.</summary>
    private float mChangeTime;
    private UIGenericDB? mGenericDB;

    /// <summary>Called by the dialog's OK button. Marks the current message as read and shows the next one.</summary>
    public void ShowMessage()
    {
        if (mMessageCount > 0)
        {
            if (Runtime.Current.Time.UnscaledNow - mChangeTime < DOUBLE_TAP_SECONDS)
            {
                return;
            }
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
        mMessages = pIsInMainHub && UserMessage.pInstance != null ? UserMessage.pInstance.GetMessageByType(MessageInfoType.Notification) ?? [] : [];
        mMessages.RemoveAll(ReadLetters.Contains);
        mMessageCount = 0;
        ShowMessage();
    }

    private void Show(string text)
    {
        if (mGenericDB != null)
        {
            mChangeTime = Runtime.Current.Time.UnscaledNow;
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
