namespace Veltrix.Content.Util;

public partial class Data
{
    /// <summary>Points at a record of a container's table.</summary>
    public class Record(Data inData, Container? inContainer, int inRecordIdx)
    {
        private readonly Data mData = inData;
        private readonly Container? mContainer = inContainer;
        private int mRecordIdx = inRecordIdx;

        /// <summary>Points before the first record: <see cref="Next"/> leads there.</summary>
        public Record(Data inData, Container? inContainer) : this(inData, inContainer, Invalid.INDEX)
        {
        }

        public Record(Record inRecord) : this(inRecord.mData, inRecord.mContainer, inRecord.mRecordIdx)
        {
        }

        public Data pData => mData;

        public Container? pContainer => mContainer;

        public int pIndex => mRecordIdx;

        public object? this[string inKeyName] => GetValue(inKeyName);

        public static Record operator ++(Record inRecord)
        {
            inRecord.Next();
            return inRecord;
        }

        public static Record operator --(Record inRecord)
        {
            inRecord.Previous();
            return inRecord;
        }

        public bool Exists() => mRecordIdx >= 0 && mRecordIdx < mData.GetRecordCount(mContainer);

        public bool Next()
        {
            if (mRecordIdx < mData.GetRecordCount(mContainer))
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

        public object? GetValue(string inKeyName) => mData.GetValue(mContainer, inKeyName, mRecordIdx);

        public T? GetValue<T>(string inKeyName) => mData.GetValue<T>(mContainer, inKeyName, mRecordIdx);

        public bool HasKey(string inKeyName) => mData.HasKey(mContainer, inKeyName);

        public int GetArraySize(string inKeyName) => mData.GetArrayElementCount(mContainer, inKeyName, mRecordIdx);

        public T? GetArrayElementValue<T>(string inKeyName, int inArrayIdx) => mData.GetArrayElementValue<T>(mContainer, inKeyName, mRecordIdx, inArrayIdx);
    }
}
