/*
 * Changes a character's runes while the server can't be reached, ends the game, and checks in a
 * second game on the same user folder that the last choice has won. The constructor and Dispose
 * surround each case of the theory, and the folder is what links the two stages. Within the test,
 * the order matters: the first rune is equipped online, and the fault is added before the upgrade
 * and the exchange of runes.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;

namespace Play.Tests;

/// <summary>A rune stays with the character that it was given to, even if the server receives the change late.</summary>
public sealed class RuneTests : IDisposable
{
    private const int Fang = 17501, Heart = 17502;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-rune-");
    /// <summary>
    /// Not readonly, as the test replaces it halfway through; Dispose then ends the second stage.
    /// </summary>
    private HubStage stage;

    public RuneTests() => stage = new HubStage(folder.FullName);

    /// <summary>
    /// Reads the inventory at each use, so after the restart it gives the character of the new
    /// game. It needs at least two characters.
    /// </summary>
    private static UserItemData Hero => CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)![1];

    /// <summary>
    /// Gives "17501" if Fang alone is worn; a Heart that was left on would add its number and fail
    /// the comparison.
    /// </summary>
    private static string WornRunes => string.Join(" ", RuneLinks.GetRunes(Hero).Select(static rune => rune.Item.ItemID));

    public void Dispose()
    {
        stage.Dispose();
        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_rune_is_still_worn_after_the_game_ended_offline_during_a_training(bool isKilled)
    {
        CharacterTrainingManager manager = CharacterTrainingManager.pInstance!;
        stage.Run.GiveGifts(500, new(Fang, 1), new(Heart, 1));
        manager.pCurrentCharacterItem = Hero;
        manager.EquipRune(CommonInventoryData.pInstance.FindItem(Heart)!);
        stage.Run.Hand.Wait(1f);
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "asmx"));
        ItemManager.UpgradeItem(Hero, new() { [DataManager.LEVEL] = "2" }, 0, 100, Currency.SOFT_CURRENCY, static _ => { });
        stage.Run.Hand.Wait(3f);
        manager.UnequipRune(CommonInventoryData.pInstance.FindItem(Heart)!);
        manager.EquipRune(CommonInventoryData.pInstance.FindItem(Fang)!);
        stage.Run.Hand.Wait(3f);
        // A killed game gets no chance to send or store its unsaved changes, while the other case
        // waits until SendUnsaved has called back.
        if (!isKilled)
        {
            bool isSaved = false;
            GameUtilities.SendUnsaved(() => isSaved = true);
            stage.Run.WaitUntil(() => isSaved);
        }
        stage.Dispose();

        stage = new HubStage(folder.FullName);
        // The interrupted upgrade may still be carried on after the start, so the level is read
        // when no paid change is running any more.
        stage.Run.WaitUntil(static () => !PaidChange.pIsRunning);
        stage.Run.Hand.Wait(1f);
        Assert.Equal(($"{Fang}", 2), (WornRunes, DataManager.GetLevel(Hero)));
    }
}
