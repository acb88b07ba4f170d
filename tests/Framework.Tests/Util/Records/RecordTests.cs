using System.IO;
using System.Xml.Linq;

namespace Framework.Tests.Util.Records;

/// <summary>
/// Compares the records that game and services share with the documents next to this file. These are written by hand, since a mistake
/// that both sides share can only be found here. A document contains all members of its record in order, or only those that are never
/// absent.
/// </summary>
public sealed class RecordTests
{
    public static TheoryData<string, string> Documents { get; } = ReadDocuments();

    [Theory]
    [MemberData(nameof(Documents))]
    public void A_document_is_read_and_written_as_it_is(string type, string document)
    {
        object? record = Utilities.DeserializeFromXml(document, TypeOf(type));
        Assert.NotNull(record);
        Assert.Equal(document, TextOf(XElement.Parse(Utilities.SerializeToXml(record))));
    }

    /// <summary>If members have the same type, the documents don't show which is which.</summary>
    [Theory]
    [InlineData("Veltrix.Currency.UserGameCurrency", "UserGameCurrency", "gc", "GameCurrency")]
    [InlineData("Veltrix.Currency.UserGameCurrency", "UserGameCurrency", "cc", "CashCurrency")]
    [InlineData("Veltrix.Items.ItemData", "I", "ct", "Cost")]
    [InlineData("Veltrix.Items.ItemData", "I", "ct2", "CashCost")]
    [InlineData("Veltrix.Items.UserItemData", "UserItem", "q", "Quantity")]
    [InlineData("Veltrix.Items.CommonInventoryRequest", "CIRT", "cid", "CommonInventoryID")]
    [InlineData("Veltrix.Items.CommonInventoryResponseItem", "CIRI", "cid", "CommonInventoryID")]
    [InlineData("Veltrix.Items.PrizeItemResponse", "pir", "pi", "PrizeItemID")]
    [InlineData("Veltrix.Accounts.PointsRange", "PR", "PE", "pointsend")]
    [InlineData("Veltrix.Achievement.AchievementReward", "AR", "a", "Amount")]
    [InlineData("Veltrix.Achievement.AchievementReward", "AR", "p", "PointTypeID")]
    [InlineData("Veltrix.Achievement.AchievementReward", "AR", "cid", "CommonInventoryID")]
    [InlineData("Veltrix.Achievement.UserAchievementInfo", "UAI", "r", "RankID")]
    [InlineData("Veltrix.Achievement.UserAchievementTask", "UAT", "qr", "QuantityRequired")]
    [InlineData("Veltrix.Pet.RaisedPetData", "RPD", "id", "RaisedPetID")]
    [InlineData("Veltrix.Pet.RaisedPetData", "RPD", "ptid", "PetTypeID")]
    [InlineData("Veltrix.Pet.RaisedPetData", "RPD", "ip", "ImagePosition")]
    [InlineData("Veltrix.Profile.ProfileUserAnswer", "Answers", "AID", "AnswerID")]
    public void An_element_fills_its_own_member(string type, string root, string element, string member)
    {
        object? record = Utilities.DeserializeFromXml($"<{root}><{element}>7</{element}></{root}>", TypeOf(type));
        Assert.Equal(7, TypeOf(type).GetField(member)!.GetValue(record));
    }

    [Fact]
    public void A_linked_accounts_name_is_not_taken_for_the_users()
    {
        var account = Utilities.DeserializeFromXml<LinkedExternalUserInfo>("<LinkedExternalUserInfo><Username>fox</Username></LinkedExternalUserInfo>")!;
        Assert.Equal(("fox", null), (account.UsersLastName, account.Username));
    }

    private static TheoryData<string, string> ReadDocuments()
    {
        var documents = new TheoryData<string, string>();
        foreach (string file in typeof(RecordTests).Assembly.GetManifestResourceNames().Where(static name => name.EndsWith(".xml", StringComparison.Ordinal)))
        {
            using Stream text = typeof(RecordTests).Assembly.GetManifestResourceStream(file)!;
            foreach (XElement record in XDocument.Load(text).Root!.Elements())
            {
                documents.Add(record.Attribute("type")!.Value, TextOf(record.Elements().Single()));
            }
        }
        return documents;
    }

    /// <summary>Returns the text of a document without the namespace declarations that it doesn't need.</summary>
    private static string TextOf(XElement document)
    {
        var copy = new XElement(document);
        copy.DescendantsAndSelf().Attributes().Where(static attribute => attribute.IsNamespaceDeclaration && attribute.Name.LocalName != "xmlns").Remove();
        return copy.ToString(SaveOptions.DisableFormatting);
    }

    private static Type TypeOf(string name) => typeof(UserInfo).Assembly.GetType(name) ?? Type.GetType(name, throwOnError: true)!;
}
