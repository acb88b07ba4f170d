using System.Text.Json;

namespace Veltrix.Web;

/// <summary>
/// Calls that must count once, and of which each stands alone. The device notes them for the signed-in player until they are
/// answered: without an answer a call goes out again as it was, also in a later game. What the calls are about is up to their
/// kinds, which the table of subjects lists.
/// </summary>
public static class Outbox
{
    private const string NOTE = "outbox/";

    /// <summary>Most calls that can wait for their note are answered sooner than they could be written down.</summary>
    private const float SECONDS_UNTIL_NOTED = 0.5f;

    /// <summary>The kinds whose open calls are in memory; the others stand in the note only.</summary>
    private static readonly List<OutboxKind> mRead = [];

    /// <summary>The open calls by the names of their kinds.</summary>
    private static Dictionary<string, JsonElement>? mNote;

    private static float? mNoteAt;

    private static string pNoteName => NOTE + UserInfo.pInstance?.UserID;

    /// <summary>Goes on with all calls that are still to be answered.</summary>
    public static void Resume()
    {
        foreach (Subject subject in GameUtilities.pSubjects)
        {
            subject.Calls?.Resume();
        }
    }

    /// <summary>Writes down what has waited for a while, or all of it.</summary>
    public static void Note(bool all)
    {
        if (mNote is null || !(all ? mNoteAt is not null : Runtime.Current.Time.UnscaledNow > mNoteAt))
        {
            return;
        }
        mNoteAt = null;
        foreach (OutboxKind kind in mRead)
        {
            if (kind.Write() is { } calls)
            {
                mNote[kind.pName] = calls;
            }
            else
            {
                mNote.Remove(kind.pName);
            }
        }
        if (mNote.Count == 0)
        {
            KeptNote.Remove(pNoteName);
        }
        else
        {
            KeptNote.Write(pNoteName, mNote);
        }
    }

    /// <summary>Forgets the player; the note stays on the device.</summary>
    public static void Reset()
    {
        Note(all: true);
        mRead.ForEach(static kind => kind.Reset());
        mRead.Clear();
        mNote = null;
        mNoteAt = null;
    }

    /// <summary>What the note has of a kind.</summary>
    internal static T? Read<T>(OutboxKind kind) where T : class
    {
        mNote ??= KeptNote.Read<Dictionary<string, JsonElement>>(pNoteName) ?? [];
        mRead.Add(kind);
        try
        {
            return mNote.TryGetValue(kind.pName, out JsonElement calls) ? calls.Deserialize<T>() : null;
        }
        catch (JsonException failure)
        {
            VlxDebug.LogError($"The open calls of {kind.pName} can't be read: {failure.Message}");
            return null;
        }
    }

    internal static void NoteSoon() => mNoteAt ??= Runtime.Current.Time.UnscaledNow + SECONDS_UNTIL_NOTED;
}
