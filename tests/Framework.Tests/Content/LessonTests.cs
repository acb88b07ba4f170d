/*
 * Checks how ContentParsers and ContentReaders turn lesson data into questions, answer groups,
 * pairs, sequences and named values. Each test writes a small lesson as XML, loads it through
 * LessonSource.Load and compares the parsed result; CreateQuestion supplies the question that many
 * of them share. Answers are drawn at random, so expectations either hold for whichever correct
 * answer is drawn or sort the texts first. GameProcess has to be running while the parsers work,
 * which is why it is a field that Dispose ends.
 */
using Veltrix.Content;
using Veltrix.Content.Util;

namespace Framework.Tests.Content;

public sealed class LessonTests : IDisposable
{
    private static readonly string[] Sizes = ["85x85"];
    private static readonly string[] Speakers = ["Host"];

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so each case starts its own
    /// process with the same seed.
    /// </summary>
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions { Seed = 5 }, typeof(ContentManager).Assembly);

    public void Dispose() => process.Dispose();

    [Fact]
    public void A_question_has_one_correct_answer_and_its_display_data()
    {
        // The 2 asks for two wrong answers beside the correct one, so three of the four answers
        // are drawn: fox or vixen, then cat and dog.
        QuestionItem question = Assert.Single(ContentParsers.GetMCContentTraditional(
            CreateQuestion("CPDisplayAreaType='MCBase' CPDisplayAreaAssetType='18' CPAnswerAssetType='1'"), 2, 10, Sizes, Speakers).pQuestionList);
        // Asset type 18 gives an image and a voice but no text, although the base item has the
        // text "fox".
        Assert.Equal(("Fox", null), (question.pDisplayArea!.pImage!["85x85"], question.pDisplayArea.pText));
        Assert.Equal(["SndFox"], question.pDisplayArea.pVO!["Host"]);
        Assert.Equal(
            (77u, "zoo", 2u, 3u),
            (
                question.pDisplayArea.pRK!.pContentItemID,
                question.pDisplayArea.pRK.pSkillAddress!,
                question.pDisplayArea.pRK.pSubLevelID,
                question.pDisplayArea.pRK.pLevel));
        Assert.Equal(["SndAsk"], question.pPrompt.pAudio["Host"]);
        Assert.Equal([["SndYes"], ["SndGood"]], question.pPrompt.pPosFeedback.Select(voices => voices["Host"]));
        Assert.Null(question.pPrompt.pVisual);
        Assert.Equal(["True fox", "True vixen", "False cat", "False dog"], Answers(question, ["True fox", "True vixen"]));
    }

    /// <summary>
    /// The shared question has two correct and two wrong answers. Asking for 1 and 5 gives 1 + 2 =
    /// 3 without repeats and 1 + 5 = 6 with them; asking for 3 correct ones gives 2 or, with a
    /// repeat, 3. The last value tells whether a repeat was really needed.
    /// </summary>
    [Theory]
    [InlineData(1, 5, false, 3, false)]
    [InlineData(1, 5, true, 6, true)]
    [InlineData(3, 0, true, 3, true)]
    [InlineData(3, 0, false, 2, false)]
    public void Answers_are_repeated_only_where_that_is_allowed(int correct, int wrong, bool mayRepeat, int count, bool wasRepeated)
    {
        MCManyToMany content = ContentParsers.GetMCContentMany(CreateQuestion("CPAnswerAssetType='1'"), correct, wrong, 10, Sizes, Speakers, false, mayRepeat);
        Assert.Equal((count, wasRepeated), (content.pGroupList[0].pAnswerList.Count, content.pbDuped));
    }

    [Fact]
    public void Missing_correct_answers_are_not_replaced_by_repeated_ones()
    {
        // The only answer lacks CorrectAnswer and so counts as wrong. Of the 3 correct and 2 wrong
        // answers asked for, just the two wrong places are filled, both with "a".
        Data lesson = LessonSource.Load("""
            <Lesson><tsMCContent><Q>
              <tsContentParams><P CPAnswerAssetType="1"/></tsContentParams><tsAnswers><A Text="a"/></tsAnswers>
            </Q></tsMCContent></Lesson>
            """);
        MCManyToMany content = ContentParsers.GetMCContentMany(lesson, 3, 2, 10, Sizes, Speakers, true, true);
        Assert.Equal(["a", "a"], content.pGroupList[0].pAnswerList.Select(answer => answer!.pText![0]));
    }

    /// <summary>
    /// The base item has both a text, "fox", and images, so the type alone decides which of them is
    /// returned. Type 0 returns neither. The expected "Fox" is the file name stored for size 85x85,
    /// not the one for 40x40.
    /// </summary>
    [Theory]
    [InlineData(3, null, "Fox")]
    [InlineData(64, "fox", null)]
    [InlineData(32, null, "Fox")]
    [InlineData(0, null, null)]
    public void An_item_shows_a_text_or_images(int type, string? text, string? image)
    {
        DisplayArea area = ContentReaders.getBaseItem(CreateQuestion("")["tsMCContent"]!, 0, Sizes, Speakers, type);
        Assert.Equal((text, image), (area.pText?[0], area.pImage?["85x85"]));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(32)]
    [InlineData(64)]
    public void Drawing_an_answer_ends_even_if_none_fits(int type)
    {
        // The item has no content at all, so it fits none of the types. It must still be returned
        // and taken off the list, after which the empty list gives null; a search that went on
        // until something fitted would hang here.
        List<AnswerItem> answers = [new AnswerItem()];
        Assert.Null(ContentReaders.getSingleAnswerItem(answers, type)!.pImage);
        Assert.Empty(answers);
        Assert.Null(ContentReaders.getSingleAnswerItem(answers, type));
    }

    [Fact]
    public void The_displayed_answer_is_not_offered_as_a_choice()
    {
        // With no wrong answers asked for, the single choice comes from the two correct ones. If
        // fox is displayed, vixen is what remains.
        MCContent content = ContentParsers.GetMCContentTraditional(
            CreateQuestion("CPDisplayAreaType='MCCorrectAnswer' CPDisplayAreaAssetType='1' CPAnswerAssetType='8'"), 0, 10, Sizes, Speakers);
        QuestionItem question = content.pQuestionList[0];
        Assert.NotEqual(question.pDisplayArea!.pText![0], Assert.Single(question.pAnswerList)!.pText![0]);
    }

    [Fact]
    public void Answers_with_a_sequence_number_keep_their_position()
    {
        // SequenceNum counts from 1: "a" goes to index 0 and "c" to index 2, with null in the
        // gaps. Number 5 has no place in the four slots, so "z" is dropped. The answer has no
        // content ID of its own and takes 9 from the question.
        Data lesson = LessonSource.Load("""
            <Lesson><tsMCContent><Q AnswerSequence="1" BasicContentID="9"><tsContentParams><P CPAnswerAssetType="1"/></tsContentParams><tsAnswers>
              <A Text="c" SequenceNum="3" CorrectAnswer="1"/><A Text="a" SequenceNum="1"/><A Text="z" SequenceNum="5"/>
            </tsAnswers></Q></tsMCContent></Lesson>
            """);
        List<AnswerItem?> answers = ContentParsers.GetMCContentTraditional(lesson, 1, 1, Sizes, Speakers).pQuestionList[0].pAnswerList;
        Assert.Equal(["a", null, "c", null], answers.Select(answer => answer?.pText![0]));
        Assert.Equal((true, 9u), (answers[2]!.pbCorrect, answers[2]!.pRK!.pContentItemID));
    }

    [Fact]
    public void A_pair_consists_of_two_correct_answers()
    {
        Data lesson = CreateQuestion("CPMatchContentType='MCCorrectAnswer' CPMatchContentAssetType='1'");
        ContentPair pair = Assert.Single(ContentParsers.GetMCContentOneToOne(lesson, 10, Sizes, Speakers).pPairList);
        // Which of the two becomes the match and which the answer is left to chance, hence the
        // sorting.
        Assert.Equal(["fox", "vixen"], new[] { pair.pMatchContent, pair.pAnswer }.Select(item => item.pText![0]).Order());
    }

    /// <summary>
    /// Lower case marks a blank and parentheses a ghost. In the first case one example pass without
    /// blanks is followed by one pass with them; a third would make 12 slots, over the limit of 10.
    /// The second shows that one whole pass is kept even if its 4 slots exceed the limit of 3. In
    /// the third, 2000000000 repeats of 4 slots would overflow an int, yet the limit leaves one
    /// pass; blank position 2 counts in the reversed order and so hits C.
    /// </summary>
    [Theory]
    [InlineData("CPNumRepeats='3' CPNumExamples='1'", 10, "A B C D A b C D")]
    [InlineData("CPNumRepeats='3'", 3, "A b C D")]
    [InlineData("CPNumRepeats='2000000000' CPGhostBlanks='1' CPSeqDirection='SeqBackward'", 4, "D (C) B A")]
    public void A_sequence_is_repeated_up_to_its_maximum_length(string parameters, int maxLength, string expected)
    {
        // The items are listed out of order to show that SequenceNum sorts them. Blank position 9
        // matches no slot and has no effect.
        Data lesson = LessonSource.Load($"""
            <Lesson><tsSeqContent><S><tsContentParams><P CPSeqAssetType="1" {parameters}/></tsContentParams>
              <tsSeqItems><I Text="D" SequenceNum="4"/><I Text="A" SequenceNum="1"/><I Text="B" SequenceNum="2"/><I Text="C" SequenceNum="3"/></tsSeqItems>
              <tsSeqBlankPos><B SequenceNum="2"/><B SequenceNum="9"/></tsSeqBlankPos></S></tsSeqContent></Lesson>
            """);
        IEnumerable<string> slots = ContentParsers.GetSeqContent(lesson, maxLength, Sizes, Speakers).pSeqList[0].pSeq.Select(slot => slot.pDisplayType switch
        {
            SeqItem.slotType.blank => slot.pText![0].ToLowerInvariant(),
            SeqItem.slotType.ghost => $"({slot.pText![0]})",
            _ => slot.pText![0],
        });
        Assert.Equal(expected, string.Join(' ', slots));
    }

    [Fact]
    public void Named_values_have_their_types()
    {
        // LessonSource stores both numbers as floats, so ValueType must select the form in which
        // they come back. "Colour" is no known type, so "odd" is left out and five of the six
        // values remain.
        Data lesson = LessonSource.Load("""
            <Lesson><tsBasicContent><B BasicContentID="4"><tsBasicParams>
              <P Parameter="lives" ValueType="Number" ValueNumber="3"/><P Parameter="speed" ValueType="Decimal" ValueNumber="1.5"/>
              <P Parameter="name" ValueType="String" ValueString="Fox"/><P Parameter="odd" ValueType="Colour"/>
              <P Parameter="item" ValueType="CI" Text="den"/><P Parameter="list" ValueType="CIList"><tsList><I Text="a"/><I Text="b"/></tsList></P>
            </tsBasicParams></B></tsBasicContent></Lesson>
            """);
        BasicContent content = ContentParsers.GetBasicContent(lesson, Sizes, Speakers);
        BasicDictionary values = content.pBasicList[0].pParamList;
        Assert.Equal((1, 5), (content.pNumItems, values.Count));
        Assert.Equal([3, 1.5, "Fox"], new[] { values["lives"], values["speed"], values["name"] });
        Assert.Equal("den", ((AnswerItem)values["item"]).pText![0]);
        Assert.Equal(["a", "b"], ((AnswerItem[])values["list"]).Select(item => item.pText![0]));
    }

    [Fact]
    public void Questions_with_missing_parts_are_left_out()
    {
        // The first question has no parameters and the second no answers, so only the one with
        // Level 7 survives. It is kept even though it has none of the three wrong answers asked
        // for, and its display area carries the level although there is no base item. Sizes and
        // speakers may be null.
        Data lesson = LessonSource.Load("""
            <Lesson><tsMCContent>
              <Q><tsAnswers><A Text="a"/></tsAnswers></Q><Q><tsContentParams><P CPAnswerAssetType="1"/></tsContentParams></Q>
              <Q Level="7"><tsContentParams><P CPAnswerAssetType="1"/></tsContentParams><tsAnswers><A Text="a" CorrectAnswer="1"/></tsAnswers></Q>
            </tsMCContent></Lesson>
            """);
        Assert.Equal(7u, Assert.Single(ContentParsers.GetMCContentTraditional(lesson, 3, 10, null, null).pQuestionList).pDisplayArea!.pRK!.pLevel);
        // A lesson without any tsSeqContent gives an empty list, not null.
        Assert.Empty(ContentParsers.GetSeqContent(lesson, 3, null, null).pSeqList);
    }

    /// <summary>
    /// Builds one question with a base item, two correct answers (fox, vixen), two wrong ones (cat,
    /// dog), an audio prompt and two feedback voices. The parameters are inserted as attributes of
    /// its only parameter record, so they must be valid XML; an empty string leaves that record
    /// without values.
    /// </summary>
    private static Data CreateQuestion(string parameters) => LessonSource.Load($"""
        <Lesson><tsMCContent><Q SkillAddress="zoo" SubLevelID="2" Level="3" BasicContentID="77"><tsContentParams><P {parameters}/></tsContentParams>
          <tsBase><B Text="fox">
            <tsImage><I ImageAttributeName="40x40" ImageFilename="Small"/><I ImageAttributeName="85x85" ImageFilename="Fox"/></tsImage>
            <tsVO><V ActorName="Host" VOFilename="SndFox"/></tsVO>
          </B></tsBase>
          <tsAnswers><A Text="fox" CorrectAnswer="1"/><A Text="cat"/><A Text="vixen" CorrectAnswer="1"/><A Text="dog"/></tsAnswers>
          <tsContentPrompts><C>
            <tsAudioPrompt><P><tsPromptItem><I><tsVO><V ActorName="Host" VOFilename="SndAsk"/></tsVO></I></tsPromptItem></P></tsAudioPrompt>
            <tsPositiveFeedback>
              <F><tsPromptItem><I><tsVO><V ActorName="Host" VOFilename="SndYes"/></tsVO></I></tsPromptItem></F>
              <F><tsPromptItem><I><tsVO><V ActorName="Host" VOFilename="SndGood"/></tsVO></I></tsPromptItem></F>
            </tsPositiveFeedback>
          </C></tsContentPrompts></Q></tsMCContent></Lesson>
        """);

    /// <summary>Checks that one of the correct answers was drawn. Returns all correct answers, then the other drawn ones in sorted order.</summary>
    private static IEnumerable<string> Answers(QuestionItem question, string[] correct)
    {
        List<string> drawn = [.. question.pAnswerList.Select(answer => $"{answer!.pbCorrect} {answer.pText![0]}")];
        // Exactly one of the correct answers may be among the drawn ones. The result then names
        // them all, so the caller's expected list is the same whichever was picked.
        Assert.Single(drawn.Intersect(correct));
        return correct.Concat(drawn.Except(correct).Order());
    }
}
