/*
 * Writes a nested room record with the services' XmlRecords and reads it back with the game's
 * Utilities, to show that both agree on the XML.
 */
using System.Text;
using Backend.Services;
using Veltrix.Items;
using Veltrix.Room;
using Veltrix.Util;

namespace Backend.Tests;

public sealed class ServiceRecordTests
{
    [Fact]
    public void The_game_reads_what_the_services_write()
    {
        var rule = new ItemStateRule { Criterias = [new ItemStateCriteriaExpiry { Type = ItemStateCriteriaType.StateExpiry, Period = 60 }] };
        var item = new ItemData { ItemID = 7, ItemStates = [new ItemState { Rule = rule }] };
        var room = new UserItemPositionList { UserItemPosition = [new UserItemPosition { Item = item, PositionX = 0.5 }] };
        string text = Encoding.UTF8.GetString(XmlRecords.Write(room));
        // Null members such as ParentID must be left out, not written as nil elements.
        Assert.DoesNotContain("nil", text);
        UserItemPosition read = Assert.Single(Utilities.DeserializeFromXml<UserItemPositionList>(text)!.UserItemPosition);
        Assert.Equal((0.5, null, 7), (read.PositionX, read.ParentID, read.Item!.ItemID));
        // The derived type of the criteria has to survive, since Period belongs to it.
        Assert.Equal(60, Assert.IsType<ItemStateCriteriaExpiry>(read.Item.ItemStates[0].Rule!.Criterias[0]).Period);
    }
}
