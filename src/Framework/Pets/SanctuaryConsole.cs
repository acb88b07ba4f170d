/*
 * Provides a console command that inspects and changes the current pet. Execute handles "give"
 * first, as it is the only subcommand that works without a pet; the others need both the pet in
 * the scene and its data. It then tries ExecuteWithoutArgument, and only if that doesn't know the
 * subcommand and a value follows, ExecuteWithArgument. The subcommands act on the pet, its data,
 * the shared state of SanctuaryManager and the inventory.
 */
using System.Globalization;
using System.Linq;

namespace Veltrix.Pet;

/// <summary>Adds the console command "Pet", which controls the current pet.</summary>
public class SanctuaryConsole : Component
{
    protected override void OnStarted() => VlxConsole.AddCommand(new Pet());

    public sealed class Pet() : VlxConsole.Command("Pet")
    {
        private const int FISH_CATEGORY = 384, DEFAULT_PET_TYPE = 11;
        /// <summary>
        /// The message in FeedFish spells this amount out as text, so both have to be changed
        /// together.
        /// </summary>
        private const float ENERGY_PER_FISH = 0.25f;

        public override string Help() =>
            "Pet < state | give | age | happy | energy | health | fire | clean | release | reset | full | empty | sleep | hunt | addxp>";

        public override void Execute(List<string> args)
        {
            if (args.Count == 0)
            {
                return;
            }
            if (args[0] == "give")
            {
                // Both arguments are optional: "give" alone uses type 11 and the animation set
                // "Full".
                GivePet(StringUtil.Parse(args.ElementAtOrDefault(1), DEFAULT_PET_TYPE), args.ElementAtOrDefault(2) ?? "Full");
            }
            else if (SanctuaryManager.pCurPetInstance is var pet && pet == null)
            {
                WriteLine("No pet found!!!");
            }
            else if (SanctuaryManager.pCurPetData is { } data && !ExecuteWithoutArgument(args[0], pet, data) && args.Count > 1)
            {
                // Reached only if the first switch returned false. Arguments after the second are
                // ignored.
                ExecuteWithArgument(args[0], args[1], pet);
            }
        }

        /// <summary>Executes commands that need no argument; returns false for all others.</summary>
        private bool ExecuteWithoutArgument(string command, SanctuaryPet pet, RaisedPetData data)
        {
            // True means that the subcommand was recognised, even if it could only print a message
            // or do nothing. Returning false would make Execute try it again as one with an
            // argument.
            switch (command)
            {
                case "state":
                    Array.ForEach(data.GetDebugString().Split('\n'), WriteLine);
                    return true;
                case "release":
                    // The callback does nothing, so the message below is printed whatever the
                    // result is. The data was fetched by Execute before the pet is removed.
                    data.ReleasePet(static _ => { });
                    SanctuaryManager.RemovePet();
                    WriteLine("- pet released.");
                    return true;
                // Must stand before the plain "reset" case, which catches the stages that fail
                // this condition. A TEEN pet (7) goes back to BABY (5), while one at EGGINHAND (3)
                // only gets the message.
                case "reset" when data.pStage > RaisedPetStage.BABY:
                    data.SetState(RaisedPetStage.BABY, savedata: true);
                    return true;
                case "reset":
                    WriteLine("you need to incubate your larva first.");
                    return true;
                case "full":
                    // The maximum is looked up for each meter, as it depends on the meter type and
                    // on this pet's data.
                    SetBothMeters(pet, type => SanctuaryData.GetMaxMeter(type, data));
                    WriteLine("- all pet meters set full");
                    return true;
                case "empty":
                    SetBothMeters(pet, static _ => 0f);
                    WriteLine("- all pet meters set empty");
                    return true;
                case "meter":
                    string happiness = FormatNumber(pet.GetMeterValue(SanctuaryPetMeterType.HAPPINESS));
                    WriteLine($"Happy : {happiness}, Energy : {FormatNumber(pet.GetMeterValue(SanctuaryPetMeterType.ENERGY))}");
                    return true;
                case "sleep":
                    if (SanctuaryManager.pInstance != null)
                    {
                        SanctuaryManager.pInstance.DoSleepPrompt(pet, sleepOnly: false);
                    }
                    return true;
                default:
                    // Lets Execute go on to the subcommands that take a value.
                    return false;
            }
        }

