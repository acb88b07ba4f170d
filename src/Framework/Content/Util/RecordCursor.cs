namespace Veltrix.Content.Util;

/// <summary>Base of cursors that step through records by index.</summary>
public abstract class RecordCursor(int inRecordIdx)
{
    private int mRecordIdx = inRecordIdx;

    public int pIndex => mRecordIdx;

    public bool Exists() => mRecordIdx >= 0 && mRecordIdx < CountRecords();

    public bool Next()
    {
        if (mRecordIdx < CountRecords())
        {
            mRecordIdx++;
        }
        return Exists();
    }

    public bool Previous()
    {
        if (mRecordIdx >= 0)
        {
            mRecordIdx--;
        }
        return Exists();
    }

    protected abstract int CountRecords();
}
