/*
 * Keeps a tree, a container and, in the base class, a position, and passes them to the tree's
 * record methods on each read. Nothing that is read is cached, so a cursor sees later changes to
 * the table. A copied cursor shares the tree and container but moves on its own.
 */
namespace Veltrix.Content.Util;

public partial class Data
{
    /// <summary>A cursor on a record of a container's table.</summary>
    public class Record(Data inData, Container? inContainer, int inRecordIdx) : RecordCursor(inRecordIdx)
    {
        private readonly Data mData = inData;
        private readonly Container? mContainer = inContainer;

        /// <summary>Starts before the first record; <see cref="Next"/> moves to it.</summary>
        public Record(Data inData, Container? inContainer) : this(inData, inContainer, Invalid.INDEX)
        {
        }

        public Record(Record inRecord) : this(inRecord.mData, inRecord.mContainer, inRecord.pIndex)
        {
        }

        public Data pData => mData;

        public Container? pContainer => mContainer;

        public object? this[string inKeyName] => GetValue(inKeyName);

        /// <summary>
        /// Moves the operand itself and returns it, so after b = a++ both variables refer to the
        /// same, already moved cursor.
        /// </summary>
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

        public object? GetValue(string inKeyName) => mData.GetValue(mContainer, inKeyName, pIndex);

        /// <summary>
        /// At Invalid.INDEX this reads the container's own value of that name, while the untyped
        /// GetValue returns null and sets ERROR_OUT_OF_RANGE.
        /// </summary>
        public T? GetValue<T>(string inKeyName) => mData.GetValue<T>(mContainer, inKeyName, pIndex);

        public bool HasKey(string inKeyName) => mData.HasKey(mContainer, inKeyName);

        public int GetArraySize(string inKeyName) => mData.GetArrayElementCount(mContainer, inKeyName, pIndex);

        public T? GetArrayElementValue<T>(string inKeyName, int inArrayIdx) => mData.GetArrayElementValue<T>(mContainer, inKeyName, pIndex, inArrayIdx);

        protected override int CountRecords() => mData.GetRecordCount(mContainer);
    }
}
