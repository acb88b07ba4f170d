/*
 * Registers two console commands, one for the player's progress and one for battles and related
 * features. Each Execute matches the first argument without regard to case and passes the parsed
 * rest to a helper, which checks that the manager it needs exists before changing anything.
 * Loading clothes and testing stories go on after Execute has returned, and their results arrive
 * in callbacks. The commands hold no state of their own; what they change lives in the managers,
 * the saved progress and the game's clock.
 */
using System.Globalization;
using System.Linq;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Brindlemoor.Screens;
using Veltrix.Store;

namespace Brindlemoor.Consoles;

/// <summary>Adds the console commands that change the player's progress and control battles.</summary>
public partial class GameplayConsole : Component
{
    protected override void OnStarted()
    {
        VlxConsole.AddCommand(new ProgressCommand());
        VlxConsole.AddCommand(new GameCommand());
    }

    private sealed partial class ProgressCommand() : VlxConsole.Command("Unlock")
    {
        public override string Help() => "Unlock level <level> <land>";

        public override void Execute(List<string> args)
        {
            // The land is optional, but a level must be given; "Unlock level" alone matches
            // neither branch and does nothing.
            if (args is [var what, var level, .. var rest] && what.Equals("Level", StringComparison.OrdinalIgnoreCase))
            {
                GoTo(StringUtil.Parse(level, 1), rest.Count > 0 ? rest[0] : null);
            }
            else if (args is [var all, ..] && all.Equals("AllCustomization", StringComparison.OrdinalIgnoreCase) && CustomizationManager.pInstance != null)
            {
                WriteLine("Adding Items please wait!");
                // The answer comes later in OnStoreLoaded, so the waiting message has to be
                // written before this call.
                new StoreBundledItemLoader().Load(CustomizationManager.pInstance._CustomizationStoreIds, OnStoreLoaded, null, -1f);
            }
        }

        /// <summary>Moves the player to a level; levels and lands count from 1.</summary>
        private void GoTo(int level, string? land)
        {
            if (GameData.pInstance == null || PlayerProgress.GetPlayerProgress() is not { } progress)
            {
                WriteLine("Player Progress not found!");
                return;
            }
            // The present land is the default, so "level 3" stays in the land where the player is
            // now.
            int index = PlayerProgress.GetProgressIndices().Land;
            // Typed lands count from 1 and the array from 0, so land 2 becomes index 1.
            index = land is null ? index : StringUtil.Parse(land, index) - 1;
            // Gives null instead of throwing when the index is negative or past the last land,
            // which leads to the message below.
            LandData? landData = GameData.pInstance._LandData.ElementAtOrDefault(index);
            if (landData == null)
            {
                WriteLine("Land data not found!");
            }
            else if (level >= 1 && level - 1 <= landData.AllLevels.Count())
            {
                // The level is converted to count from 0 as well: level 5 is stored as 4. A level
                // that fails the range check above leaves the progress untouched and prints
                // nothing.
                progress.UpdateLandProgress(level - 1, index);
                // Saves after the update, without asking for a sync to the server.
                progress.SavePlayerProgress(syncToServer: false);
                PassedTutorials.MarkCompleted();
            }
        }
    }

    private sealed class GameCommand() : VlxConsole.Command("Game")
    {
        private const string NO_BATTLE = "Battle Manager Not Found!";

        public override string Help() => "Game Win <1/0> || Game wave || Game auto <mutliplier<0.1>> <loop<0/1>> <aiLevel<0/1/2/3>>";

        public override void Execute(List<string> args)
        {
            // An empty word stands for a missing argument, so the cases below can test it without
            // indexing past the end of the list.
            string word = args.Count > 1 ? args[1] : "";
            // No arguments give an empty action, which matches no case.
            switch (args is [] ? "" : args[0].ToUpperInvariant())
            {
                case "WIN":
                    // Without a value, -1 makes EndBattle print its hint; a value that is no
                    // number counts as 1, a victory.
                    EndBattle(word.Length == 0 ? -1 : StringUtil.Parse(word, 1));
                    break;
                case "WINWAVE":
                    // The call itself is part of the test: the wave is won here, and the message
                    // appears if there is no battle or WinWave returns false.
                    if (BattleManager.pInstance == null || !BattleManager.pInstance.WinWave())
                    {
                        WriteLine(NO_BATTLE);
                    }
                    break;
                // The guards on the argument count keep the indexing in each case within the list;
                // a command that is too short is ignored.
                case "GAMESPEED" when args.Count > 1:
                    SetSpeed(StringUtil.Parse(word, 1f));
                    break;
                case "AUTO" when args.Count > 1:
                    Autoplay(StringUtil.Parse(word, 1f), args.Count > 2 ? args[2] : null, args.Count > 3 ? args[3] : null);
                    break;
                case "BOSS" when args.Count > 2:
                    ChangeTitanEvent(word, int.Parse(args[2], CultureInfo.InvariantCulture));
                    break;
                case "LOADSTORYBUNDLE":
                    TestStories();
                    break;
                case "REDEEM" when args.Count > 1:
                    // int.Parse has no fallback value, unlike StringUtil.Parse, so the item must
                    // be typed as a whole number.
                    OpenBox(int.Parse(word, CultureInfo.InvariantCulture));
                    break;
            }
        }

