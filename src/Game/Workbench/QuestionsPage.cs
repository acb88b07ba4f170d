/*
 * Runs the chosen lesson as a queue of question steps and gives feedback on each answer.
 * LoadLesson empties the page, notes the lesson in mLesson and starts its Init, whose callback
 * leads to StartLesson. That method fills mSteps from QuestionStep.GetAll, or prints keys and
 * values if the content is a BasicContent. ShowStep draws the head of the queue, and a click on an
 * answer goes to SubmitAnswer, which moves on to the next step or ends the round.
 */
using System.Globalization;
using System.Linq;
using Veltrix.Content;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Plays a short round of each kind of lesson with a logged-in guest. The kind without questions shows its values.</summary>
public class QuestionsPage : GuestPage
{
    private const string EFFECTS = "SFX_Pool";

    /// <summary>One for each lesson, in the same order.</summary>
    public List<UIToggleButton> _Tabs = [];

    public List<ContentManager> _Lessons = [];

    /// <summary>The instructions for each lesson.</summary>
    public List<string> _Tasks = [];

    public UIWidget _Question;
    public UIWidget _Picture;
    public UIMenu _Answers;
    public UIButton _BtnAgain;
    public AudioClip? _RightSound;
    public AudioClip? _WrongSound;

    /// <summary>
    /// The step on screen stays at the head until its right answers are found, so ShowStep and
    /// SubmitAnswer both use Peek. While the queue is empty, OnClick ignores answers.
    /// </summary>
    private readonly Queue<QuestionStep> mSteps = [];
    /// <summary>
    /// The lesson requested last, or null before the first one. Callbacks of other lessons are
    /// recognised by comparing with it.
    /// </summary>
    private ContentManager? mLesson;
    private int mFoundInStep;
    private int mRightCount;
    private int mTries;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Clear();
    }

    protected override IEnumerator LoadContent()
    {
        pState = WidgetState.INTERACTIVE;
        // FindIndex gives -1 if no tab is checked, and Math.Max turns that into 0, the first
        // lesson.
        LoadLesson(_Lessons[Math.Max(0, _Tabs.FindIndex(static tab => tab._Checked))]);
        yield break;
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
        ContentManager lesson = _Lessons[_Tabs.IndexOf(toggleButton)];
        // A tab also raises this event for its initial state.
        if (isChecked && mLesson != null && lesson != mLesson)
        {
            LoadLesson(lesson);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnAgain)
        {
            LoadLesson(mLesson!);
        }
        else if (widget.pData is Answer_Old answer && mSteps.Count > 0)
        {
            SubmitAnswer(widget, answer);
        }
    }

    private void Clear()
    {
        mSteps.Clear();
        _Answers.ClearChildren();
        _Question.pText = "";
        _Picture.pVisible = false;
        _BtnAgain.pVisible = false;
    }

    private void LoadLesson(ContentManager lesson)
    {
        Clear();
        mLesson = lesson;
        (mRightCount, mTries) = (0, 0);
        _Report.pText = "The lesson is being fetched...";
        // The callback may come after the player has chosen another tab or left the page. Without
        // the check inside it, a late lesson would put its questions on top of the current one.
        lesson.Init(() =>
        {
            if (this != null && lesson == mLesson)
            {
                StartLesson(lesson);
            }
        });
    }

    private void StartLesson(ContentManager lesson)
    {
        _BtnAgain.pVisible = true;
        if (lesson.pContentBase is null)
        {
            _Report.pText = "The lesson could not be fetched.";
            return;
        }
        _Report.pText = _Tasks[_Lessons.IndexOf(lesson)];
        if (lesson.pContentBase is BasicContent values)
        {
            _Question.pText = string.Join(
                '\n', values.pBasicList.SelectMany(static item => item.pParamList).Select(static value => $"{value.Key}: {FormatValue(value.Value)}"));
            return;
        }
        // The steps are queued in full before the first is shown, because the choices of some
        // kinds are gathered from all questions of the lesson.
        foreach (QuestionStep step in QuestionStep.GetAll(lesson))
        {
            mSteps.Enqueue(step);
        }
        if (mSteps.Count > 0)
        {
            ShowStep();
        }
    }

    private void ShowStep()
    {
        QuestionStep step = mSteps.Peek();
        mFoundInStep = 0;
        _Question.pText = step.Text;
        _Picture.pVisible = step.Question._Texture != null;
        _Picture.pTexture = step.Question._Texture;
        _Answers.ClearChildren();
        foreach (Answer_Old choice in step.Choices)
        {
            // A choice without text still needs a name for its widget, but its visible text stays
            // empty.
            UIWidget widget = _Answers.AddWidget(choice._Text ?? "Picture")!;
            widget.pData = choice;
            widget.pText = choice._Text ?? "";
            widget.pTexture = choice._Texture;
            widget._RawImageBackground!.Owner.IsActive = choice._Texture != null;
        }
        SoundChannel.Play([.. step.Question._PromptVOs, .. step.Question._DisplayVOs], EFFECTS, 1, false, null);
    }

    private void SubmitAnswer(UIWidget widget, Answer_Old answer)
    {
        QuestionStep step = mSteps.Peek();
        bool isRight = step.IsRight(answer);
        mTries++;
        // A disabled widget can't be chosen again. Otherwise one right answer clicked twice would
        // count twice in mFoundInStep.
        widget.pState = WidgetState.DISABLED;
        SoundChannel.Play([isRight ? _RightSound : _WrongSound, .. answer._DisplayVOs], EFFECTS, 2, false, null);
        if (!isRight)
        {
            // A failure is recorded with the key of the first right choice, not of the one
            // clicked. The step stays in the queue, so the player can go on trying.
            mLesson!.pCM!.SetResultFailure(step.Choices.Find(step.IsRight)?._ContentRK);
            _Report.pText = "No, look again.";
            return;
        }
        mRightCount++;
        mLesson!.SetResultSuccess(answer);
        _Report.pText = "That is right.";
        // With two right choices, the first raises the count to 1 and the step stays; the second
        // makes it 2 and the step is removed.
        if (++mFoundInStep < step.RightChoices)
        {
            return;
        }
        mSteps.Dequeue();
        if (mSteps.Count > 0)
        {
            ShowStep();
            return;
        }
        mLesson.EndRound(true);
        _Answers.ClearChildren();
        _Picture.pVisible = false;
        _Question.pText = ContentLessonData.pCurMastered ? "You have mastered this lesson!" : "Try once more to master this lesson.";
        // Wrong clicks count as tries, too: three right answers and one mistake give "3 of 4".
        _Report.pText = $"{mRightCount} of {mTries} answers were right.";
    }

    /// <summary>
    /// Calls itself for each item of an array, so items with the parts "a", "b" and "c" become "a
    /// b, c". The invariant culture keeps numbers the same in every language.
    /// </summary>
    private static string FormatValue(object value) => value switch
    {
        AnswerItem item => string.Join(' ', item.pText ?? []),
        AnswerItem[] items => string.Join(", ", items.Select(FormatValue)),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };
}
