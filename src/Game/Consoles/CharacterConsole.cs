/*
 * Registers a single console command that changes fighters in the running battle as well as the
 * player's own characters and energy. Execute takes an action and a word; for the battle actions
 * FindTargets turns the word into fighters, and a small helper changes each one and prints the
 * outcome. The other actions read the word as a number and go to the manager or screen that owns
 * the data. All of them depend on that battle, screen or manager being present at the time of the
 * call, and nothing is kept between calls.
 */
using System.Globalization;
using Brindlemoor.Battles;
using Brindlemoor.Screens;

namespace Brindlemoor.Consoles;

/// <summary>Adds the console command that changes the characters in a battle and those of the player.</summary>
public partial class CharacterConsole : Component
{
    protected override void OnStarted() => VlxConsole.AddCommand(new CharacterCommand());

    private sealed partial class CharacterCommand() : VlxConsole.Command("Character")
    {
        public override string Help() => "Character level <level> <stars>";

        public override void Execute(List<string> args)
        {
            // Needs at least an action and a word; with fewer arguments the command ends without a
            // message.
            if (args is not [var action, var word, .. var rest])
            {
                return;
            }
            // A missing third argument gives 0 and one that is no number gives -1, so each action
            // below has to cope with both values.
            int value = rest is [var third, ..] ? StringUtil.Parse(third, -1) : 0;
            switch (action.ToUpperInvariant())
            {
                case "LEVEL":
                    SetLevel(StringUtil.Parse(word, 1), rest.Count > 0 ? rest[0] : null);
                    break;
                case "ABILITYCD":
                    // The floor of 0 turns the -1 of an unreadable number into no cooldown.
                    // Without canBeAll a bare "p" does not select the whole team.
                    FindTargets(word, canBeAll: false).ForEach(fighter => SetCooldown(fighter, Math.Max(value, 0)));
                    break;
                case "DODGE":
                    FindTargets(word).ForEach(fighter => SetStat(fighter, fighter.pCurrentStats._Dodge, " dodge set to ", value));
                    break;
                case "CRIT":
                    FindTargets(word).ForEach(fighter => SetStat(fighter, fighter.pCurrentStats._CriticalChance, " crit set to ", value));
                    break;
                case "SPEED":
                    FindTargets(word).ForEach(fighter => SetStat(fighter, fighter.pCurrentStats._Speed, " Speeed set to ", value));
                    break;
                case "REVIVE":
                    // The dead are filtered out first, so a living fighter in the chosen slot is
                    // not healed.
                    FindTargets(word, canBeAll: false).FindAll(static fighter => fighter.pIsDead).ForEach(Revive);
                    break;
                case "ENERGY":
                    AddEnergy(StringUtil.Parse(word, 1));
                    break;
                case "ADD":
                    Add(word);
                    break;
                case "SETALLY":
                    UiPreBattle? screen = Finder.OfType<UiPreBattle>();
                    CharacterData? ally = screen == null ? null : screen.pSelectedAlly;
                    // Level and stars are raised to at least 1, so leaving out the stars (value 0)
                    // gives the first star level.
                    ally?.UpdateStats(Math.Max(StringUtil.Parse(word, 0), 1), (StarLevel)Math.Max(value, 1));
                    break;
            }
        }

        /// <summary>
        /// Returns the fighters for a word such as "p1" or "e-1": p for the player's team or e for the enemies, then the slot; -1
        /// means all slots if <paramref name="canBeAll"/> is true.
        /// </summary>
        private static List<Character> FindTargets(string word, bool canBeAll = true)
        {
            BattleManager? battle = BattleManager.pInstance;
            // Without a battle, or with a word that starts with another letter, the list is empty
            // and the callers' ForEach does nothing.
            List<Character> team = battle == null ? [] : word switch
            {
                ['p' or 'P', ..] => battle._UserCharacters,
                ['e' or 'E', ..] => battle._EnemyCharacters,
                _ => [],
            };
            // "p2" gives slot 2, while "p", "p-1" and "px" all give -1.
            int slot = word.Length > 1 ? StringUtil.Parse(word[1..], -1) : -1;
            // FindAll builds a new list, so callers loop over a copy and not over the battle's own
            // team list.
            return team.FindAll(fighter => (canBeAll && slot == -1) || fighter.pFighter.Slot == slot);
        }

        private static string GetFighterName(Character fighter) => fighter.pCharacterData.pInfo?._Name ?? fighter.pCharacterData.pName;

        private void SetCooldown(Character fighter, int turns)
        {
            fighter.pSpecialAbilities.ForEach(special => special.SetCooldown(turns));
            // The view is told once, after all abilities have their new cooldown, so that it shows
            // the final state.
            fighter.pFighter.View.SpecialsChanged();
            WriteLine($"{GetFighterName(fighter)} cooldown set to {turns}");
        }

        /// <summary>Sets a stat without its usual upper limit.</summary>
        private void SetStat(Character fighter, Stat stat, string label, int value)
        {
            // The limit has to go before the value is set, and it stays lifted afterwards. The
            // message reads the value back from the stat, so it shows what the stat really holds.
            stat.pLimits.Max = float.PositiveInfinity;
            stat.pCurrentValue = value;
            WriteLine(GetFighterName(fighter) + label + stat.pCurrentValue.ToString(CultureInfo.InvariantCulture));
        }

        private void Revive(Character fighter)
        {
            // The change is an amount to add, not a target value: a fighter with a total health of
            // 500 receives 500.
            fighter.TakeStatChange(StatType.HEALTH, fighter.pCurrentStats._Health.pTotalValue, display: true);
            WriteLine(GetFighterName(fighter) + " revieved ");
        }

        private void AddEnergy(int units)
        {
            // Energy can't be added before it is loaded.
            if (EnergyManager.pInstance == null || !EnergyManager.pInstance.IsHavingEnergy(0))
            {
                WriteLine("ERROR: There is no energy yet.");
                return;
            }
            EnergyManager.pInstance.AddEnergy(units, inClamp: false, inSave: true);
            WriteLine("Energy set " + units);
        }

        /// <summary>Sets the level and stars of the character whose details are open.</summary>
        private void SetLevel(int level, string? stars)
        {
            CharacterTrainingManager? details = CharacterTrainingManager.pInstance;
            // The pattern also binds the selected item to a non-null variable, which the rest of
            // the method and the callback use.
            if (details == null || details.pCharacterDetailsUI == null || details.pCurrentCharacterItem is not { } character || !CommonInventoryData.pIsReady)
            {
                WriteLine("Selected character not found!");
                return;
            }
            // Holds just the attributes to change; the star entry is left out if no stars were
            // typed.
            var attributes = new Dictionary<string, string> { [DataManager.LEVEL] = level.ToString(CultureInfo.InvariantCulture) };
            if (stars is not null)
            {
                // Text that is no number falls back to the character's present star level, so only
                // the level changes.
                int star = StringUtil.Parse(stars, (int)DataManager.GetStarLevel(character));
                attributes[DataManager.STAR_LEVEL] = star.ToString(CultureInfo.InvariantCulture);
            }
            ItemManager.UpgradeItem(character, attributes, 0, 0, GameFlow.Currency.SOFT_CURRENCY, result =>
            {
                // Runs when the upgrade reports back, which is why it uses the details object
                // captured above instead of looking it up again.
                WriteLine("Character Upgraded : " + result);
                details.OnHandleOK();
            });
        }
    }
}
