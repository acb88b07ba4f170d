using System.Linq;
using System.Text.Json;

namespace Veltrix.Web;

/// <summary>A kind of call in the <see cref="Outbox"/>.</summary>
/// <param name="name">Identifies the kind in the stored data, so it must never change.</param>
public abstract class OutboxKind(string name)
{
    public string pName => name;

    internal abstract void Resume();

    internal abstract JsonElement? SerializePendingCalls();

    protected internal abstract void Reset();
}

/// <summary>Defines how calls of a kind are created and what their responses mean. The calls are sent one after another.</summary>
/// <typeparam name="TContent">The content of a call: a record that can be stored.</typeparam>
public abstract class OutboxKind<TContent, TResponse>(string name) : OutboxKind(name)
    where TContent : class
    where TResponse : class
{
    private List<Call>? mPending;
    private bool mIsSending;

    /// <summary>When a call can be sent.</summary>
    protected enum SendTime
    {
        NOW,

        /// <summary>Something that it needs is not available yet.</summary>
        LATER,

        /// <summary>It has become pointless and is dropped.</summary>
        NEVER,
    }

    /// <summary>The unanswered calls.</summary>
    public IReadOnlyList<Call> pCalls => pPending;

    protected abstract string pFamilyURL { get; }

    /// <summary>Whether calls are only stored after a moment, if they are not answered by then; for kinds with dozens of calls a minute.</summary>
    protected virtual bool pIsStoredLater => false;

    /// <summary>The unanswered calls. Empty while nobody is logged in, and not cached then, because the next player has other ones.</summary>
    private List<Call> pPending => UserInfo.pInstance is null ? [] : mPending ??=
        [.. (Outbox.Read<Stored[]>(this) ?? []).Select(stored => new Call(this, stored.Content) { SignedCall = stored.Call })];

    /// <summary>Adds a call. It is sent at once, or after the calls that are already waiting.</summary>
    public Call Add(TContent content)
    {
        var call = new Call(this, content);
        Sign(call);
        pPending.Add(call);
        Outbox.StoreSoon();
        if (!pIsStoredLater)
        {
            Outbox.Store(all: true);
        }
        Resume();
        return call;
    }

    /// <summary>Creates the request for a call: at first, and again after a refusal, because the server has done nothing then.</summary>
    protected abstract ServiceRequest CreateRequest(TContent content);

    /// <summary>Returns whether a call can be sent now; called before each try.</summary>
    protected virtual SendTime GetSendTime(TContent content) => SendTime.NOW;

    /// <summary>Applies the result of a call to the game. The response may also say that the server won't carry out the call.</summary>
    /// <param name="isRepeated">
    /// Whether the call was sent before, perhaps before a restart, so that the loaded player data may already include its result.
    /// </param>
    protected abstract void OnResponse(TContent content, TResponse response, bool isRepeated);

    /// <summary>Called when nothing more can be sent for now.</summary>
    protected virtual void OnPaused()
    {
    }

    internal sealed override void Resume()
    {
        for (int i = 0; i < pPending.Count && !mIsSending;)
        {
            Call call = pPending[i];
            SendTime sendTime = GetSendTime(call.pContent);
            if (sendTime == SendTime.NOW)
            {
                Send(call, pPending);
                return;
            }
            if (sendTime == SendTime.NEVER)
            {
                pPending.RemoveAt(i);
                Outbox.StoreSoon();
            }
            else
            {
                i++;
            }
            call.SetResponse(null);
        }
    }

    internal sealed override JsonElement? SerializePendingCalls() =>
        mPending is { Count: > 0 } ? JsonSerializer.SerializeToElement(mPending.Select(static call => new Stored(call.pContent, call.SignedCall!))) : null;

    protected internal override void Reset()
    {
        mPending = null;
        mIsSending = false;
    }

    private void Sign(Call call)
    {
        call.SignedCall = StoredCall.From(CreateRequest(call.pContent));
        call.IsNew = true;
    }

    private void Send(Call call, List<Call> pendingCalls)
    {
        mIsSending = true;
        bool isRepeated = !call.IsNew;
        call.IsNew = false;
        bool isRefused = false;
        call.SignedCall!.Send<TResponse>(pFamilyURL, isRepeated, () => isRefused = true, (_, serviceEvent, _, result, _) =>
        {
            if (!serviceEvent.IsFinal() || pendingCalls != mPending)
            {
                // Not the final event, or a call of another player.
                return;
            }
            mIsSending = false;
            pendingCalls.Remove(call);
            Outbox.StoreSoon();
            var response = result as TResponse;
            if (response is not null)
            {
                OnResponse(call.pContent, response, isRepeated);
            }
            else
            {
                // It moves to the end of the list, because it may be refused for good; the next try begins with another call.
                pendingCalls.Add(call);
                if (isRefused)
                {
                    Sign(call);
                }
            }
            call.SetResponse(response);
            if (response is not null || (isRefused && isRepeated) || pendingCalls.Exists(static pendingCall => pendingCall.pIsAwaited))
            {
                // Continues at once after a success and while a caller waits. Also after the refusal of a repeated call: it was
                // refused because its session has ended since, and is now signed again.
                Resume();
            }
            if (!mIsSending)
            {
                OnPaused();
            }
        });
    }

    /// <summary>A call, from its creation until it is answered.</summary>
    public sealed class Call
    {
        private readonly OutboxKind<TContent, TResponse> mKind;
        private Action<TResponse?>? mCallback;

        internal Call(OutboxKind<TContent, TResponse> kind, TContent content) => (mKind, pContent) = (kind, content);

        public TContent pContent { get; }

        /// <summary>The server's response; null until there is one.</summary>
        public TResponse? pResponse { get; private set; }

        internal StoredCall? SignedCall { get; set; }

        /// <summary>Whether it was never sent in its current form.</summary>
        internal bool IsNew { get; set; }

        internal bool pIsAwaited => mCallback is not null;

        /// <summary>
        /// Sends the call before all others and passes the response to <paramref name="then"/>; null if there was none. The call then
        /// stays unanswered, and this method can be called again.
        /// </summary>
        public void SendFirst(Action<TResponse?> then)
        {
            if (!mKind.pPending.Remove(this))
            {
                then(pResponse);
                return;
            }
            mKind.pPending.Insert(0, this);
            mCallback += then;
            mKind.Resume();
        }

        internal void SetResponse(TResponse? response)
        {
            pResponse = response;
            Action<TResponse?>? then = mCallback;
            mCallback = null;
            then?.Invoke(response);
        }
    }

    private sealed record Stored(TContent Content, StoredCall Call);
}
