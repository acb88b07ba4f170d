/*
 * Turns the sample cards into item entries, registers them as the guest's data and opens one popup
 * at a time on them. Before a training panel or a result opens, the level and star of the first
 * entry are overwritten, so each button starts from the same growth whatever was clicked before.
 * Feeding uses the entry as the last action left it.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Trains, ascends and feeds made-up characters. Nothing can be paid for here, so the results have buttons of their own.</summary>
public class GrowthPage : UI
{
    /// <summary>Prefab with the panels for training and ascending.</summary>
    public SceneObject _Panels;
    public SceneObject _Result;
    public SceneObject _FeedPopup;
    public CharacterTrainingManager _Manager;

    /// <summary>The first card is the one that grows; the others can be consumed.</summary>
    public List<SampleCard> _Cards = [];

    /// <summary>
    /// The popup that is open, or null. Each action closes it before it creates another.
    /// </summary>
    private SceneObject? mPopup;
    private UserItemData[] mEntries = [];

    protected override void OnStarted()
    {
        base.OnStarted();
        // The numbers given to the entries start at 1, while their indexes start at 0.
        mEntries = [.. _Cards.Select(static (card, index) => card.MakeEntry(index + 1))];
        WorkbenchGuest.SetSampleData(new UserGameCurrency(12500, 300), mEntries);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        switch (widget.Name)
        {
            case "Train":
                ShowTraining(TrainingType.TRAIN, level: 3, star: 1);
                break;
            case "Ascend":
                ShowTraining(TrainingType.EVOLVE, level: 10, star: 1);
                break;
            case "Trained":
                ShowResult(5, level: 3, star: 1, newLevel: 8, newStar: 1);
                break;
            case "Ascended":
                // Ascending raises the star from 1 to 2 and puts the level back from 10 to 1.
                ShowResult(2, level: 10, star: 1, newLevel: 1, newStar: 2);
                break;
            case "Feed":
                Close();
                UIPetFeedPopup popup = Instantiate(_FeedPopup).Get<UIPetFeedPopup>()!;
                mPopup = popup.Owner;
                popup.Open(mEntries[0]);
                break;
        }
    }

    private void Close()
    {
        Destroy(mPopup);
        mPopup = null;
    }

    private void ShowTraining(TrainingType type, int level, int star)
    {
        Close();
        // The growth is written before the manager gets the character and opens its panel, so both
        // work with the requested level and star.
        SetGrowth(level, star);
        mPopup = Instantiate(_Panels);
        _Manager.SetCharacter(mEntries[0], mPopup.Get<UICharacterDetails>()!);
        _Manager.ShowTrainingUI(type);
    }

    /// <summary>
    /// The order matters: the old growth is written and read into pPreviousGrowth, and only then is
    /// the new one written. With the new values first, the result would have no difference to show.
    /// </summary>
    private void ShowResult(int cards, int level, int star, int newLevel, int newStar)
    {
        Close();
        SetGrowth(level, star);
        UICharacterTrainingResult result = Instantiate(_Result).Get<UICharacterTrainingResult>()!;
        mPopup = result.Owner;
        result.pPreviousGrowth = CharacterGrowth.Of(mEntries[0]);
        SetGrowth(newLevel, newStar);
        _Manager.SetCharacter(mEntries[0], null);
        // The consumed cards follow the growing one: with 5 cards the range is 1..6, which takes
        // the entries 1 to 5, so at least six sample cards are needed. The character counts as
        // evolved only if its star went up, as from 1 to 2.
        result.ShowResult(mEntries[1..(cards + 1)], isLeveledUp: true, isAbilityLeveledUp: false, inIsEvolved: newStar > star);
    }

    /// <summary>
    /// Changes the entry only locally, without a sync to the server. The experience is "0" at level
    /// 1 and "20" at other levels.
    /// </summary>
    private void SetGrowth(int level, int star)
    {
        UserItemData character = mEntries[0];
        ItemManager.UpdateItemPairData(
            character,
            new Dictionary<string, string>
            {
                [DataManager.LEVEL] = $"{level}",
                [DataManager.STAR_LEVEL] = $"{star}",
                [DataManager.CHARACTER_XP] = level == 1 ? "0" : "20",
            },
            syncWithServer: false);
        character.UserItemAttributes!.PrepareArray();
    }
}
