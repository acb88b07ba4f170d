using System.Linq;

namespace Veltrix.Content.Util;

public partial class Table
{
    /// <summary>A cursor on one record of a table. The values themselves stay in the table.</summary>
    public class Record(Table inTable, int inRecordIdx) : RecordCursor(inRecordIdx)
    {
        private readonly Table mTable = inTable;

        /// <summary>Starts before the first record; <see cref="Next"/> moves to it.</summary>
        public Record(Table inTable) : this(inTable, Invalid.INDEX)
        {
        }

        public Record(Record inRecord) : this(inRecord.mTable, inRecord.pIndex)
        {
        }

        public Table pTable => mTable;

        public object? this[int inFieldIdx] => mTable.HasField(inFieldIdx) ? mTable.mFieldList[inFieldIdx].GetElementAt(pIndex) : null;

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

        public Status Remove() => mTable.RemoveRecord(pIndex);

        public Status Copy(Record inRecord) => mTable.CopyRecord(inRecord, pIndex);

        public int GetFieldCount() => mTable.GetFieldCount();

        public DataType GetFieldType(int inFieldIdx) => mTable.GetFieldType(inFieldIdx);

        public T? GetValue<T>(int inFieldIdx) => mTable.GetValue<T>(inFieldIdx, pIndex);

        public Status SetValue<T>(int inFieldIdx, T? inValue) => mTable.SetValue(inFieldIdx, pIndex, inValue);

        public int GetArraySize(int inFieldIdx) => mTable.GetArraySize(inFieldIdx, pIndex);

        public T?[]? GetArray<T>(int inFieldIdx) => mTable.GetArray<T>(inFieldIdx, pIndex);

        public T? GetArrayElementValue<T>(int inFieldIdx, int inArrayIdx) => mTable.GetArrayElementValue<T>(inFieldIdx, pIndex, inArrayIdx);

        public Status SetArrayElementValue<T>(int inFieldIdx, int inArrayIdx, T? inValue) =>
            mTable.SetArrayElementValue(inFieldIdx, pIndex, inArrayIdx, inValue);

        public override string ToString() =>
            $"rec:{pIndex}[{string.Join(",", mTable.mFieldList.Select(field => FormatValue(field.GetElementAt(pIndex))))}]";

        protected override int CountRecords() => mTable.mRecordCount;
    }

    /// <summary>Enumerates the records. All steps return the same record object, which moves on each time.</summary>
    public class Enumerator(Table inTable) : IEnumerator
    {
        private Record mRecord = new(inTable);

        public object Current => mRecord;

        public bool MoveNext() => mRecord.Next();

        public void Reset() => mRecord = new Record(inTable);
    }
}
