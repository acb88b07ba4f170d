namespace Veltrix.Content.Util;

public partial class Table
{
    /// <summary>A list with a default value for new elements. Holds a column, or one record's values in an array field.</summary>
    public class TypedArray<T> : List<T?>, IArrayUntyped
    {
        private static readonly DataType mType = TypeConvert.GetType(typeof(T));

        private T? mDefault;

        public TypedArray()
        {
        }

        public TypedArray(T? inDefault) => mDefault = inDefault;

        public T? pDefault
        {
            get => mDefault;
            set => mDefault = value;
        }

        public int SizeOf() => Count;

        public DataType ElementType() => mType;

        public int AddElement()
        {
            Add(CloneElement(mDefault));
            return Count - 1;
        }

        public void CopyElement(IArrayUntyped inArray, int inSrcIdx, int inDestIdx)
        {
            if (inArray is TypedArray<T> source)
            {
                this[inDestIdx] = CloneElement(source[inSrcIdx]);
            }
        }

        public object? GetElementAt(int inIdx) => inIdx >= 0 && inIdx < Count ? this[inIdx] : null;

        public void RemoveElementAt(int inIdx) => RemoveAt(inIdx);

        public IArrayUntyped CloneEmpty() => new TypedArray<T>(mDefault);

        public object Clone()
        {
            var copy = new TypedArray<T>(mDefault) { Capacity = Count };
            copy.AddRange(ConvertAll(CloneElement));
            return copy;
        }

        public T? CloneElement(T? inElement)
        {
            if (inElement is null || typeof(T).IsValueType)
            {
                return inElement;
            }
            return inElement is ICloneable element
                ? (T)element.Clone()
                : throw new NotSupportedException($"A {inElement.GetType().Name} can't be copied.");
        }

        public override string ToString() => $"[{string.Join(",", ConvertAll(element => FormatValue(element)))}]";
    }
}
