using System.Globalization;
using System.Linq;
using System.Text.Json;
using Veltrix.Achievement;

namespace Brindlemoor.Characters;

// The codex: all characters that the player has ever had, including those that are gone.
public partial class CharacterInventoryManager
{
    public const string CODEX_PREFIX_KEY = "codex_key";

    public List<RarityAchievement> _CodexAchievementList = [];

    private static readonly JsonSerializerOptions mCodexFormat = new() { IncludeFields = true, RespectNullableAnnotations = true };

    private List<CharacterCodex>? mCharacterCodexList;

    /// <summary>The codex by element; empty until the player's progress is loaded.</summary>
    public IReadOnlyList<CharacterCodex> pCharacterCodexList => mCharacterCodexList ?? [];

    /// <summary>Loads the codex. A part that cannot be read starts empty.</summary>
    public void GetCharacterCodexList() => mCharacterCodexList = GamePairData.pPairData is { } pairs
        ? [.. Enum.GetValues<ElementType>()
            .Select(element => SavedRecord.Read<CharacterCodex>(pairs, CODEX_PREFIX_KEY + element, mCodexFormat))
            .OfType<CharacterCodex>()]
        : null;

    /// <summary>
    /// Whether the codex lists a character. Paper heroes, which are only material for ascending, are not listed and do not count as
    /// collected characters.
    /// </summary>
    public static bool IsListedInCodex(int itemId) => DataManager.pInstance.GetCharacterStats(itemId) is { _EnableCodex: true };

    /// <summary>
    /// In a new scene, reports collected characters that the server has not counted yet: those that new players own from the start,
    /// and those whose report was lost.
    /// </summary>
    public static void ReportUncountedCharacters(bool isNewScene)
    {
        if (isNewScene && pInstance != null && pInstance.TryLoadCodex())
        {
            pInstance.SetCodexAchievements([.. pInstance.GetCollected()], checkprevCount: true);
        }
    }

    /// <summary>Adds a character to the codex, only once, and reports it for the achievements. The codex is saved with the player's next progress.</summary>
    public void UpdateCharacterCodex(CharacterData characterData)
    {
        if (!IsListedInCodex(characterData.pId) || !TryLoadCodex())
        {
            return;
        }
        AddToCodex(characterData.pElementType, characterData.pId);
        SetCodexAchievements([.. GetCollected()], checkprevCount: true);
    }

    /// <summary>Returns all characters that the player has or once had, at level 1 and with one star.</summary>
    public IEnumerable<CharacterData> GetCollected() =>
        pCharacterCodexList.SelectMany(static codex => codex._ItemIds)
            .Where(IsListedInCodex)
            .Select(static item => CharacterData.GetDataForItemId(item, 1, StarLevel.STAR_1))
            .OfType<CharacterData>();

    /// <summary>Adds the characters in the inventory that are missing in the codex, before they can be sold or fed.</summary>
    public void AddOwnedToCodex()
    {
        if (!TryLoadCodex())
        {
            return;
        }
        HashSet<int> codexItemIDs = [.. mCharacterCodexList!.SelectMany(static codex => codex._ItemIds)];
        int previousCount = codexItemIDs.Count;
        foreach (UserItemData ownedItem in CommonInventoryData.pInstance.GetItems(_CharacterCategoryID) ?? [])
        {
            if (DataManager.pInstance.GetCharacterStats(ownedItem.Item.ItemID) is { _EnableCodex: true } row && codexItemIDs.Add(row._ItemID))
            {
                AddToCodex(row._ElementType, row._ItemID);
            }
        }
        if (codexItemIDs.Count > previousCount)
        {
            GamePairData.Save();
        }
    }

    /// <summary>Reports characters for all achievements of the codex that have counted fewer so far.</summary>
    /// <param name="checkprevCount">Has no effect: the count is always checked.</param>
    public void SetCodexAchievements(List<CharacterData> pItems, bool checkprevCount) =>
        _CodexAchievementList.ForEach(achievement => SetCodexAchievements(pItems, achievement, checkprevCount: true));

    /// <summary>Reports characters for an achievement. The server counts each of them only once.</summary>
    public void SetCodexAchievements(List<CharacterData> pItems, RarityAchievement rarityAchievement, bool checkprevCount)
    {
        CharacterData[] collected =
            [.. pItems.Where(character => rarityAchievement._RarityType is RarityType.ANY || character.pRarityType == rarityAchievement._RarityType)];
        if (RedeemableAchievements.FindAchievementInfo(rarityAchievement._TaskGroupId) is not { pLevel: >= 0 } progress
            || (checkprevCount && collected.Length <= Math.Max(progress.pCounter, 0))
            || AchievementManager.pInstance == null
            || AchievementManager.pInstance._AchievementDataList.Find(data => data._Achievement == rarityAchievement._AchievementType) is not { } achievement)
        {
            return;
        }
        AchievementManager.pInstance.SetAchievement(Array.ConvertAll(collected, character =>
            new AchievementTask(
                achievement._TaskID, character.pId.ToString(CultureInfo.InvariantCulture), achievementInfoID: 0, points: 1, AchievementOwner.USER)));
    }

    public bool IsCharacterCodexDataAvailable() =>
        GamePairData.pPairData is { } pairs && Enum.GetNames<ElementType>().Any(element => pairs.KeyExists(CODEX_PREFIX_KEY + element));

    /// <summary>Loads the codex if necessary. Returns false while the player's progress is not loaded.</summary>
    private bool TryLoadCodex()
    {
        if (mCharacterCodexList is null)
        {
            GetCharacterCodexList();
        }
        return mCharacterCodexList is not null;
    }

    private void AddToCodex(ElementType element, int itemId)
    {
        CharacterCodex? codex = mCharacterCodexList!.Find(codex => codex._ElementType == element);
        if (codex is null)
        {
            codex = new CharacterCodex { _ElementType = element };
            mCharacterCodexList.Add(codex);
        }
        if (!codex._ItemIds.Contains(itemId))
        {
            codex._ItemIds.Add(itemId);
        }
        GamePairData.pPairData!.SetValue(CODEX_PREFIX_KEY + element, JsonSerializer.Serialize(codex, mCodexFormat));
    }
}
