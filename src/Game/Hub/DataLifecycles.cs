/*
 * Ties each kind of game data to the callbacks that load it, tell whether it is ready or has
 * failed, resume it and forget it at log-out. CommonLevel takes the FIGURE entries through Of, and
 * CommonLevelBrm the GAME ones. Resets go by number, so UserInfo (1) precedes UserState (2), and
 * both precede the pair data (3). Equal numbers rely on table position: RaisedPetData and Outbox
 * both have 0, so the first must stay above the second. Callbacks read their values when they are
 * called, so the pair data ID for DailyBonusAndPromo is looked up at Init, with 0 if there is
 * none.
 */
using System.Linq;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.HighScore;
using Veltrix.Images;
using Veltrix.Message;
using Veltrix.Pet;
using Veltrix.Profile;
using Veltrix.Room;
using static Veltrix.Accounts.LevelKinds;

namespace Brindlemoor.GameFlow;

/// <summary>
/// The table of all data that the game loads or keeps. Every class with player data in static fields must be listed here; a test
/// compares these fields before the login and after the log-out. The same goes for everything that must be reported to the server
/// exactly once.
/// </summary>
public static class DataLifecycles
{
    /// <summary>A scene starts all its entries at once, and opens when all are ready. The numbers are the order in which they are reset at log-out.</summary>
    public static IReadOnlyList<DataLifecycle> Table { get; } =
    [
        new("ProductConfig", ALL, () => ProductConfig.Init(), () => ProductConfig.pIsReady),
        new("UserState", ALL, () => UserState.Init(), () => UserState.pIsReady, UserState.Reset, 2, HasFailed: () => UserState.pHasFailed),
        new("AvAvatar", FIGURE, AvAvatar.Init, Forget: AvAvatar.Reset, ForgetOrder: 14),
        new("GameDataState", GAME, () => GamePairData.Init(), () => GamePairData.pIsReady, GamePairData.Reset, 3, HasFailed: () => GamePairData.pHasFailed),
        new(
            "SharedGameState", GAME, () => PlayerPairData.Init(), () => PlayerPairData.pIsReady, PlayerPairData.Reset, 3,
            HasFailed: () => PlayerPairData.pHasFailed),
        new("UserInfo", ALL, UserInfo.Init, () => UserInfo.pIsReady, UserInfo.LogOut, 1, HasFailed: () => UserInfo.pHasFailed),
        new("Money", ALL, Money.Init, () => Money.pIsReady, Money.Reset, 7, HasFailed: () => Money.pHasFailed),
        new(
            "CommonInventoryData", ALL, CommonInventoryData.Init, () => CommonInventoryData.pIsReady && !CommonInventoryData.pHasFailed,
            CommonInventoryData.Reset, 6, HasFailed: () => CommonInventoryData.pHasFailed),
        new("ServerTime", ALL, () => ServerTime.Init(false), () => ServerTime.pIsReady),
        new("LocaleData", ALL, LocaleData.Init, () => LocaleData.pIsReady),
        new("GameDataConfig", ALL, GameDataConfig.Init, () => GameDataConfig.pIsReady),
        new(
            "RedeemableAchievements", GAME, RedeemableAchievements.GetAchievements, () => RedeemableAchievements.pIsReady,
            RedeemableAchievements.Reset, 11, Resume: _ => RedeemableAchievements.ReloadIfOutdated()),
        new(
            "UserRankData", GAME, UserRankData.Init, () => UserRankData.pIsReady, UserRankData.Reset, 5,
            HasFailed: () => UserRankData.pHasFailed, Resume: _ => UserRankData.Resume()),
        new("AvatarDataBrm", GAME, AvatarDataBrm.Init, () => AvatarDataBrm.pIsReady, AvatarDataBrm.Reset, 11),
        new("BuddyManagerBrm", GAME, BuddyManagerBrm.Init, () => BuddyManagerBrm.pIsReady, BuddyManagerBrm.Reset, 11),
        new("GameData", GAME, GameData.Init, () => GameData.pIsReady),
        new(
            "DailyBonusAndPromo", GAME, () => DailyBonusAndPromo.Init(PairDataConfig.pInstance.GetID(GamePairData.Key) ?? 0),
            () => DailyBonusAndPromo.pIsReady, DailyBonusAndPromo.Reset, 11, HasFailed: () => DailyBonusAndPromo.pHasFailed),
        new("RateTheGame", GAME, RateTheGame.Init, () => RateTheGame.pIsReady),
        new(
            "InventoryManager", GAME, null, () => CharacterInventoryManager.pInstance == null || CharacterInventoryManager.pIsReady,
            UICharacterInventory.ResetPartyPower, 13, CharacterInventoryManager.DestroyInstance),
        new("UserMessages", GAME, null, () => UserMessage.pIsReady),
        new("SanctuaryManager", FIGURE, null, () => SanctuaryManager.pIsReady, SanctuaryManager.Reset, 0),

        // No scene waits for the entries below.
        new("PaidChange", GAME, Forget: PaidChange.Reset, ForgetOrder: 5, Resume: _ => PaidChange.Resume(LevelUpRewards.GiveAll)),
        new("RuneLinks", GAME, Resume: _ => RuneLinks.Resume()),
        new("LevelReport", GAME, Forget: LevelReport.Reset, ForgetOrder: 5, Resume: _ => LevelReport.Resume()),
        new("BoxClaims", GAME, Resume: BoxClaims.Resume),
        new("DailyBonusClaim", GAME, Resume: DailyBonusClaim.Resume),
        new("Album", GAME, Resume: CharacterInventoryManager.ReportUncountedCharacters),
        new("RewardClaims", GAME, Forget: RewardClaims.Reset, ForgetOrder: 13, Resume: _ => RewardClaims.Resume()),
        // Must be reset before the outbox, which gets its last changes.
        new("RaisedPetData", ALL, Forget: RaisedPetData.LogOut, ForgetOrder: 0, Resume: _ => RaisedPetData.Resume()),
        new("Outbox", ALL, Forget: Outbox.Reset, ForgetOrder: 0, Resume: _ => Outbox.Resume()),
        new("AchievementSteps", Calls: AchievementSteps.Kind),
        new("FreeSeals", Calls: FreeSeals.Kind),
        new("MissionSteps", Calls: MissionSteps.Kind),
        new("ReadLetters", Calls: ReadLetters.Kind),
        new("NewPets", Calls: NewPets.Kind),
        new("PetChanges", Calls: PetChanges.Kind),
        new("PetData", Forget: PetData.Reset, ForgetOrder: 11),
        new("PetRankData", Forget: PetRankData.ResetCache, ForgetOrder: 11),
        new("PairData", ALL, Forget: PairData.Reset, ForgetOrder: 4, Resume: _ => PairData.Resume()),
        new("ParentData", Forget: ParentData.Reset, ForgetOrder: 8),
        new("UserProductMap", Forget: UserProductMap.Reset, ForgetOrder: 9),
        new("UserProfile", Forget: UserProfile.Reset, ForgetOrder: 10),
        new("AvatarCustomization", Forget: UIAvatarCustomization.LogOut, ForgetOrder: 0),
        new("AvatarData", ALL, Forget: AvatarData.ClearAll, ForgetOrder: 10, Resume: _ => AvatarData.Resume()),
        new("AvatarDisplayData", Forget: AvatarDisplayDataInstance.Reset, ForgetOrder: 10),
        new("UserItemPositionList", Forget: UserItemPositionList.Reset, ForgetOrder: 10),
        new("StoreLoader", Forget: StoreLoader.Reset, ForgetOrder: 12),
        new("SoloTitanState", Forget: SoloTitanState.Reset, ForgetOrder: 13),
        new("AdManager", Forget: () => AdManager.ClearFamilyCounters(), ForgetOrder: 13),
        new("NotificationData", Forget: NotificationData.Reset, ForgetOrder: 13),
        new("HighScores", Forget: HighScores.ClearGameData, ForgetOrder: 13),
        new("ImageData", Forget: ImageData.Reset, ForgetOrder: 13),
        new("LoadScreenData", Forget: LoadScreenData.ForgetPlayer, ForgetOrder: 13),
        new("LevelSelectTutorial", Forget: LevelSelectTutorialManager.StopWaitingForRewards, ForgetOrder: 13),
        new("GameMode", Forget: () => GameManager.pGameMode = GameMode.NORMAL, ForgetOrder: 13),
        new("UiResultScreen", Forget: () => UiResultScreen.IsSkipTicketUsed = false, ForgetOrder: 13),
        new("StateManager", End: StateManager.DestroyInstance),
    ];

    /// <summary>
    /// An entry is kept if its Levels contain every bit of the argument. UserState, marked ALL,
    /// therefore goes to both FIGURE and GAME scenes, while GameData is left out of a FIGURE scene.
    /// The results keep the order of the table. The query is lazy and filters Table again at each
    /// enumeration. Entries with a null Init, such as UserMessages, are returned too: a scene can
    /// wait for their readiness, but the table gives it nothing to start. An argument with the
    /// value zero would match every entry, because HasFlag is true for zero.
    /// </summary>
    public static IEnumerable<DataLifecycle> Of(LevelKinds level) => Table.Where(lifecycle => lifecycle.Levels.HasFlag(level));
}
