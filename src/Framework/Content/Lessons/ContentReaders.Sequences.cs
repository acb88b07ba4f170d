/*
 * Turns the sequence records of question n into the list of slots that is played. buildSequence
 * gets the items from getRootSeq, sorted by SequenceNum, reverses or shuffles them if the
 * parameters say so, and then clones them once per repetition. getBlankPositions marks places, not
 * items: it is applied after the reordering, so in a reversed sequence blank 1 falls on the item
 * that was last.
 */
using System.Linq;
using Veltrix.Content.Util;

namespace Veltrix.Content;

// Reads sequences in which items are missing.
public static partial class ContentReaders
{
    /// <summary>Returns a sequence as it is played: repeated as often as the length allows, with blanks after the examples.</summary>
    public static List<SeqItem> buildSequence(Data content, int n, int maxSeqLength, string[]? imgSize, string[]? ActorName)
    {
        Data? parameters = content.GetNode("tsContentParams", n);
        List<SeqItem> root = getRootSeq(content, imgSize, ActorName, parameters.GetInt("CPSeqAssetType"), n);
        switch (parameters.GetText("CPSeqDirection"))
        {
            case "SeqBackward":
                root.Reverse();
                break;
            case "SeqRandom":
                root.Shuffle();
                break;
        }
        bool[] blanks = getBlankPositions(content, n, root.Count);
        SeqItem.slotType blank = parameters.GetInt("CPGhostBlanks") == 1 ? SeqItem.slotType.ghost : SeqItem.slotType.blank;
        // Only whole copies are made, as many as fit, but at least one even if it is longer than
        // maxSeqLength. With 3 items, a limit of 10 and 5 repeats, 10 / 3 gives 3 copies, or 9
        // slots. The inner Math.Max avoids a division by zero when there are no items; the result
        // is then empty.
        int copies = Math.Max(1, Math.Min(parameters.GetInt("CPNumRepeats"), maxSeqLength / Math.Max(1, root.Count)));
        int examples = parameters.GetInt("CPNumExamples");
        return [.. Enumerable.Range(0, copies * root.Count).Select(position =>
        {
            int rootIndex = position % root.Count;
            // Each slot needs its own position and display type; the clones still share their
            // images, voices and texts.
            var item = (SeqItem)root[rootIndex].Clone();
            item.pPos = position;
            // The integer division gives the number of the copy. With 3 items and 1 example,
            // positions 0 to 2 are all shown and blanks begin at position 3.
            item.pDisplayType = blanks[rootIndex] && position / root.Count >= examples ? blank : SeqItem.slotType.display;
            return item;
        })];
    }

    /// <summary>Returns the sequence in its original order.</summary>
    public static List<SeqItem> getRootSeq(Data content, string[]? imgSize, string[]? ActorName, int seqAssetType, int n)
    {
        Data? items = content.GetNode("tsSeqItems", n);
        ContentRK key = GetKey(content, n, (uint)n);
        // The sort is stable, so items with the same SequenceNum keep the order of their records.
        return [.. Enumerable.Range(0, items.CountRecords()).Select(index =>
        {
            var area = new DisplayArea();
            SetContent(
                area,
                (AssetType)seqAssetType,
                GetTexts(items, index),
                getImageList(items, index, imgSize),
                getAudioList(items.GetNode("tsVO", index), ActorName));
            return new SeqItem
            {
                pRootPos = items.GetUInt("SequenceNum", index),
                pContentItemID = items.GetUInt("ContentItemID", index),
                pDisplayType = SeqItem.slotType.display,
                pImage = area.pImage,
                pVo = area.pVO,
                pText = area.pText,
                pRK = key,
            };
        }).Order(Comparer<SeqItem>.Create(compareRootPos))];
    }

    public static int compareRootPos(SeqItem p, SeqItem q) => p.pRootPos.CompareTo(q.pRootPos);

    /// <summary>Returns for each position whether its item is missing.</summary>
    public static bool[] getBlankPositions(Data content, int n, int numPositions)
    {
        var isBlank = new bool[numPositions];
        Data? blanks = content.GetNode("tsSeqBlankPos", n);
        for (int blank = 0; blank < blanks.CountRecords(); blank++)
        {
            // SequenceNum counts from 1. A missing number is read as 0 and becomes -1, which is
            // skipped like a place past the end.
            int position = blanks.GetInt("SequenceNum", blank) - 1;
            if (position >= 0 && position < numPositions)
            {
                isBlank[position] = true;
            }
        }
        return isBlank;
    }
}
