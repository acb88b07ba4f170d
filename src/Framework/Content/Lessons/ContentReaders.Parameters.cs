/*
 * Reads the named values of a record into a dictionary, for content that isn't made of questions.
 * getParameters converts each entry by its ValueType and uses the two nested readers for content
 * items and lists of them.
 */
using System.Linq;
using Veltrix.Content.Util;

namespace Veltrix.Content;

// Reads named values, for games with their own type of content.
public static partial class ContentReaders
{
    /// <summary>Returns the parameters of a record. Those of an unknown type are left out; if a name occurs twice, the first one counts.</summary>
    public static BasicDictionary getParameters(Data content, int n, string[]? imgSize, string[]? ActorName)
    {
        BasicDictionary values = [];
        Data? parameters = content.GetNode("tsBasicParams", n);
        for (int i = 0; i < parameters.CountRecords(); i++)
        {
            // Number and Decimal read the same field, but are stored as int and double. A caller
            // must unbox the exact type, as casting a stored int straight to double throws. A
            // missing string becomes an empty one, so its parameter is kept.
            object? value = parameters.GetText("ValueType", i) switch
            {
                "Number" => parameters.GetInt("ValueNumber", i),
                "String" => parameters.GetText("ValueString", i) ?? "",
                "Decimal" => parameters.GetNumber("ValueNumber", i),
                "CI" => readNestedContentItem(parameters, i, imgSize, ActorName),
                "CIList" or "CI List" => readNestedContentItemList(parameters, i, imgSize, ActorName),
                _ => null,
            };
            if (parameters.GetText("Parameter", i) is { } name && !IsNullOrDestroyed(value))
            {
                // An entry left out above doesn't reserve its name, so a later one of a known type
                // can still supply the value.
                values.TryAdd(name, value);
            }
        }
        return values;
    }

    /// <summary>
    /// No key is set, so pRK keeps its default.
    /// </summary>
    public static AnswerItem readNestedContentItem(Data? items, int i, string[]? imgSize, string[]? ActorName) => new()
    {
        pID = items.GetUInt("ContentItemID", i),
        pVO = ActorName is { Length: > 0 } ? getAudioList(items.GetNode("tsVO", i), ActorName) : null,
        pText = GetTexts(items, i),
        pImage = getImageList(items, i, imgSize),
    };

    public static AnswerItem[] readNestedContentItemList(Data? items, int i, string[]? imgSize, string[]? ActorName)
    {
        Data? list = items.GetNode("tsList", i);
        return [.. Enumerable.Range(0, list.CountRecords()).Select(item => readNestedContentItem(list, item, imgSize, ActorName))];
    }
}
