/*
 * Copies one record field by field from a table of this tree into a table of the target tree.
 * After the checks, the target table is grown, and each source field is matched to a target field,
 * which is added if it is missing. CopyRecord stores the result as the last status of the tree it
 * is called on, not of the target.
 */
namespace Veltrix.Content.Util;

// Copies records from one tree to another.
public partial class Data
{
    public Status CopyRecord(Container? inSrcContainer, int inSrcRecordIdx, Data inDstData, Container? inDstContainer, int inDstRecordIdx) =>
        mLastStatus = Copy(inSrcContainer, inSrcRecordIdx, inDstData, inDstContainer, inDstRecordIdx);

    private Status Copy(Container? inSrcContainer, int inSrcRecordIdx, Data inDstData, Container? inDstContainer, int inDstRecordIdx)
    {
        if (mReadOnly || inDstData.mReadOnly)
        {
            return Status.ERROR_INVALID_OPERATION;
        }
        Container source = ResolveContainer(inSrcContainer);
        if (source.pTable is not { } sourceTable)
        {
            return Status.ERROR_NOT_FOUND;
        }
        Container target = inDstContainer ?? inDstData;
        Table targetTable = GetOrAddTable(target);
        if (inSrcRecordIdx < 0 || inSrcRecordIdx >= sourceTable.GetRecordCount() || inDstRecordIdx < 0)
        {
            return Status.ERROR_OUT_OF_RANGE;
        }
        // The target container decides how fields are matched: by name if it has a strings
        // dictionary, otherwise by key. Names must then come from the source, so a source without
        // the dictionary is refused.
        bool hasFieldNames = target.ContainsKey(mStrings);
        if (hasFieldNames && !source.ContainsKey(mStrings))
        {
            return Status.ERROR_PARAMS;
        }
        targetTable.GrowTo(inDstRecordIdx);
        for (int i = 0; i < sourceTable.GetFieldCount(); i++)
        {
            object? userData = sourceTable.GetFieldUserData(i);
            var name = userData as string;
            // A field named "hp" gives Key.Get("hp"), while a field that is already bound to a key
            // uses that key directly.
            uint key = name is null ? userData as uint? ?? 0 : Key.Get(name);
            int field = targetTable.GetFieldIndex(hasFieldNames ? name : key);
            field = field >= 0 ? field : AddColumn(target, sourceTable.pFieldList[i].CloneEmpty(), key, hasFieldNames ? name : null);
            targetTable.CopyElement(sourceTable, i, inSrcRecordIdx, field, inDstRecordIdx);
        }
        return Status.NO_ERROR;
    }
}
