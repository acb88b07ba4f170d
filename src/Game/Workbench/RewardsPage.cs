using System.Globalization;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Reward;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Opens chests that hold made-up cards, and ends a little game with a score: nothing of it is the player's.</summary>
public class RewardsPage : UI
{
    public SceneObject _Display;
    public SceneObject _Result;
    public List<MadeUpCard> _Cards = [];

    private const int GAME_SCORE = 500;

    private UIRewardsDB? mResult;

    protected override void OnStarted()
    {
        base.OnStarted();
        WorkbenchGuest.Pretend(new UserGameCurrency());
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

    /// <summary>The services pay whoever plays.</summary>
    private IEnumerator EndGame(bool isWon)
    {
        if (mResult == null)
        {
            mResult = Instantiate(_Result).Get<UIRewardsDB>()!;
            yield return WorkbenchGuest.SignIn();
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

/// <summary>Something that a made-up chest holds.</summary>
public class MadeUpCard
{
    /// <summary>The rarity of the chest, from 1.</summary>
    public int _Chest;
    public int _ItemID;
    public string _Name = "";
    public string _Picture = "";
    public int _Quantity = 1;

    /// <summary>A character's level; 0 for other items.</summary>
    public int _Level;
    public int _Stars = 1;

    /// <summary>Far above the numbers of what players own, so nothing of theirs is sold in place of a card.</summary>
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
                Pairs = [Pair(DataManager.LEVEL, _Level), Pair(DataManager.STAR_LEVEL, _Stars)],
            };
            entry.UserItemAttributes.Init();
        }
        return entry;
    }

    private static Pair Pair(string key, int value) => new() { PairKey = key, PairValue = value.ToString(CultureInfo.InvariantCulture) };
}
