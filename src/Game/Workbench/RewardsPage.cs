using System.Globalization;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Reward;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Opens chests with made-up cards, and ends a small game with a score. The player doesn't get to keep any of the cards.</summary>
public class RewardsPage : UI
{
    public SceneObject _Display;
    public SceneObject _Result;
    public List<SampleCard> _Cards = [];

    private const int GAME_SCORE = 500;

    private UIRewardsDB? mResult;

    protected override void OnStarted()
    {
        base.OnStarted();
        WorkbenchGuest.SetSampleData(new UserGameCurrency());
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        int chest = Array.IndexOf(["Coins", "Wooden", "Silver", "Golden", "Magic"], widget.Name);
        if (chest >= 0)
        {
            Instantiate(_Display).Get<UiRewardDisplay>()!.Open(display => Fill(display, chest), container: null, allowSell: true);
        }
        else if (widget.Name is "Won" or "Lost")
        {
            StartRoutine(EndGame(widget.Name == "Won"));
        }
    }

    /// <summary>Shows the result of a game. A guest is logged in first, because the server pays the player.</summary>
    private IEnumerator EndGame(bool isWon)
    {
        if (mResult == null)
        {
            mResult = Instantiate(_Result).Get<UIRewardsDB>()!;
            yield return WorkbenchGuest.LogIn();
        }
        mResult.Show(GAME_SCORE, () => StartRoutine(EndGame(!isWon)), null, isWon);
    }

    private void Fill(UiRewardDisplay display, int chest)
    {
        display.SetLootBoxRarity((RarityType)Math.Max(chest, 1), RewardLootBoxType.GAMEPLAY);
        for (int i = 0; i < _Cards.Count; i++)
        {
            if (_Cards[i]._Chest == chest)
            {
                display.AddItemReward(_Cards[i].MakeEntry(id: i + 1));
            }
        }
        display.AddCashRewards(120 * (chest + 1), chest % 2 == 0 ? 5 : 0);
        display.RedeemAllRewards();
    }
}

/// <summary>A made-up item or character for the pages of the workbench.</summary>
public class SampleCard
{
    /// <summary>Rarity of the chest that contains it, from 1.</summary>
    public int _Chest;
    public int _ItemID;
    public string _Name = "";
    public string _Picture = "";
    public int _Quantity = 1;

    /// <summary>A character's level; 0 for other items.</summary>
    public int _Level;
    public int _Stars = 1;

    /// <summary>Far above the IDs of real inventory entries, so that selling a card never sells something that the player owns.</summary>
    private const int FIRST_ID = 900_000_000;

    public UserItemData MakeEntry(int id)
    {
        var item = new ItemData { ItemID = _ItemID, ItemName = _Name, IconName = _Picture };
        var entry = new UserItemData { Item = item, UserInventoryID = FIRST_ID + id, Quantity = _Quantity };
        if (_Level > 0)
        {
            item.Category = [new ItemDataCategory { CategoryId = ItemCategory.CHARACTER_CATEGORYID }];
            entry.UserItemAttributes = new PairData
            {
                Pairs = [CreatePair(DataManager.LEVEL, _Level), CreatePair(DataManager.STAR_LEVEL, _Stars)],
            };
            entry.UserItemAttributes.Init();
        }
        return entry;
    }

    private static Pair CreatePair(string key, int value) => new() { PairKey = key, PairValue = value.ToString(CultureInfo.InvariantCulture) };
}
