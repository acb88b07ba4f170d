/*
 * Hands out the prompt and the questions of a game after loading their images and sounds.
 * LoadQuestionAssets steps through the current round, fills mQuestions and lets CollectAssets
 * gather what must be loaded. LoadAssets then starts the loads, and OnAssetLoaded counts them down
 * until OnAllLoaded reports to the caller. All requests share mQuestions and mAssetCount, so start
 * the next one only after the previous one has called back.
 */
using System.Linq;

namespace Veltrix.Web;

public partial class TavrelContentManager
{
    private readonly List<Question> mQuestions = [];
    private int mAssetCount;

    /// <summary>Returns the images and sounds with which the game begins.</summary>
    public List<Asset>? GetPrompt() => mQuestionResponse?.Prompt;

    public void GetPrompt(Action<List<Asset>?> onPromptAssetsLoaded) => LoadAssets(GetLoadable(GetPrompt()), () => onPromptAssetsLoaded(GetPrompt()));

    /// <summary>
    /// The callback gets null if the round has no further question.
    /// </summary>
    public void GetQuestion(Action<Question?> onQuestionLoaded) => LoadQuestionAssets(1, () => onQuestionLoaded(mQuestions.FirstOrDefault()));

    /// <summary>Loads the next questions with their images and sounds. With a negative count, loads the whole round.</summary>
    public void GetQuestions(Action<List<Question>> onAllQuestionLoaded, int count = -1) =>
        LoadQuestionAssets(count < 0 ? FindRound(pRoundIndex)?.Questions?.Count ?? 0 : count, () => onAllQuestionLoaded(mQuestions));

    /// <summary>
    /// Texts must be left out: LoadAsset never calls back for them, so the countdown in mAssetCount
    /// would not reach zero.
    /// </summary>
    private static List<Asset> GetLoadable(IEnumerable<Asset>? assets) => [.. (assets ?? []).Where(asset => asset.pIsLoadable)];

    /// <summary>
    /// Adds random repeats of the matching answers to the list itself. With 2 wrong answers and 5
    /// required, 3 are added; with none to repeat, nothing is. A second pass over the same question
    /// finds enough answers and adds no more.
    /// </summary>
    private static void AddRepetitions(List<Answer> answers, bool correct, int requiredCount)
    {
        List<Answer> matchingAnswers = answers.FindAll(answer => answer.IsCorrectAnswer == correct);
        for (int i = matchingAnswers.Count; i < requiredCount && matchingAnswers.Count > 0; i++)
        {
            answers.Add(matchingAnswers[Runtime.Current.Random.Range(0, matchingAnswers.Count)]);
        }
    }

    private void LoadQuestionAssets(int count, Action onLoaded)
    {
        // GetQuestions passes on this very list, so a caller that keeps it sees it change here.
        mQuestions.Clear();
        List<Asset> assets = [];
        if (FindRound(pRoundIndex) is { } round)
        {
            for (int i = 0; i < count; i++)
            {
                // The index moves before it is used, so it must be -1 for the round to start with
                // its first question.
                pQuestionIndex++;
                if (pQuestionIndex >= (round.Questions?.Count ?? 0))
                {
                    // Running out does not stop the callback: with 2 questions left and a count of
                    // 5, it gets those 2.
                    VlxDebug.LogError("========== All questions have already been displayed =========");
                    continue;
                }
                Question question = round.Questions![pQuestionIndex];
                mQuestions.Add(question);
                assets.AddRange(CollectAssets(question));
            }
        }
        LoadAssets(assets, onLoaded);
    }

    private List<Asset> CollectAllAssets(UserQuestionResponse content)
    {
        List<Asset> assets = GetLoadable(content.Prompt);
        if (content.Rounds is null)
        {
            VlxDebug.Log("Rounds is Null!", 1);
            return assets;
        }
        foreach (Round round in content.Rounds)
        {
            if (round.Questions is null)
            {
                VlxDebug.Log("Questions is Null!", 1);
            }
            assets.AddRange((round.Questions ?? []).SelectMany(CollectAssets));
        }
        return assets;
    }

    /// <summary>Returns the images and sounds of a question. Also repeats answers in it, if that is allowed and there are too few.</summary>
    private List<Asset> CollectAssets(Question question)
    {
        if (question.Parts is null)
        {
            VlxDebug.Log("Question Parts is Null!", 1);
        }
        List<Asset> assets = GetLoadable(question.Parts);
        if (question.Answers is null)
        {
            VlxDebug.Log("Answers is Null!", 1);
            return assets;
        }
        if (_AllowDuplicates && mQuestionResponse?.GameSetup is { } setup)
        {
            AddRepetitions(question.Answers, correct: true, setup.CorrectAnswer);
            AddRepetitions(question.Answers, correct: false, setup.InCorrectAnswer);
        }
        assets.AddRange(question.Answers.SelectMany(answer => GetLoadable(answer.Parts)));
        return assets;
    }

    /// <summary>Loads images and sounds. When the last load has ended, calls the callback, and also the one that waits for the game's content.</summary>
    private void LoadAssets(List<Asset> assets, Action? onLoaded)
    {
        // The full count is set before any load starts, so that a load that calls back at once
        // cannot end the countdown early.
        mAssetCount = assets.Count;
        if (assets.Count == 0)
        {
            // With no assets no load would ever call back, so the end is reported here.
            OnAllLoaded(onLoaded);
        }
        assets.ForEach(asset => asset.LoadAsset(_ => OnAssetLoaded(onLoaded), null));
    }

    /// <summary>
    /// Runs for failed loads too, so a missing file does not keep the game waiting.
    /// </summary>
    private void OnAssetLoaded(Action? onLoaded)
    {
        mAssetCount--;
        if (mAssetCount <= 0)
        {
            OnAllLoaded(onLoaded);
        }
    }

    private void OnAllLoaded(Action? onLoaded)
    {
        ReportContent();
        onLoaded?.Invoke();
    }
}
