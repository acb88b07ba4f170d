using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    private bool mHasGear;

    /// <summary>The player may have chosen to see each level's stories only once.</summary>
    public bool pShowStorySequence { get; private set; }

    /// <summary>
    /// Shows a story and then goes on, once, whether it is seen to its end, skipped, missing or can't be loaded. A battle that
    /// is left meanwhile doesn't go on.
    /// </summary>
    public void PlayStory(string path, Action next)
    {
        if (!pShowStorySequence || path.Length == 0)
        {
            next();
            return;
        }
        bool isOver = false;
        Open<StorySequenceController>(path, story =>
        {
            if (story == null)
            {
                GoOn();
            }
            else
            {
                story.Show(GoOn, GoOn, destroyOnCompletion: true);
            }
        });

        void GoOn()
        {
            if (!isOver)
            {
                isOver = true;
                next();
            }
        }
    }

    /// <summary>Makes a copy of a bundle's template while the gear turns; it may fail. Nobody hears of it who has left the battle.</summary>
    private void Open<T>(string path, Action<T?> onOpened) where T : Component
    {
        ShowGear(true);
        Load(path, loaded =>
        {
            if (pInstance != this)
            {
                if (loaded is SceneObject)
                {
                    ResourceManager.Unload(path);
                }
                return;
            }
            ShowGear(false);
            T? part = null;
            if (loaded is SceneObject template)
            {
                SceneObject copy = Instantiate(template);
                // A lesson that the player knows is gone at once.
                if (copy != null)
                {
                    BundleUser.Add(copy, path);
                    part = copy.Get<T>();
                }
                if (part == null)
                {
                    Destroy(copy);
                }
            }
            onOpened(part);
        });
    }

    private static bool ShowsStories(SelectedLevelInfo selected) =>
        selected._Land == null
        || GamePairData.pPairData?.GetBoolValue(DataManager.TOGGLE_STORYSEQUENCE, false) != true
        || PlayerProgress.GetPlayerProgress()?.IsLevelAlreadyPlayed(selected) != true;

    /// <summary>Loads from a bundle and answers once, also in vain, also for a path that leads into no bundle.</summary>
    private static void Load(string path, Action<object?> onEnded)
    {
        if (path.Split('/').Length != 3)
        {
            onEnded(null);
            return;
        }
        ResourceManager.LoadAssetFromBundle(
            path,
            (_, loadEvent, _, loaded, _) =>
            {
                if (loadEvent is ResourceLoadEvent.COMPLETE or ResourceLoadEvent.ERROR)
                {
                    onEnded(loaded);
                }
            },
            typeof(EngineObject));
    }

    /// <summary>The scene opens when everything that the battle may show has been loaded, or could not be.</summary>
    private void LoadAhead()
    {
        string[] paths = [.. PathsAhead().Where(static path => path.Length > 0).Distinct()];
        int left = paths.Length;
        Get<ObjectStatus>()!.pIsReady = left == 0;
        foreach (string path in paths)
        {
            Load(path, _ =>
            {
                if (--left == 0 && this != null)
                {
                    Get<ObjectStatus>()!.pIsReady = true;
                }
            });
        }
    }

    private IEnumerable<string> PathsAhead()
    {
        IEnumerable<string> stories = !pShowStorySequence ? [] :
        [
            pLevel._IntroStorySequencePath,
            pLevel._OutroPrefabs._VictoryStorySequencePath,
            pLevel._OutroPrefabs._DefeatStorySequencePath,
            pLevel._BonusPrefabs._VictoryStorySequencePath,
            pLevel._BonusPrefabs._DefeatStorySequencePath,
            .. pLevel._Waves.SelectMany(static wave => new[] { wave._WaveStorySequencePath, wave._BackgroundTexturePath }),
        ];
        return IsPowerUpTutorialCompleted() ? stories : stories.Append(_PowerUpGameplayTutorialPrefabPath);
    }

    private string EndingOf(LevelData.OutroSequences stories) => mGameWon ? stories._VictoryStorySequencePath : stories._DefeatStorySequencePath;

    private void ShowGear(bool show)
    {
        if (mHasGear != show)
        {
            mHasGear = show;
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
    }
}
