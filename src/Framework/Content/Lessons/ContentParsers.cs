/*
 * Turns the containers of a lesson's file into typed content: choice questions, pairs, sequences
 * and named values. Each public method gives Read the container, a limit and the nodes that a
 * record needs, together with a function that builds one item from a record. Read filters the
 * records and runs that function, which takes its data from ContentReaders. Correct answers are
 * read into a list that picking shortens, so the order of calls inside those functions matters.
 */
using System.Linq;
using Veltrix.Content.Util;

namespace Veltrix.Content;

/// <summary>Creates questions from a lesson's file. Incomplete records are left out, so there may be fewer questions than requested.</summary>
public static class ContentParsers
{
    private const string MULTIPLE_CHOICE = "tsMCContent";
    private const string PARAMETERS = "tsContentParams";
    private const string ANSWERS = "tsAnswers";

    public static MCContent GetMCContentTraditional(Data dataFile, int numDistract, int numQuestions, string[]? imgSize, string[]? ActorName)
    {
        var content = new MCContent();
        // The content object must exist before Read is called, because the function below also
        // records in it whether answers were repeated.
        content.pQuestionList = Read(dataFile, MULTIPLE_CHOICE, numQuestions, [PARAMETERS, ANSWERS], (questions, i) =>
        {
            ContentPrompt prompt = ContentReaders.getPromptData(questions, i, imgSize, ActorName);
            List<AnswerItem> correct = ContentReaders.getAnswerItems(questions, true, imgSize, ActorName, i);
            var question = new QuestionItem
            {
                pPrompt = prompt,
                pDisplayArea = ContentReaders.getDisplayArea(questions, i, correct, prompt, imgSize, ActorName),
            };
            // This key is made with BasicContentID, like those of answers with fixed positions.
            // The answers from getAnswerItems have keys made with the record's index instead.
            question.pDisplayArea.pRK = ContentReaders.GetKey(questions, i, questions.GetUInt("BasicContentID", i));
            int assetType = GetAnswerAssetType(questions, i);
            // A value of 1 means that answers keep their positions: the list then has four
            // entries, null where a position is empty, and numDistract is not used. Otherwise one
            // correct answer and up to numDistract wrong ones are mixed. Repeats are off, so three
            // wrong answers with numDistract 5 give four choices if a correct one is left.
            if (questions.GetUInt("AnswerSequence", i) == 1)
            {
                question.pAnswerList = ContentReaders.getMCContentTraditionalSeq(questions, i, imgSize, ActorName, assetType);
            }
            else
            {
                question.pAnswerList = ContentReaders.getManyAnswers(
                    questions, i, correct, 1, numDistract, imgSize, ActorName, assetType, false, out bool wasDuped);
                content.bDuped |= wasDuped;
            }
            // The visual prompt can be dropped only now, because getDisplayArea above is given the
            // prompt as well.
            prompt.pVisual = null;
            return question;
        });
        return content;
    }

    /// <summary>
    /// Unlike the traditional form, this keeps the visual prompt and can ask for several correct
    /// answers. With bAllowDups, two correct answers A and B and numCorrect 3 are extended to A, B,
    /// A before picking. One such group is enough to set pbDuped for the whole content.
    /// </summary>
    public static MCManyToMany GetMCContentMany(
        Data dataFile, int numCorrect, int numDistract, int numGroups, string[]? imgSize, string[]? ActorName, bool UseDisplay, bool bAllowDups)
    {
        var content = new MCManyToMany();
        content.pGroupList = Read(dataFile, MULTIPLE_CHOICE, numGroups, [PARAMETERS, ANSWERS], (groups, i) =>
        {
            ContentPrompt prompt = ContentReaders.getPromptData(groups, i, imgSize, ActorName);
            List<AnswerItem> correct = ContentReaders.getAnswerItems(groups, true, imgSize, ActorName, i);
            DisplayArea? area = UseDisplay ? ContentReaders.getDisplayArea(groups, i, correct, prompt, imgSize, ActorName) : null;
            List<AnswerItem?> answers = ContentReaders.getManyAnswers(
                groups, i, correct, numCorrect, numDistract, imgSize, ActorName, GetAnswerAssetType(groups, i), bAllowDups, out bool wasDuped);
            content.pbDuped |= wasDuped;
            return new QuestionItem { pPrompt = prompt, pDisplayArea = area, pAnswerList = answers };
        });
        return content;
    }

