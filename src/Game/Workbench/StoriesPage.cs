/*
 * Lists the stories by title and plays the one that is clicked, one at a time. Two things load
 * independently: LoadSpecies gets the creature's data after a guest login, and Open loads the
 * story's prefab from its bundle. A story opened before the species has arrived plays with its
 * creature slots unchanged.
 */
using System.Linq;
using Brindlemoor.Creatures;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Plays each of the game's stories, with a creature that replaces the player's own. The title screen is shown above the list of stories.</summary>
public class StoriesPage : UI
{
    private const string BUNDLE_PATH = "RS_DATA/stories/";

    /// <summary>Prefab names of the stories; <see cref="_Titles"/> has their titles in the same order.</summary>
    public string[] _Stories = [];
    /// <summary>
    /// Paired with the stories by index; if one list is longer, its extra entries are left out of
    /// the menu.
    /// </summary>
    public string[] _Titles = [];

    /// <summary>Item ID of the creature's species.</summary>
    public int _Species;
    public UIMenu _Menu;
    public UIWidget _Report;

    private ItemData? mSpecies;
    private StorySequenceController? mStory;

    protected override void OnStarted()
    {
        base.OnStarted();
        foreach ((string story, string title) in _Stories.Zip(_Titles))
        {
            // The widget is named after the prefab, and OnClick uses that name to find the bundle.
            _Menu.AddWidget(story)!.pText = title;
        }
        StartRoutine(LoadSpecies());
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        // Nothing in this class sets mStory back to null. The next story can open because the last
        // one is destroyed on completion and then compares equal to null.
        if (_Stories.Contains(widget.Name) && mStory == null)
        {
            Open(widget.Name);
        }
    }

    private IEnumerator LoadSpecies()
    {
        yield return WorkbenchGuest.LogIn();
        if (!WorkbenchGuest.pIsReady)
        {
            yield break;
        }
        GameData.Init();
        yield return Wait.Until(static () => GameData.pIsReady);
        ItemData.Load(_Species, (_, item, _) => mSpecies = item);
    }

    private void Open(string story)
    {
        string path = BUNDLE_PATH + story;
        ResourceManager.LoadAssetFromBundle(
            path,
            (_, loadEvent, _, loaded, _) =>
            {
                // Checked again because loading takes time: the page may have been closed, or a
                // second click may have started another load that finished first.
                if (loadEvent is ResourceLoadEvent.COMPLETE && loaded is SceneObject template && this != null && mStory == null)
                {
                    SceneObject copy = Instantiate(template);
                    BundleReference.Add(copy, path);
                    mStory = copy.Get<StorySequenceController>()!;
                    ShowCreature(copy);
                    mStory.Show(() => _Report.pText = "That was the story.", () => _Report.pText = "Skipped.", destroyOnCompletion: true);
                }
            },
            typeof(SceneObject));
    }

    private void ShowCreature(SceneObject story)
    {
        if (mSpecies is null)
        {
            return;
        }
        // Includes inactive slots, so that creatures in parts of the story that are still hidden
        // are replaced too.
        foreach (UIStorySequencePlayerWumble creatureSlot in story.GetAllBelow<UIStorySequencePlayerWumble>(includeInactive: true))
        {
            UIWumbleDisplay.Load((display, _) => display.SetWumbleDisplay(mSpecies), creatureSlot, null, showNonParts: false);
        }
    }
}
