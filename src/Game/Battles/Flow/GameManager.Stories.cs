using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    /// <summary>Seconds to wait for a story or tutorial, once before the scene opens and again when it is due. Then the battle continues without it.</summary>
    private const float MAX_LOAD_SECONDS = 8f;

    private bool mIsGearShown;

    /// <summary>Whether stories are shown. The player can choose to see the stories of each level only once.</summary>
    public bool pShowStorySequence { get; private set; }

    /// <summary>
    /// Shows a story and then calls <paramref name="next"/> exactly once, even if the story is skipped, missing or cannot be loaded.
    /// Does not call it if the player has left the battle.
    /// </summary>
    public void PlayStory(string path, Action next)
    {
        if (!pShowStorySequence || path.Length == 0)
        {
            next();
            return;
        }
        bool hasContinued = false;
        CreateFromBundle<StorySequenceController>(path, story =>
        {
            if (story == null)
            {
                Continue();
            }
            else
            {
                story.Show(Continue, Continue, destroyOnCompletion: true);
            }
        });

        void Continue()
        {
            if (!hasContinued)
            {
                hasContinued = true;
                next();
            }
        }
    }

    /// <summary>
    /// Creates an object from a bundle and shows the loading gear meanwhile. The callback receives null on failure. It is not called
    /// if the player has left the battle.
    /// </summary>
    private void CreateFromBundle<T>(string path, Action<T?> onOpened) where T : Component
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
            T? component = null;
            if (loaded is SceneObject template)
            {
                SceneObject instance = Instantiate(template);
                // A tutorial that the player has completed destroys itself at once.
                if (instance != null)
                {
                    BundleReference.Add(instance, path);
                    component = instance.Get<T>();
                }
                if (component == null)
                {
                    Destroy(instance);
                }
            }
            onOpened(component);
        });
    }

    private static bool ShouldShowStories(SelectedLevelInfo selected) =>
        selected._Land == null
        || GamePairData.pPairData?.GetBoolValue(DataManager.TOGGLE_STORYSEQUENCE, false) != true
        || PlayerProgress.GetPlayerProgress()?.IsLevelAlreadyPlayed(selected) != true;

    /// <summary>
    /// Loads an asset from a bundle, whose path has three parts. The callback is called once, with null on failure, for any other
    /// path, or after <see cref="MAX_LOAD_SECONDS"/>.
    /// </summary>
    private void Load(string path, Action<object?> onEnded)
    {
        if (path.Split('/').Length != 3)
        {
            onEnded(null);
            return;
        }
        bool hasEnded = false;
        ResourceManager.LoadAssetFromBundle(
            path,
            (_, loadEvent, _, loaded, _) =>
            {
                if (loadEvent is ResourceLoadEvent.COMPLETE or ResourceLoadEvent.ERROR)
                {
                    End(loaded);
                }
            },
            typeof(EngineObject));
        StartRoutine(EndAfterTimeout());

        IEnumerator EndAfterTimeout()
        {
            yield return Wait.UnscaledSeconds(MAX_LOAD_SECONDS);
            End(null);
        }

        void End(object? loaded)
        {
            if (!hasEnded)
            {
                hasEnded = true;
                onEnded(loaded);
            }
            else if (!IsNullOrDestroyed(loaded))
            {
                ResourceManager.Unload(path);
            }
        }
    }

    /// <summary>Loads everything that the battle may show. The scene opens when each load has ended, successfully or not.</summary>
    private void Preload()
    {
        string[] paths = [.. GetPreloadPaths().Where(static path => path.Length > 0).Distinct()];
        int remainingLoads = paths.Length;
        Get<ObjectStatus>()!.pIsReady = remainingLoads == 0;
        foreach (string path in paths)
        {
            Load(path, _ =>
            {
                if (--remainingLoads == 0 && this != null)
                {
                    Get<ObjectStatus>()!.pIsReady = true;
                }
            });
        }
    }

    private IEnumerable<string> GetPreloadPaths()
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

    private string GetEndingPath(LevelData.OutroSequences stories) => mGameWon ? stories._VictoryStorySequencePath : stories._DefeatStorySequencePath;

    private void ShowGear(bool show)
    {
        if (mIsGearShown != show)
        {
            mIsGearShown = show;
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
    }
}
