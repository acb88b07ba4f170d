namespace Veltrix.Content.Util;

/// <summary>A small dictionary whose keys are the numbers that <see cref="Key.Get"/> makes from names. Enumeration starts with the newest entry.</summary>
public class Dict : IEnumerable
{
    private Entry? mEntryList;

    /// <summary>The newest entry, head of a linked list.</summary>
    public Entry? EntryList
    {
        get => mEntryList;
        set => mEntryList = value;
    }

    /// <summary>The value of a key, or null. Setting the value of an existing key keeps its position.</summary>
    public object? this[uint inKey]
    {
        get => FindEntry(inKey)?.Value;
        set
        {
            if (FindEntry(inKey) is { } entry)
            {
                entry.Value = value;
            }
            else
            {
                AddEntry(inKey, value);
            }
        }
    }

    public bool ContainsKey(uint inKey) => FindEntry(inKey) is not null;

    public bool TryGetValue(uint inKey, out object? outValue)
    {
        Entry? entry = FindEntry(inKey);
        outValue = entry?.Value;
        return entry is not null;
    }

    public bool Remove(uint inKey)
    {
        Entry? previous = null;
        for (Entry? entry = mEntryList; entry is not null; previous = entry, entry = entry.Next)
        {
            if (entry.Key != inKey)
            {
                continue;
            }
            if (previous is null)
            {
                mEntryList = entry.Next;
            }
            else
            {
                previous.Next = entry.Next;
            }
            return true;
        }
        return false;
    }

    public void Clear() => mEntryList = null;

    public virtual IEnumerator GetEnumerator() => new Enumerator(mEntryList);

    internal Entry? FindEntry(uint inKey)
    {
        Entry? entry = mEntryList;
        while (entry is not null && entry.Key != inKey)
        {
            entry = entry.Next;
        }
        return entry;
    }

    internal Entry AddEntry(uint inKey, object? inValue) => mEntryList = new Entry(inKey, inValue, mEntryList);

    public class Entry(uint inKey, object? inValue, Entry? inNext)
    {
        private uint mKey = inKey;
        private object? mValue = inValue;
        private Entry? mNext = inNext;

        public Entry() : this(Invalid.ID, null, null)
        {
        }

        public uint Key
        {
            get => mKey;
            set => mKey = value;
        }

        public object? Value
        {
            get => mValue;
            set => mValue = value;
        }

        /// <summary>The next older entry, or null.</summary>
        public Entry? Next
        {
            get => mNext;
            set => mNext = value;
        }
    }

    public class Enumerator(Entry? inEntryList) : IEnumerator
    {
        private readonly Entry? mEntryList = inEntryList;
        private Entry? mCurrent;

        public object? Current => mCurrent;

        public bool MoveNext()
        {
            mCurrent = mCurrent is null ? mEntryList : mCurrent.Next;
            return mCurrent is not null;
        }

        public void Reset() => mCurrent = null;
    }
}
