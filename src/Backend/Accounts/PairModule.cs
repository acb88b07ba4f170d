using System.Xml.Serialization;
using Backend.Content;
using Backend.Services;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Keeps the pairs in which nearly all of a player's progress lies.</summary>
internal sealed class PairModule : IServiceModule
{
    private PairGroups groups = new();

    public void AddTo(ServiceRoutes routes)
    {
        PairStore.Prepare(routes.State);
        groups = ServerTable.Read<PairGroups>(routes.Options, nameof(PairGroups));
        routes.Add(new WebMethod(ServiceFamily.Content, "GetKeyValuePair", static call => WebAnswer.Xml(PairStore.Read(call.State, call.User!.Value, GroupOf(call)))) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Content, "GetKeyValuePairByUserID", ReadOther) { Demands = Proof.Token });
        Add("SetKeyValuePair", static call => Write(call, call.User!.Value));
        Add("SetKeyValuePairByUserID", static call => Write(call, call.GetOwnUser("userId")));
        Add("DelKeyValuePair", static call => PairStore.Delete(call.State, call.User!.Value, GroupOf(call)));
        Add("DelKeyValuePairByKey", static call => PairStore.Delete(call.State, call.User!.Value, GroupOf(call), call.Get("pairKey")));
        Add("DelKeyValuePairByKeys", static call =>
        {
            foreach (string key in call.GetRecord<string[]>("pairKeys"))
            {
                PairStore.Delete(call.State, call.GetOwnUser("userId"), GroupOf(call), key);
            }
        });

        void Add(string name, Action<WebCall> change) => routes.Add(new WebMethod(ServiceFamily.Content, name, call =>
        {
            change(call);
            return WebAnswer.Xml(true);
        }));
    }

    private static int GroupOf(WebCall call) => call.GetNumber("pairId");

    private static void Write(WebCall call, Guid user) => PairStore.Write(call.State, user, GroupOf(call), call.GetRecord<PairData>("contentXML"));

    /// <summary>What is shared can be read by everybody, the rest only within the family.</summary>
    private WebAnswer ReadOther(WebCall call)
    {
        int group = GroupOf(call);
        return WebAnswer.Xml(PairStore.Read(call.State, groups.Shared.Contains(group) ? call.GetUser("userId") : call.GetOwnUser("userId"), group));
    }
}

/// <summary>What the services must know of the groups of pairs.</summary>
public sealed class PairGroups
{
    /// <summary>The groups that other players may read.</summary>
    [XmlElement("Shared")]
    public List<int> Shared = [];
}