        private void ExecuteWithArgument(string command, string value, SanctuaryPet pet)
        {
            switch (command)
            {
                case "age":
                    int age = StringUtil.Parse(value, 0);
                    // The age is an index into _AgeData, which is read only after SetAge has
                    // accepted it. Otherwise the message shows the value as it was typed.
                    WriteLine(pet.SetAge(age, true, true, null) ? "- pet age set to " + pet.pTypeInfo?._AgeData[age]._Name : "- pet age not set." + value);
                    break;
                case "happy":
                    SetMeter(pet, SanctuaryPetMeterType.HAPPINESS, "- pet meter happy set to .", value);
                    break;
                case "energy":
                    SetMeter(pet, SanctuaryPetMeterType.ENERGY, "- pet meter energy set to .", value);
                    break;
                case "health":
                    SetMeter(pet, SanctuaryPetMeterType.HEALTH, "- pet meter health set to ", value);
                    break;
                // Has to come before the unguarded "hunt" case, which uses the message object
                // without checking it.
                case "hunt" when pet._ActionDoneMessageObject == null:
                    WriteLine("Error !!! No message object");
                    break;
                case "hunt":
                    pet._ActionDoneMessageObject.Send("UpdateCollectionCount", StringUtil.Parse(value, 1f));
                    break;
                // Any other food matches no case, so nothing happens and nothing is printed.
                case "feed" when value == "fish":
                    FeedFish(pet);
                    break;
                case "addxp" when SanctuaryManager.pInstance != null:
                    int points = StringUtil.Parse(value, 0);
                    SanctuaryManager.pInstance.AddXP(points);
                    WriteLine(string.Create(CultureInfo.InvariantCulture, $"- {points} xp add to pet."));
                    break;
            }
        }

        /// <summary>
        /// Replaces the current pet with a new BABY of the given type that exists only in this
        /// session.
        /// </summary>
        private static void GivePet(int typeID, string animSet)
        {
            // Checked before anything is changed, so an unknown type leaves the current pet in
            // place.
            if (SanctuaryData.FindSanctuaryPetTypeInfo(typeID) is not { } type)
            {
                return;
            }
            // Takes the first model of the first age; the result is null if either list is empty.
            string? model = type._AgeData.FirstOrDefault()?._PetResList.FirstOrDefault()?._Prefab;
            var pet = RaisedPetData.CreateCustomizedPetData(typeID, RaisedPetStage.BABY, model, Gender.Male, null, noColorMap: true);
            // With this set, SaveData does nothing and SaveDataReal reports success without
            // sending a request. It is set before the pet becomes the current one, so that no save
            // can start in between.
            pet.pNoSave = true;
            pet.Name = type._Name;
            SanctuaryManager.RemovePet();
            SanctuaryManager? sanctuary = SanctuaryManager.pInstance;
            // The current data, the current type and the list of active pets must all refer to the
            // same pet, so they are updated together.
            SanctuaryManager.pCurPetData = pet;
            SanctuaryManager.pCurrentPetType = typeID;
            RaisedPetData.UpdateActivePet(typeID, pet);
            // Without a manager the records are still replaced, but no object appears in the
            // scene.
            if (sanctuary != null)
            {
                sanctuary.pSetFollowAvatar = false;
                sanctuary.pCreateInstance = false;
                SanctuaryManager.CreatePet(pet, Vector3.Zero, Quaternion.Identity, sanctuary.gameObject, animSet);
            }
        }

        /// <summary>
        /// Asks for the level once per meter, so that each can have its own. Health is left alone.
        /// </summary>
        private static void SetBothMeters(SanctuaryPet pet, Func<SanctuaryPetMeterType, float> getLevel)
        {
            pet.SetMeter(SanctuaryPetMeterType.HAPPINESS, getLevel(SanctuaryPetMeterType.HAPPINESS), false);
            pet.SetMeter(SanctuaryPetMeterType.ENERGY, getLevel(SanctuaryPetMeterType.ENERGY), false);
        }

        private void SetMeter(SanctuaryPet pet, SanctuaryPetMeterType type, string message, string value)
        {
            float level = StringUtil.Parse(value, 0f);
            pet.SetMeter(type, level, false);
            // Prints the number that was set rather than the typed text, which shows how the value
            // was understood.
            WriteLine(message + FormatNumber(level));
        }

        private void FeedFish(SanctuaryPet pet)
        {
            // Ends without a message while the inventory isn't ready, because its entries can't be
            // looked up yet.
            if (!CommonInventoryData.pIsReady)
            {
                return;
            }
            // Two cases are told apart: no entries in the category at all, and entries whose
            // quantity is 0. Only an entry with at least one fish left gets past both checks.
            if (CommonInventoryData.pInstance.GetItems(FISH_CATEGORY) is not { Length: > 0 } fishEntries)
            {
                WriteLine("Error !!! No Fish found");
            }
            else if (Array.Find(fishEntries, static entry => entry.Quantity > 0) is not { } fish)
            {
                WriteLine("No Fish found in Inventory");
            }
            else
            {
                // Uses up one fish from the player's inventory, then raises the energy by a fixed
                // step instead of setting it to a level.
                CommonInventoryData.pInstance.RemoveItem(fish.Item.ItemID, true, 1, -1);
                pet.UpdateMeter(SanctuaryPetMeterType.ENERGY, ENERGY_PER_FISH);
                WriteLine($"Fed fish {fish.Item.ItemName}increased meter by 0.25");
            }
        }

        /// <summary>
        /// Uses a decimal point whatever the system's language is, so 0.5 is never printed as
        /// "0,5".
        /// </summary>
        private static string FormatNumber(float number) => number.ToString(CultureInfo.InvariantCulture);
    }
}
