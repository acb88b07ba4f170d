namespace Veltrix.Message;

/// <summary>
/// Loads the messages in the logged-in user's queue and sorts them. Its object is named "PfCheckUserMessages"; other code sends it
/// "ForceUserMessageUpdate" when there is a new message.
/// </summary>
public partial class UserMessage : VlxBehaviour
{
    private const string USER_NAME_TAG = "{{UserName}}";

    /// <summary>Seconds between two requests for an expected message.</summary>
    private const float SECONDS_BETWEEN_REQUESTS = 2f;

    private const int NO_TYPE = -1;

    public bool _FetchOnAwake = true;

    private static UserMessage? mInstance;
    private static bool mIsReady = true;

    /// <summary>Type of the message that is expected; the queue is requested again until it arrives.</summary>
    private int mMessageTypeWanted = NO_TYPE;
    private float mForceUpdateTime;
    private bool mAddParentMessages;

    /// <summary>Identifies the latest request; messages from an earlier one are ignored, because they would be added twice.</summary>
    private object? mLatestRequest;

    public static UserMessage? pInstance => mInstance;

    /// <summary>Whether no request is running. After a failed one the lists are empty.</summary>
    public static bool pIsReady => mIsReady;

    /// <summary>The messages by their type.</summary>
    public Dictionary<int, List<MessageInfo>> pMessages { get; } = [];

    /// <summary>Lists that other code stores here, by message type.</summary>
    public Dictionary<int, List<MessageInfo>> pStoredMessages { get; } = [];

    /// <summary>Messages to show to the player at once.</summary>
    public List<MessageInfo> pAlerts { get; } = [];

    public void FetchUserMessages()
    {
        pMessages.Clear();
        pAlerts.Clear();
        pStoredMessages.Clear();
        mLatestRequest = new object();
        // The parent's messages are added after this response.
        mAddParentMessages = false;
        MessageService.GetUserMessageQueue(showOldMessages: false, showDeletedMessages: false, ServiceEventHandler, mLatestRequest);
    }

    /// <summary>Reloads the messages, unless they are being loaded already.</summary>
    public void ForceUserMessageUpdate()
    {
        if (mIsReady)
        {
            mIsReady = false;
            FetchUserMessages();
        }
    }

    /// <summary>Reloads the messages repeatedly, until one of this type has arrived.</summary>
    public void ForceUserMessageUpdate(int messageTypeWanted, SceneObject? go)
    {
        mMessageTypeWanted = messageTypeWanted;
        ForceUserMessageUpdate();
    }

    /// <summary>Removes and returns the messages of a type; null if there are none.</summary>
    public List<MessageInfo>? GetMessageByType(int inType) => pMessages.Remove(inType, out List<MessageInfo>? messages) ? messages : null;

    public List<MessageInfo>? GetStoredMessages(int messageType) => pStoredMessages.GetValueOrDefault(messageType);

    public void SetStoredMessage(int messageType, List<MessageInfo> messages) => pStoredMessages[messageType] = messages;

    /// <summary>Marks a message as read or deleted on the server.</summary>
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
        // The parent's queue can only be changed with the parent's token.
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
            // The response will be ignored, so no scene may wait for it.
            mIsReady = true;
        }
        base.OnDestroyed();
    }

    private void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || mInstance != this || inUserData != mLatestRequest)
        {
            return;
        }
        mIsReady = true;
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("WEB SERVICE CALL GET_USER_MESSAGE_QUEUE FAILED!!!", 0);
            return;
        }
        mForceUpdateTime = SECONDS_BETWEEN_REQUESTS;
        mAddParentMessages = true;
        if (inObject is ArrayOfMessageInfo { MessageInfo: not null } messages)
        {
            AddMessages(messages, inParentMessages: false);
        }
    }

    /// <summary>Adds the messages in the parent account's queue as soon as they are loaded.</summary>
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
