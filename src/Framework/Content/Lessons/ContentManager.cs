namespace Veltrix.Content;

/// <summary>Loads a lesson and gives a game its questions, one after another.</summary>
public partial class ContentManager : VlxBehaviour
{
    private const string CONTENT_FOLDER = "RS_CONTENT/";

    /// <summary>Sizes of the images to load.</summary>
    public string[] _ImageSize = ["85x85"];

    /// <summary>Names of the speakers whose voices are loaded.</summary>
    public string[] _ActorName = ["Host"];

    public bool _IsUnique = true;
    public ContentInfo _ContentInfo = new();
    public ContentFilter _ContentFilter = new();
    public ContentBase.ContentTypes _ContentType;

    private OnContentLoadedEvent? mOnContentLoaded;
    private OnContentLoadedEvent? mOnContentFileLoaded;
    private AssetBundle? mAssetBundle;
    private string mBundleName = "";

    public delegate void OnContentLoadedEvent();

    /// <summary>Index of the last question that was returned; -1 before the first one.</summary>
    public int pCurrentQuestionIndex { get; private set; } = -1;

    public ContentInterface? pCM { get; private set; }

    /// <summary>The questions; null if they could not be loaded.</summary>
    public ContentBase? pContentBase { get; private set; }

    /// <summary>Loads the lesson. The callback is always called; if <see cref="pContentBase"/> is null then, something could not be loaded.</summary>
    public void Init(OnContentLoadedEvent? onContentLoaded)
    {
        mOnContentLoaded = onContentLoaded;
        pCurrentQuestionIndex = -1;
        pContentBase = null;
        // Loads that were started by an earlier call must not send messages any more.
        pCM?.ForgetTarget();
        if (!ContentLessonData.pSetByLessonMenu)
        {
            ContentLessonData.pContentFile = _ContentInfo._File;
            ContentLessonData.pContentTableName = _ContentInfo._TableName;
            ContentLessonData.pAssetBundleName = _ContentInfo._AssetBundleName;
            ContentLessonData.pMinQuestionsPerRound = _ContentInfo._MinQuestionsPerRound;
            ContentLessonData.pTargetMasteryPercentage = _ContentInfo._TargetMasteryPercentage;
        }
        string bundle = ContentLessonData.pAssetBundleName ?? "";
        if (bundle != mBundleName)
        {
            mAssetBundle = null;
            mBundleName = bundle;
        }
        if (bundle.Length == 0 || mAssetBundle != null)
        {
            LoadList();
        }
        else
        {
            ResourceManager.Load(CONTENT_FOLDER + bundle, OnBundleLoaded, ResourceType.ASSET_BUNDLE);
        }
    }

    /// <summary>Loads the lesson's next file. Its questions are then available through <see cref="pCM"/>.</summary>
    public void LoadContentFile(OnContentLoadedEvent? callback)
    {
        if (pCM is null)
        {
            EngineLog.Error("Content has not been initialized!", this);
            return;
        }
        mOnContentFileLoaded = callback;
        pCM.LoadContentFile(nameof(OnContentFileLoaded));
    }

    public void EndRound(bool completed) => pCM?.EndRound(completed);

    public void SetResultSuccess(Answer_Old answer) => pCM?.SetResultSuccess(answer._ContentRK);

    private void OnBundleLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (this == null)
        {
            ResourceManager.Unload(inURL);
            return;
        }
        mAssetBundle = inObject as AssetBundle;
        if (mAssetBundle == null)
        {
            mOnContentLoaded?.Invoke();
            return;
        }
        BundleReference.Add(Owner, inURL);
        LoadList();
    }

    private void LoadList()
    {
        // This runs twice if Init was called again while the bundle was loading.
        pCM?.ForgetTarget();
        pCM = new ContentInterface();
        pCM.InitCM(Owner, nameof(OnContentReady));
    }

    private void OnContentReady() => pCM!.LoadContentFile(nameof(LoadContentFileReady));

    private void LoadContentFileReady()
    {
        pCM!.BeginRound();
        string parser = _ContentType switch
        {
            ContentBase.ContentTypes.MCTraditional => "MCContentTraditional",
            ContentBase.ContentTypes.MCMany => "MCContentMany",
            ContentBase.ContentTypes.MCOneToOne => "MCContentOneToOne",
            ContentBase.ContentTypes.Seq => "SeqContent",
            ContentBase.ContentTypes.Basic => "BasicContent",
            _ => "",
        };
        pContentBase = pCM.GetContent<ContentBase>(_ContentInfo._MinQuestionsPerRound, _IsUnique, parser, _ActorName, _ImageSize, _ContentFilter);
        mOnContentLoaded?.Invoke();
    }

    private void OnContentFileLoaded() => mOnContentFileLoaded?.Invoke();

    /// <summary>Number of answers to a question, and length of a sequence.</summary>
    public class ContentFilter
    {
        /// <summary>Number of correct answers, for questions that have several.</summary>
        public int _NumCorrect = 1;

        /// <summary>Number of wrong answers.</summary>
        public int _NumDistract = 5;

        /// <summary>Whether questions with several correct answers have a display area.</summary>
        public bool _UseDisplay;

        /// <summary>Whether answers are repeated if there are too few.</summary>
        public bool _AllowDups;

        public int _MaxSeqLength = 1;
    }
}
