using System.Linq;
using Brindlemoor.Creatures;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Tells each of the game's stories, with a creature that stands in for the player's own. Above them is a title screen.</summary>
public class StoriesPage : UI
{
    private const string BUNDLE = "RS_DATA/stories/";

    /// <summary>The templates of the stories, and how the page calls them.</summary>
    public string[] _Stories = [];
    public string[] _Titles = [];

    /// <summary>The item of the creature that is shown.</summary>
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
            _Menu.AddWidget(story)!.pText = title;
        }
        StartRoutine(FindCreature());
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (_Stories.Contains(widget.Name) && mStory == null)
        {
            Open(widget.Name);
        }
    }

    private IEnumerator FindCreature()
    {
        yield return WorkbenchGuest.SignIn();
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
        string path = BUNDLE + story;
        ResourceManager.LoadAssetFromBundle(
            path,
            (_, loadEvent, _, loaded, _) =>
            {
                if (loadEvent is ResourceLoadEvent.COMPLETE && loaded is SceneObject template && this != null && mStory == null)
                {
                    SceneObject copy = Instantiate(template);
                    BundleUser.Add(copy, path);
                    mStory = copy.Get<StorySequenceController>()!;
                    LendCreature(copy);
                    mStory.Show(() => _Report.pText = "That was the story.", () => _Report.pText = "Skipped.", destroyOnCompletion: true);
                }
            },
            typeof(SceneObject));
    }

    private void LendCreature(SceneObject story)
    {
        if (mSpecies is null)
        {
            return;
        }
        foreach (UIStorySequencePlayerWumble place in story.GetAllBelow<UIStorySequencePlayerWumble>(includeInactive: true))
        {
            UIWumbleDisplay.Load((display, _) => display.SetWumbleDisplay(mSpecies), place, null, showNonParts: false);
        }
    }
}
