/*
 * Checks how AssetSet turns XML files into templates and assets, and how it reports mistakes in
 * them. Each test passes file texts to Content, which attaches them to the runtime's assets, then
 * loads by name and inspects the objects or the ContentException. The component types named in the
 * files come from this test assembly and are registered in the constructor, before a file is
 * loaded.
 */
namespace Engine.Tests.Content;

public sealed class TemplateTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());

    public TemplateTests() => game.Assets.Types.Add(typeof(Chest).Assembly);

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_template_contains_the_objects_and_values_of_its_file()
    {
        AssetSet assets = Content(("Box.template.xml", """
            <Object tag="loot" layer="3" rect="left 10, right 20, top 30, height 40" rotation="15">
              <Chest _Mood="wild" _Weight="2.5" _Offset="1 2" _Color="#FF000080" _Names="a, b" _Title="Hello" _Lid="#Lid" _Next="#Side"
                  _Opened="#Lid.OnKnock(3)">
                <_First _Note="kept count"/>
                <_Prizes>
                  <Item _Count="2"/>
                  <GoldPrize _Shine="0.5"/>
                </_Prizes>
                <_Spans><Item _From="1" _Aim="#Lid"/></_Spans>
              </Chest>
              <Bell pitch="2" rung="OnKnock" enabled="false"/>
              <Object name="Lid" position="0 5 0"><Chest/></Object>
              <Object name="Side" active="false"><Chest _Others="#Lid, #Box"/></Object>
            </Object>
            """));

        // Names ignore case, and the root object, which has no name of its own in the text, is
        // called after its file.
        SceneObject box = assets.Load<SceneObject>("BOX")!;
        var chest = box.Get<Chest>()!;
        SceneObject lid = box.Transform.Find("Lid")!.Owner;

        Assert.True(box.IsTemplate);
        Assert.Equal(("Box", "loot", 3), (box.Name, box.Tag, box.Layer));
        // The rect holds to the parent's left, right and top, so the anchors span its top edge.
        // The lower offset is -(30 + 40) = -70 and the right one -20.
        Assert.Equal((new Vector2(0f, 1f), new Vector2(1f, 1f), new Vector2(10f, -70f), new Vector2(-20f, -30f)),
            (box.Element!.AnchorMin, box.Element.AnchorMax, box.Element.OffsetMin, box.Element.OffsetMax));
        Assert.Equal((Mood.Wild, 2.5f, new Vector3(1f, 2f, 0f), "Hello"), (chest._Mood, chest._Weight, chest._Offset, chest._Title._Text));
        Assert.Equal(["a", "b"], chest._Names);
        // The file sets only _Note. The count 7 comes from the field initializer in Chest, so the
        // existing Prize is filled in rather than replaced.
        Assert.Equal((7, "kept count"), (chest._First._Count, chest._First._Note));
        // Item stands for the list's element type, while GoldPrize names a derived type.
        Assert.Equal([typeof(Prize), typeof(GoldPrize)], chest._Prizes.Select(p => p.GetType()));
        Assert.Same(lid, chest._Spans[0]._Aim);
        Assert.Same(lid, chest._Lid);
        // A reference to an object fills a Chest field with the Chest on that object, and the
        // array keeps the order of the text.
        Assert.Equal([lid.Get<Chest>()!, chest], chest._Next!._Others);
        // The call is bound to the component that has the method, here Lid's Chest, although
        // OnKnock is private.
        Assert.Equal((lid.Get<Chest>(), "OnKnock", 3), (chest._Opened.Calls[0].Target, chest._Opened.Calls[0].Method, chest._Opened.Calls[0].Argument));
        var bell = box.Get<Bell>()!;
        Assert.Equal((2f, false), (bell.Pitch, bell.Enabled));
        // Without a #name the method is looked up on the bell's own object, where Chest has it.
        Assert.Same(chest, bell.Rung.Calls[0].Target);
        Assert.False(chest._Next.Owner.IsActive);
    }

    [Fact]
    public void A_node_can_be_an_instance_of_another_template()
    {
        AssetSet assets = Content(
            ("Button.template.xml", """
                <Object rect="200x80">
                  <Chest _Mood="Wild" _Lid="#Label"/>
                  <Object name="Frame" rect="fill 4"><Object name="Label" rect="fill"><Bell pitch="3"/></Object></Object>
                </Object>
                """),
            ("Screen.template.xml", """
                <Object rect="fill">
                  <Object from="button" name="Play" rect="bottom 50">
                    <Chest _Weight="1"/>
                    <Bell at="Frame/Label" pitch="4"/>
                    <Object at="Frame" active="false"><Object name="Star"/></Object>
                  </Object>
                  <Object from="Button" name="Quit"/>
                  <Object name="Other"><Chest _Next="#Play" _Lid="#Quit/Frame"/></Object>
                </Object>
                """));

        SceneObject screen = assets.Load<SceneObject>("Screen")!;
        SceneObject play = screen.Transform.Find("Play")!.Owner;
        var chest = play.Get<Chest>()!;

        // The Chest element inside the instance adds _Weight to the Chest that Button already has;
        // _Mood keeps its value from there.
        Assert.Equal((Mood.Wild, 1f), (chest._Mood, chest._Weight));
        Assert.Equal("Label", chest._Lid!.Name);
        // The "at" path changes a component inside this instance only: Quit and the Button
        // template itself keep pitch 3.
        Assert.Equal(4f, chest._Lid.Get<Bell>()!.Pitch);
        Assert.Equal(3f, screen.Transform.Find("Quit/Frame/Label")!.Get<Bell>()!.Pitch);
        Assert.False(play.Transform.Find("Frame")!.Owner.IsActive);
        Assert.NotNull(play.Transform.Find("Frame/Star"));
        // The text "bottom 50" leaves Button's size alone. The pivot is in the middle, so the
        // anchored height is 50 + 80 / 2 = 90.
        Assert.Equal(
            (new Vector2(200f, 80f), new Vector2(0.5f, 0f), new Vector2(0f, 90f)),
            (play.Element!.SizeDelta, play.Element.AnchorMin, play.Element.AnchoredPosition));
        Assert.Same(chest, screen.Transform.Find("Other")!.Get<Chest>()!._Next);
        Assert.Equal(3f, assets.Load<SceneObject>("Button")!.GetBelow<Bell>(includeInactive: true)!.Pitch);
    }

    [Fact]
    public void Files_may_refer_to_each_other_in_circles()
    {
        AssetSet assets = Content(
            ("A.template.xml", "<Object><Chest _Weight='1' _Template='B/Inner'/></Object>"),
            ("B.template.xml", "<Object><Object name='Inner'><Chest _Weight='2' _Template='A'/></Object><Object from='A' name='Copy'/></Object>"),
            ("Prizes.asset.xml", "<Chart _Chest='A' _Next='More'><_Prizes><Item _Count='5'/></_Prizes></Chart>"),
            ("More.asset.xml", "<Chart _Next='Prizes'/>"));

        // A refers to Inner, Inner refers back to A, and B also holds a copy of A. The Same
        // assertions require a reference to lead to the one loaded object; a fresh copy for each
        // reference would never come to an end.
        var a = assets.Load<Chest>("A")!;
        Assert.Equal(2f, a._Template!._Weight);
        Assert.Same(a, a._Template._Template);
        Assert.Same(a._Template, assets.Load<SceneObject>("B")!.Transform.Find("Copy")!.Get<Chest>()!._Template);
        var chart = assets.Load<Chart>("Prizes")!;
        Assert.Same(a, chart._Chest);
        Assert.Same(chart, chart._Next!._Next);
        Assert.Equal(5, chart._Prizes[0]._Count);
    }

    /// <summary>
    /// Some of the refused texts look plausible: an enum value given by number, a decimal comma,
    /// the field Visits, which is marked RunTime, and a name that two objects share.
    /// </summary>
    [Theory]
    [InlineData("<Object><Chst/></Object>", "Did you mean \"Chest\"?")]
    [InlineData("<Object><Chest _Modd='Wild'/></Object>", "Did you mean \"_Mood\"?")]
    [InlineData("<Object><Chest _Mood='Willd'/></Object>", "Did you mean \"Wild\"?")]
    [InlineData("<Object><Chest _Mood='1'/></Object>", "one of Calm, Wild")]
    [InlineData("<Object><Chest _Weight='1,5'/></Object>", "a number such as 0.5")]
    [InlineData("<Object><Chest Visits='1'/></Object>", "no field \"Visits\"")]
    [InlineData("<Object><Chest _Lid='#Lidd'/><Object name='Lid'/></Object>", "Did you mean \"Lid\"?")]
    [InlineData("<Object><Chest _Lid='Nowhere'/></Object>", "There is no template \"Nowhere\"")]
    [InlineData("<Object><Chest _Next='#Lid'/><Object name='Lid'/></Object>", "\"Lid\" has no Chest")]
    [InlineData("<Object><Chest _Opened='#A.OnKnok'/><Object name='A'><Chest/></Object></Object>", "Did you mean \"OnKnock\"?")]
    [InlineData("<Object><Object name='L'/><Object name='L'/><Object><Chest _Lid='#L'/></Object></Object>", "can mean 2 objects")]
    [InlineData("<Object from='Bad'/>", "would contain itself")]
    [InlineData("<Object rect='left 10'/>", "The rect needs")]
    [InlineData("<Object nam='x'/>", "Did you mean \"name\"?")]
    public void An_error_message_names_the_file_the_line_and_a_remedy(string file, string message)
    {
        AssetSet assets = Content(("Bad.template.xml", "\n" + file));
        var failure = Assert.Throws<ContentException>(() => assets.Load<SceneObject>("Bad"));
        Assert.StartsWith("test/Bad.template.xml, line 2: ", failure.Message);
        Assert.Contains(message, failure.Message);
        // A second attempt must fail as well, and not hand out a half-built object left by the
        // first.
        Assert.Throws<ContentException>(() => assets.Load<SceneObject>("Bad"));
    }

    [Fact]
    public void All_errors_are_reported_at_once_without_their_consequences()
    {
        // The references #Gone/Lid and #Gone.OnKnock get no fault of their own, as they depend on
        // the object whose template is missing. The misspelled pich inside that object is still
        // reported, and so are both faults of Other, which is reached only through a reference.
        AssetSet assets = Content(
            ("Bad.template.xml", """
                <Object tga='x'>
                  <Chst/>
                  <Chest _Modd='Wild' _Weight='heavy' _Lid='#Gone/Lid' _Opened='#Gone.OnKnock'>
                    <_Prizes><Item _Coutn='1'/><GoldPrice/></_Prizes>
                  </Chest>
                  <Object from='Gone'><Bell at='Lid' pich='2'/></Object>
                  <Object><Chest _Template='Other'/></Object>
                </Object>
                """),
            ("Other.template.xml", "<Object layer='99'><Chest _Weight='high'/></Object>"));

        var failure = Assert.Throws<ContentException>(() => assets.Load<SceneObject>("Bad"));

        // Sorting makes the comparison independent of the order in which the faults are found.
        Assert.Equal(
            ["Bad 1 tag", "Bad 2 Chest", "Bad 3 ", "Bad 3 _Mood", "Bad 4 GoldPrize", "Bad 4 _Count", "Bad 6 ", "Bad 6 Pitch", "Other 1 ", "Other 1 "],
            failure.Faults.Select(Describe).Order(StringComparer.Ordinal));
        Assert.All(failure.Faults, fault => Assert.Contains(fault.Message, failure.Message));

        static string Describe(ContentException fault)
        {
            // Takes the text in the last pair of quotes: a message that ends in "tag"? splits at
            // the quotes into its beginning, tag and ?, and [^2] picks tag.
            string suggestion = fault.Message.Contains("Did you mean") ? fault.Message.Split('"')[^2] : "";
            // For test/Bad.template.xml this drops the source name and then cuts at the first dot,
            // which leaves Bad.
            return $"{fault.File["test/".Length..].Split('.')[0]} {fault.Line} {suggestion}";
        }
    }

    [Fact]
    public void Document_type_definitions_are_refused()
    {
        // The name would come from an entity that the DTD defines; loading ends in an error that
        // mentions the DTD.
        AssetSet assets = Content(("Bad.template.xml", "<!DOCTYPE x [<!ENTITY e 'x'>]><Object name='&e;'/>"));
        Assert.Contains("DTD", Assert.Throws<ContentException>(() => assets.Load<SceneObject>("Bad")).Message);
    }

    private AssetSet Content(params (string, string)[] files) => new(new MemorySource(files), game.Assets);
}
