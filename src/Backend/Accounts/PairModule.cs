/*
 * Registers the web methods that read, write and delete key-value pairs, and leaves the storage to
 * PairStore. The methods differ mainly in whose pairs they touch: the caller's own, or those of a
 * user named in the request. For a named user, GetOwnUser applies the family limit, and only
 * reading a shared group goes around it.
 */
using System.Xml.Serialization;
using Backend.Content;
using Backend.Services;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Stores the key-value pairs that hold nearly all of a player's progress.</summary>
internal sealed class PairModule : IServiceModule
{
    /// <summary>
    /// Until AddTo has read the table, no group counts as shared.
    /// </summary>
    private PairGroups groups = new();

    public void AddTo(ServiceRoutes routes)
    {
        PairStore.CreateTables(routes.State);
        // The table is found by the name of the class, so renaming PairGroups also changes which
        // table is read.
        groups = ServerTable.Read<PairGroups>(routes.Options, nameof(PairGroups));
        routes.Add(new WebMethod(ServiceFamily.Content, "GetKeyValuePair", AuthenticationKind.Token, static call =>
            ServiceResponse.Xml(PairStore.Read(call.State, call.User!.Value, GetGroup(call)))));
        routes.Add(new WebMethod(ServiceFamily.Content, "GetKeyValuePairByUserID", AuthenticationKind.Token, ReadOtherUserPairs));
        Add("SetKeyValuePair", static call => Write(call, call.User!.Value));
        // Being shared only opens a group for reading; writing for another user goes through
        // GetOwnUser whatever the group.
        Add("SetKeyValuePairByUserID", static call => Write(call, call.GetOwnUser("userId")));
        Add("DelKeyValuePair", static call => PairStore.Delete(call.State, call.User!.Value, GetGroup(call)));
        Add("DelKeyValuePairByKey", static call => PairStore.Delete(call.State, call.User!.Value, GetGroup(call), call.Get("pairKey")));
        Add("DelKeyValuePairByKeys", static call =>
        {
            foreach (string key in call.GetRecord<string[]>("pairKeys"))
            {
                PairStore.Delete(call.State, call.GetOwnUser("userId"), GetGroup(call), key);
            }
        });

        // Runs the change before it answers true. If the change throws, no success is reported.
        void Add(string name, Action<WebCall> change) => routes.Add(new WebMethod(ServiceFamily.Content, name, call =>
        {
            change(call);
            return ServiceResponse.Xml(true);
        }));
    }

    /// <summary>
    /// Despite its name, the field "pairId" selects a whole group; single pairs are selected by
    /// key.
    /// </summary>
    private static int GetGroup(WebCall call) => call.GetNumber("pairId");

    /// <summary>
    /// Merges and doesn't replace: if a group holds the keys a and b, writing b leaves a as it was.
    /// </summary>
    private static void Write(WebCall call, Guid user) => PairStore.Write(call.State, user, GetGroup(call), call.GetRecord<PairData>("contentXML"));

    /// <summary>Returns another user's pairs. Shared groups can be read by everybody, the rest only within the family.</summary>
    private ServiceResponse ReadOtherUserPairs(WebCall call)
    {
        // If Shared contains 7, group 7 can be read for any user that GetUser accepts, while group
        // 8 needs a user of the family.
        int group = GetGroup(call);
        return ServiceResponse.Xml(PairStore.Read(call.State, groups.Shared.Contains(group) ? call.GetUser("userId") : call.GetOwnUser("userId"), group));
    }
}

/// <summary>The settings of the groups of key-value pairs.</summary>
public sealed class PairGroups
{
    /// <summary>The groups that other players may read.</summary>
    [XmlElement("Shared")]
    public List<int> Shared = [];
}
