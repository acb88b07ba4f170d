namespace Veltrix.Web;

/// <summary>
/// A call that counts once on its occasion. The device keeps the last one of each name for the signed-in user: after a lost
/// answer or a closed game it is sent as it was, and gets its first answer.
/// </summary>
public sealed class OccasionCall
{
    private readonly string mNote;
    private readonly Kept mKept;

    private OccasionCall(string note, Kept kept, bool isRepeated) => (mNote, mKept, pIsRepeated) = (note, kept, isRepeated);

    public string pOccasion => mKept.Occasion;

    /// <summary>It was sent before: nobody knows whether it was counted when the player's things were read.</summary>
    public bool pIsRepeated { get; }

    /// <summary>The call that is kept under a name.</summary>
    public static OccasionCall? Find(string name) => KeptNote.Read<Kept>(NoteOf(name)) is { } kept ? new OccasionCall(NoteOf(name), kept, isRepeated: true) : null;

    /// <summary>The call of an occasion, made anew unless it is kept.</summary>
    public static OccasionCall For(string name, string occasion, Func<ServiceRequest> make) =>
        Find(name) is { } kept && kept.pOccasion == occasion ? kept : new OccasionCall(NoteOf(name), new Kept(occasion, KeptCall.Of(make())), isRepeated: false);

    public static void Forget(string name) => KeptNote.Remove(NoteOf(name));

    public void Send<T>(string familyURL, ServiceEventHandler callback)
    {
        KeptNote.Write(mNote, mKept);
        mKept.Call.Send<T>(familyURL, pIsRepeated, () => KeptNote.Remove(mNote), callback);
    }

    private static string NoteOf(string name) => name + "/" + UserInfo.pInstance?.UserID;

    private sealed record Kept(string Occasion, KeptCall Call);
}
