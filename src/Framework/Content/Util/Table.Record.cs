using System.Linq;

namespace Veltrix.Content.Util;

public partial class Table
{
    /// <summary>Points at a record of a table. It holds no values: all of them are the table's.</summary>
    public class Record(Table inTable, int inRecordIdx)
    {
        private readonly Table mTable = inTable;
        private int mRecordIdx = inRecordIdx;

        /// <summary>Points before the first record: <see cref="Next"/> leads there.</summary>
        public Record(Table inTable) : this(inTable, Invalid.INDEX)
        {
        }

        public Record(Record inRecord) : this(inRecord.mTable, inRecord.mRecordIdx)
        {
        }

        public Table pTable => mTable;

        public int pIndex => mRecordIdx;

        public object? this[int inFieldIdx] => mTable.HasField(inFieldIdx) ? mTable.mFieldList[inFieldIdx].GetElementAt(mRecordIdx) : null;

        public object? this[object inFieldUserData] => this[mTable.GetFieldIndex(inFieldUserData)];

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

        public bool Exists() => mTable.HasRecord(mRecordIdx);

        public bool Next()
        {
            if (mRecordIdx < mTable.mRecordCount)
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

        public Status Remove() => mTable.RemoveRecord(mRecordIdx);

        public Status Copy(Record inRecord) => mTable.CopyRecord(inRecord, mRecordIdx);

        public int GetFieldCount() => mTable.GetFieldCount();

        public DataType GetFieldType(int inFieldIdx) => mTable.GetFieldType(inFieldIdx);

        public T? GetValue<T>(int inFieldIdx) => mTable.GetValue<T>(inFieldIdx, mRecordIdx);

        public Status SetValue<T>(int inFieldIdx, T? inValue) => mTable.SetValue(inFieldIdx, mRecordIdx, inValue);

        public int GetArraySize(int inFieldIdx) => mTable.GetArraySize(inFieldIdx, mRecordIdx);

        public T?[]? GetArray<T>(int inFieldIdx) => mTable.GetArray<T>(inFieldIdx, mRecordIdx);

        public T? GetArrayElementValue<T>(int inFieldIdx, int inArrayIdx) => mTable.GetArrayElementValue<T>(inFieldIdx, mRecordIdx, inArrayIdx);

        public Status SetArrayElementValue<T>(int inFieldIdx, int inArrayIdx, T? inValue) =>
            mTable.SetArrayElementValue(inFieldIdx, mRecordIdx, inArrayIdx, inValue);

        public override string ToString() =>
            $"rec:{mRecordIdx}[{string.Join(",", mTable.mFieldList.Select(field => TextOf(field.GetElementAt(mRecordIdx))))}]";
    }

    /// <summary>Leads through the records with one pointer, which moves on with each step.</summary>
    public class Enumerator(Table inTable) : IEnumerator
    {
        private Record mRecord = new(inTable);

        public object Current => mRecord;

        public bool MoveNext() => mRecord.Next();

        public void Reset() => mRecord = new Record(inTable);
    }
}