        private void EndBattle(int result)
        {
            // Other values are refused before the battle is touched.
            if (result is not (0 or 1))
            {
                WriteLine("Enter Value 1/0");
            }
            else if (BattleManager.pInstance == null || !BattleManager.pInstance.ForceEnd(won: result == 1))
            {
                WriteLine(NO_BATTLE);
            }
            else
            {
                WriteLine(result == 1 ? "Game Victory" : "Game Defeat");
            }
        }

        private void SetSpeed(float speed)
        {
            // Zero would stop the game's time; NaN also fails this comparison and is refused.
            if (speed > 0f)
            {
                Runtime.Current.Time.Scale = speed;
            }
            else
            {
                WriteLine("Invalid Input! Enter Value above 0");
            }
        }

        /// <summary>Lets the game play this turn, or with <paramref name="loop"/> also all following ones.</summary>
        private static void Autoplay(float factor, string? loop, string? difficulty)
        {
            BattleManager? battle = BattleManager.pInstance;
            // Stops before any autoplay setting is changed, so a refused command leaves the
            // earlier ones as they were.
            if (factor <= 0f || battle == null || !battle.pBattle.Guard.IsFighting)
            {
                return;
            }
            // Without the loop argument, both looping and the AI level keep their present values.
            if (loop is not null)
            {
                battle.pAutoplayLoop |= StringUtil.Parse(loop, 0) > 0;
                var selectedDifficulty = (AIDifficulty)StringUtil.Parse(difficulty, (int)AIDifficulty.EASY);
                // A cast to an enum accepts any integer, so numbers that name no difficulty are
                // replaced by EASY here.
                battle.pAutoplayAIDifficulty = Enum.IsDefined(selectedDifficulty) ? selectedDifficulty : AIDifficulty.EASY;
            }
            battle.pAutoplayWordMultiplier = factor;
            // The multiplier is stored in either case, but a move is started only on the player's
            // turn. It must be set before AutoPlay, which starts playing at once.
            if (battle.pBattle.Guard.IsPlayerTurn)
            {
                battle.pAutoplayActive = true;
                ScrabbleManager.pInstance!.AutoPlay();
            }
        }

        private void ChangeTitanEvent(string what, int count)
        {
            BossBattleManager? bossBattles = BossBattleManager.pInstance;
            if (bossBattles == null)
            {
                return;
            }
            // Kill counts can be set only while a boss event is active; tokens need just their
            // manager. Where the condition fails, nothing is printed.
            if (what.Equals("Kill", StringComparison.OrdinalIgnoreCase) && bossBattles.IsBossBattleEventActive())
            {
                bossBattles.SetBossBattleKillCount(count);
                WriteLine("Success");
            }
            else if (what.Equals("Token", StringComparison.OrdinalIgnoreCase) && SoloTitanTokenManager.pInstance != null)
            {
                SoloTitanTokenManager.pInstance.AddToken(count, inClamp: false, inSave: true);
                WriteLine("Success");
            }
        }

        /// <summary>Tests whether all story bundles can be loaded; the log names those that fail.</summary>
        private static void TestStories()
        {
            // Without game data the loop runs over an empty list and the test ends at once.
            foreach (LandData land in GameData.pInstance == null ? [] : GameData.pInstance._LandData)
            {
                foreach (DifficultyLevel difficulty in land._DifficultyLevels)
                {
                    for (int i = 0; i < difficulty._Levels.Length; i++)
                    {
                        // An empty path means that the level has no such story, so there is
                        // nothing to load.
                        foreach (string path in GetStoryPaths(difficulty._Levels[i]).Where(static path => path.Length > 0))
                        {
                            // Built before loading because the callback may run after the loop has
                            // moved on: all passes share the variable i, and a callback reading it
                            // could name a later level. The first level, i = 0, is shown as 1.
                            string what = $"LoadStoryBundle {land.Name} {difficulty._Label}Level {i + 1} {path}";
                            ResourceManager.LoadAssetFromBundle(path, (_, state, _, _, _) => OnStoryLoaded(path, state, what), typeof(SceneObject));
                        }
                    }
                }
            }
        }

        /// <summary>
        /// Gathers the paths of one level: the intro, the victory and defeat stories of the normal
        /// and bonus endings, and one per wave.
        /// </summary>
        private static IEnumerable<string> GetStoryPaths(LevelData level) =>
        [
            level._IntroStorySequencePath,
            level._OutroPrefabs._VictoryStorySequencePath,
            level._OutroPrefabs._DefeatStorySequencePath,
            level._BonusPrefabs._VictoryStorySequencePath,
            level._BonusPrefabs._DefeatStorySequencePath,
            .. level._Waves.Select(static wave => wave._WaveStorySequencePath),
        ];

        /// <summary>
        /// Called with each state of a load; states other than failure and completion are ignored.
        /// </summary>
        private static void OnStoryLoaded(string path, ResourceLoadEvent state, string what)
        {
            if (state == ResourceLoadEvent.ERROR)
            {
                VlxDebug.LogError("ERROR " + what);
            }
            else if (state == ResourceLoadEvent.COMPLETE)
            {
                // Each bundle is released as soon as it has proved loadable, so that the test does
                // not keep them all in memory.
                ResourceManager.Unload(path);
            }
        }

        /// <summary>Opens all loot boxes of one kind that the player has.</summary>
        private static void OpenBox(int item) => UiRewardDisplay.DisplayRewardDrop(
            display =>
            {
                // The boxes must be added to the display first, since RedeemAllRewards works on
                // what it already holds.
                display.AddLootBoxRewards(item);
                display.RedeemAllRewards();
            },
            container: null,
            allowSell: false);
    }
}
