using System.Linq;
using System.Text.Json;

namespace Veltrix.Web;

/// <summary>Calls of one kind in the <see cref="Outbox"/>.</summary>
/// <param name="name">Names them in what the device keeps, so it must stay the same.</param>
public abstract class OutboxKind(string name)
{
    public string pName => name;

    internal abstract void Resume();

    internal abstract JsonElement? Write();

    protected internal abstract void Reset();
}

/// <summary>Says how calls of one kind are written and what their answers mean. They go out one after another.</summary>
/// <typeparam name="TContent">What a call is about: a record that can be stored.</typeparam>
public abstract class OutboxKind<TContent, TAnswer>(string name) : OutboxKind(name)
    where TContent : class
    where TAnswer : class
{
    private List<Call>? mOpen;
    private bool mIsSending;

    /// <summary>When a call can go out.</summary>
    protected enum Turn
    {
        NOW,

        /// <summary>Something that it needs is not there yet.</summary>
        LATER,

        /// <summary>It is pointless by now, and is forgotten.</summary>
        NEVER,
    }

    /// <summary>The calls that are still to be answered.</summary>
    public IReadOnlyList<Call> pCalls => pOpen;

    protected abstract string pFamilyURL { get; }

    /// <summary>Calls of which dozens come in a minute are written down a moment later, if they are not answered by then.</summary>
    protected virtual bool pIsNotedLater => false;

    /// <summary>Empty while nobody is signed in, and not kept then: the next player has a note of their own.</summary>
    private List<Call> pOpen => UserInfo.pInstance is null ? [] : mOpen ??=
        [.. (Outbox.Read<Stored[]>(this) ?? []).Select(stored => new Call(this, stored.Content) { Kept = stored.Call })];

    /// <summary>Adds a call, and sends it when its turn has come.</summary>
    public Call Add(TContent content)
    {
        var call = new Call(this, content);
        Sign(call);
        pOpen.Add(call);
        Outbox.NoteSoon();
        if (!pIsNotedLater)
        {
            Outbox.Note(all: true);
        }
        Resume();
        return call;
    }

    /// <summary>Writes the call: at first, and anew when the services have refused it, since then they have done nothing.</summary>
    protected abstract ServiceRequest Write(TContent content);

    /// <summary>Asked before a call is sent.</summary>
    protected virtual Turn GetTurn(TContent content) => Turn.NOW;

    /// <summary>Counts in this game what the services have done, or learns that they won't.</summary>
    /// <param name="isRepeated">The call went out before, perhaps in an earlier game: what was read of the player since may have it in it.</param>
    protected abstract void OnAnswered(TContent content, TAnswer answer, bool isRepeated);

    /// <summary>Nothing more can be sent for now.</summary>
    protected virtual void OnPaused()
    {
    }

    internal sealed override void Resume()
    {
        for (int i = 0; i < pOpen.Count && !mIsSending;)
        {
            Call call = pOpen[i];
            Turn turn = GetTurn(call.pContent);
            if (turn == Turn.NOW)
            {
                Send(call, pOpen);
                return;
            }
            if (turn == Turn.NEVER)
            {
                pOpen.RemoveAt(i);
                Outbox.NoteSoon();
            }
            else
            {
                i++;
            }
            call.Tell(null);
        }
    }

    internal sealed override JsonElement? Write() =>
        mOpen is { Count: > 0 } ? JsonSerializer.SerializeToElement(mOpen.Select(static call => new Stored(call.pContent, call.Kept!))) : null;

    protected internal override void Reset()
    {
        mOpen = null;
        mIsSending = false;
    }

    private void Sign(Call call)
    {
        call.Kept = KeptCall.Of(Write(call.pContent));
        call.IsNew = true;
    }

    private void Send(Call call, List<Call> open)
    {
        mIsSending = true;
        bool isRepeated = !call.IsNew;
        call.IsNew = false;
        bool isRefused = false;
        call.Kept!.Send<TAnswer>(pFamilyURL, isRepeated, () => isRefused = true, (_, serviceEvent, _, result, _) =>
        {
            if (!serviceEvent.IsFinal() || open != mOpen)
            {
                // Not over yet, or another player's.
                return;
            }
            mIsSending = false;
            open.Remove(call);
            Outbox.NoteSoon();
            var answer = result as TAnswer;
            if (answer is not null)
            {
                OnAnswered(call.pContent, answer, isRepeated);
            }
            else
            {
                // The next try begins with another one: this one may be refused for good.
                open.Add(call);
                if (isRefused)
                {
                    Sign(call);
                }
            }
            call.Tell(answer);
            if (answer is not null || (isRefused && isRepeated) || open.Exists(static other => other.pIsAwaited))
            {
                // A repeated call is refused when its session has ended since.
                Resume();
            }
            if (!mIsSending)
            {
                OnPaused();
            }
        });
    }

    /// <summary>One call, from when it was added until it is answered.</summary>
    public sealed class Call
    {
        private readonly OutboxKind<TContent, TAnswer> mKind;
        private Action<TAnswer?>? mThen;

        internal Call(OutboxKind<TContent, TAnswer> kind, TContent content) => (mKind, pContent) = (kind, content);

        public TContent pContent { get; }

        /// <summary>What the services have said.</summary>
        public TAnswer? pAnswer { get; private set; }

        internal KeptCall? Kept { get; set; }

        /// <summary>It was never sent as it is.</summary>
        internal bool IsNew { get; set; }

        internal bool pIsAwaited => mThen is not null;

        /// <summary>
        /// For whoever waits for the answer: hears it, or none when this try has brought none. The call stays open then; whoever
        /// tries again asks this same one.
        /// </summary>
        public void Ask(Action<TAnswer?> then)
        {
            if (!mKind.pOpen.Remove(this))
            {
                then(pAnswer);
                return;
            }
            mKind.pOpen.Insert(0, this);
            mThen += then;
            mKind.Resume();
        }

        internal void Tell(TAnswer? answer)
        {
            pAnswer = answer;
            Action<TAnswer?>? then = mThen;
            mThen = null;
            then?.Invoke(answer);
        }
    }

    private sealed record Stored(TContent Content, KeptCall Call);
}
