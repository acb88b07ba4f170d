namespace Veltrix.Message;

/// <summary>
/// Fetches the messages that wait for the signed-in user and sorts them; its object is named "PfCheckUserMessages". Whoever
/// learns that there is a new message sends it "ForceUserMessageUpdate".
/// </summary>
public partial class UserMessage : VlxBehaviour
{
    private const string USER_NAME_TAG = "{{UserName}}";

    /// <summary>The seconds between two looks for an awaited message.</summary>
    private const float NEXT_LOOK = 2f;

    private const int ANY_TYPE = -1;

    public bool _FetchOnAwake = true;

    private static UserMessage? mInstance;
    private static bool mIsReady = true;

    private int mMessageTypeWanted = ANY_TYPE;
    private float mForceUpdateTime;
    private bool mAddParentMessages;

    /// <summary>The latest fetch; what an earlier one brings would be filed twice.</summary>
    private object? mFetch;

    public static UserMessage? pInstance => mInstance;

    /// <summary>No fetch is under way; it may have failed, and the lists are empty then.</summary>
    public static bool pIsReady => mIsReady;

    /// <summary>The messages by their type.</summary>
    public Dictionary<int, List<MessageInfo>> pMessages { get; } = [];

    /// <summary>Lists that others keep here, by type.</summary>
    public Dictionary<int, List<MessageInfo>> pStoredMessages { get; } = [];

    /// <summary>Messages that the player is to see at once.</summary>
    public List<MessageInfo> pAlerts { get; } = [];

    public void FetchUserMessages()
    {
        pMessages.Clear();
        pAlerts.Clear();
        pStoredMessages.Clear();
        mFetch = new object();
        // The parent's messages join when this answer has come.
        mAddParentMessages = false;
        MessageService.GetUserMessageQueue(showOldMessages: false, showDeletedMessages: false, ServiceEventHandler, mFetch);
    }

    /// <summary>Fetches anew, unless that is just being done.</summary>
    public void ForceUserMessageUpdate()
    {
        if (mIsReady)
        {
            mIsReady = false;
            FetchUserMessages();
        }
    }

    /// <summary>Fetches again and again, until a message of the type has come.</summary>
    public void ForceUserMessageUpdate(int messageTypeWanted, SceneObject? go)
    {
        mMessageTypeWanted = messageTypeWanted;
        ForceUserMessageUpdate();
    }

    /// <summary>Takes the messages of a type out of the queue; none when there are none.</summary>
    public List<MessageInfo>? GetMessageByType(int inType) => pMessages.Remove(inType, out List<MessageInfo>? messages) ? messages : null;

    public List<MessageInfo>? GetStoredMessages(int messageType) => pStoredMessages.GetValueOrDefault(messageType);

    public void SetStoredMessage(int messageType, List<MessageInfo> messages) => pStoredMessages[messageType] = messages;

    /// <summary>Tells the server that a message was read or is to be deleted.</summary>
    public void SaveMessage(MessageInfo inMessageInfo, bool inDelete)
    {
        if (inMessageInfo.UserMessageQueueID is not { } id)
        {
            return;
        }
        if (!inMessageInfo.ParentMessage)
        {
            MessageService.SaveMessage(id, isNew: false, inDelete, null, null);
            return;
        }
        // The parent's queue opens to the parent's token only.
        string userToken = WebService.pUserToken;
        WebService.SetToken(ProductConfig.pToken);
        MessageService.SaveMessage(id, isNew: false, inDelete, null, null);
        ParentData.pInstance?.RemoveMessage(id);
        WebService.SetToken(userToken);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        mInstance = this;
        mIsReady = !_FetchOnAwake;
        mAddParentMessages = !_FetchOnAwake;
        if (_FetchOnAwake)
        {
            FetchUserMessages();
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mAddParentMessages)
        {
            AddParentMessages();
        }
        if (mMessageTypeWanted >= 0 && mIsReady && mForceUpdateTime > 0f)
        {
            mForceUpdateTime -= Runtime.Current.Time.Delta;
            if (mForceUpdateTime <= 0f)
            {
                ForceUserMessageUpdate();
            }
        }
    }

    protected override void OnDestroyed()
    {
        if (mInstance == this)
        {
            mInstance = null;
            // The answer reaches nobody any more, and no scene is to wait for it.
            mIsReady = true;
        }
        base.OnDestroyed();
    }

    private void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || mInstance != this || inUserData != mFetch)
        {
            return;
        }
        mIsReady = true;
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("WEB SERVICE CALL GET_USER_MESSAGE_QUEUE FAILED!!!", 0);
            return;
        }
        mForceUpdateTime = NEXT_LOOK;
        mAddParentMessages = true;
        if (inObject is ArrayOfMessageInfo { MessageInfo: not null } messages)
        {
            AddMessages(messages, inParentMessages: false);
        }
    }

    /// <summary>Takes over what waits for the parent account, as soon as that is known.</summary>
    private void AddParentMessages()
    {
        if (ParentData.pInstance is not { pUserMessageReady: true } parent)
        {
            return;
        }
        mAddParentMessages = false;
        if (parent.GetMessages is { MessageInfo: not null } messages)
        {
            AddMessages(messages, inParentMessages: true);
            VlxDebug.Log("Parent messages count = " + messages.MessageInfo.Length);
        }
    }
}
