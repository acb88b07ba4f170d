namespace Veltrix.Content.Util;

/// <summary>Steps through records, of which it only knows how many there are.</summary>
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