    public static MCOneToOne GetMCContentOneToOne(Data dataFile, int numPairs, string[]? imgSize, string[]? ActorName) => new()
    {
        pPairList = Read(dataFile, MULTIPLE_CHOICE, numPairs, [PARAMETERS, ANSWERS], (pairs, i) =>
        {
            Data? parameters = pairs.GetNode(PARAMETERS, i);
            int assetType = parameters.GetInt("CPMatchContentAssetType");
            List<AnswerItem> correct = ContentReaders.getAnswerItems(pairs, true, imgSize, ActorName, i);
            // For "MCBase" the pair is the base item and one correct answer. For other types both
            // sides are picked from the correct answers; the first pick is removed from the list,
            // so the partner is a different entry and the record needs at least two. With only
            // one, the second pick gets an empty list and returns null.
            DisplayArea? match = parameters.GetText("CPMatchContentType") == "MCBase"
                ? ContentReaders.getBaseItem(pairs, i, imgSize, ActorName, assetType)
                : ContentReaders.getSingleAnswerItem(correct, assetType);
            AnswerItem? partner = ContentReaders.getSingleAnswerItem(correct, assetType);
            if (match is null || partner is null)
            {
                // Read leaves out records for which null is returned.
                return null;
            }
            ContentPrompt prompt = ContentReaders.getPromptData(pairs, i, imgSize, ActorName);
            prompt.pVisual = null;
            // Both sides get the record's index as pair ID. It is unique within the content, but
            // has gaps where records were left out.
            return new ContentPair { pPrompt = prompt, pMatchContent = new PairItem(match) { pPairID = i }, pAnswer = new PairItem(partner) { pPairID = i } };
        }),
    };

    public static SeqContent GetSeqContent(Data dataFile, int maxSeqLength, string[]? imgSize, string[]? ActorName) => new()
    {
        pSeqList = Read(dataFile, "tsSeqContent", int.MaxValue, [PARAMETERS, "tsSeqItems"], (sequences, i) =>
        {
            ContentPrompt prompt = ContentReaders.getPromptData(sequences, i, imgSize, ActorName);
            prompt.pVisual = null;
            return new Sequence { pPrompt = prompt, pSeq = ContentReaders.buildSequence(sequences, i, maxSeqLength, imgSize, ActorName) };
        }),
    };

    public static BasicContent GetBasicContent(Data dataFile, string[]? imgSize, string[]? ActorName)
    {
        // The limit of int.MaxValue means that all records are read. The item count below is that
        // of the records kept, not of those in the file.
        BasicItem[] items = Read(dataFile, "tsBasicContent", int.MaxValue, ["tsBasicParams"], (content, i) => new BasicItem
        {
            pRK = ContentReaders.GetKey(content, i, content.GetUInt("BasicContentID", i)),
            pPrompt = ContentReaders.getPromptData(content, i, imgSize, ActorName),
            pParamList = ContentReaders.getParameters(content, i, imgSize, ActorName),
        });
        return new BasicContent { pBasicList = items, pNumItems = items.Length };
    }

    /// <summary>
    /// Reads the first records of a container, except those that lack one of the needed nodes. In files, a missing node is stored as
    /// an empty one.
    /// </summary>
    private static T[] Read<T>(Data dataFile, string container, int count, string[] neededNodes, Func<Data, int, T?> read) where T : class
    {
        Data? records = dataFile[container];
        // The limit is applied before incomplete records are removed, and they are not replaced:
        // with eight records, a count of 5 and no answers in record 2, four questions result and
        // records 5 to 7 stay unread. A negative count is raised to 0, since Range would throw.
        // The function gets the index in the file, not the one in the result, and has run for all
        // records before Read returns.
        return [.. Enumerable.Range(0, Math.Min(records.CountRecords(), Math.Max(0, count)))
            .Where(i => Array.TrueForAll(neededNodes, node => records.GetNode(node, i)?.pTable is not null))
            .Select(i => read(records!, i))
            .OfType<T>()];
    }

    private static int GetAnswerAssetType(Data content, int n)
    {
        Data? parameters = content.GetNode(PARAMETERS, n);
        int type = parameters.GetInt("CPAnswerAssetType");
        // An answer type with the AS_DISPLAY_AREA flag defers to the type of the display area,
        // which then replaces it completely.
        return ((AssetType)type).Has(AssetType.AS_DISPLAY_AREA) ? parameters.GetInt("CPDisplayAreaAssetType") : type;
    }
}
