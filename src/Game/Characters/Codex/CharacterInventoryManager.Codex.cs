using System.Globalization;
using System.Linq;
using System.Text.Json;
using Veltrix.Achievement;

namespace Brindlemoor.Characters;

// Whom the player has ever had, also those who have left.
public partial class CharacterInventoryManager
{
    public const string CODEX_PREFIX_KEY = "codex_key";

    public List<RarityAchievement> _CodexAchievementList = [];

    private static readonly JsonSerializerOptions mCodexFormat = new() { IncludeFields = true, RespectNullableAnnotations = true };

    private List<CharacterCodex>? mCharacterCodexList;

    /// <summary>The codex by element; empty until the player's progress is there.</summary>
    public IReadOnlyList<CharacterCodex> pCharacterCodexList => mCharacterCodexList ?? [];

    /// <summary>Reads the codex. What can't be read begins anew.</summary>
    public void GetCharacterCodexList() => mCharacterCodexList = GamePairData.pPairData is { } pairs
        ? [.. Enum.GetValues<ElementType>().Select(element => SavedRecord.Read<CharacterCodex>(pairs, CODEX_PREFIX_KEY + element, mCodexFormat)).OfType<CharacterCodex>()]
        : null;

    /// <summary>Whether a character stands in the album. Paper friends do not: whoever has them has collected nobody.</summary>
    public static bool IsInAlbum(int itemId) => DataManager.pInstance.GetCharacterStats(itemId) is { _EnableCodex: true };

    /// <summary>In a new scene, counts for the albums whom the services have not counted: those who were there from the beginning, and those whose report was lost.</summary>
    public static void CountMissing(bool isNewScene)
    {
        if (isNewScene && pInstance != null && pInstance.IsCodexRead())
        {
            pInstance.SetCodexAchievements([.. pInstance.GetCollected()], checkprevCount: true);
        }
    }

    /// <summary>Enters a character, once, and counts it for the albums. It is sent with the player's next progress.</summary>
    public void UpdateCharacterCodex(CharacterData characterData)
    {
        if (!IsInAlbum(characterData.pId) || !IsCodexRead())
        {
            return;
        }
        Enter(characterData.pElementType, characterData.pId);
        SetCodexAchievements([.. GetCollected()], checkprevCount: true);
    }

    /// <summary>Whom the player has, or once had, as they begin.</summary>
    public IEnumerable<CharacterData> GetCollected() =>
        pCharacterCodexList.SelectMany(static codex => codex._ItemIds).Where(IsInAlbum).Select(static item => CharacterData.GetDataForItemId(item, 1, StarLevel.STAR_1)).OfType<CharacterData>();

    /// <summary>Enters whoever is held and not listed yet, before they can be sold or fed.</summary>
    public void EnterHeldCharacters()
    {
        if (!IsCodexRead())
        {
            return;
        }
        HashSet<int> listed = [.. mCharacterCodexList!.SelectMany(static codex => codex._ItemIds)];
        int known = listed.Count;
        foreach (UserItemData held in CommonInventoryData.pInstance.GetItems(_CharacterCategoryID) ?? [])
        {
            if (DataManager.pInstance.GetCharacterStats(held.Item.ItemID) is { _EnableCodex: true } row && listed.Add(row._ItemID))
            {
                Enter(row._ElementType, row._ItemID);
            }
        }
        if (listed.Count > known)
        {
            GamePairData.Save();
        }
    }

    /// <summary>Counts characters for all achievements of the codex, where there are more than were counted.</summary>
    public void SetCodexAchievements(List<CharacterData> pItems, bool checkprevCount) =>
        _CodexAchievementList.ForEach(achievement => SetCodexAchievements(pItems, achievement, checkprevCount: true));

    /// <summary>Counts characters for an achievement; the services count each of them once.</summary>
    public void SetCodexAchievements(List<CharacterData> pItems, RarityAchievement rarityAchievement, bool checkprevCount)
    {
        CharacterData[] collected = [.. pItems.Where(character => rarityAchievement._RarityType is RarityType.ANY || character.pRarityType == rarityAchievement._RarityType)];
        if (RedeemableAchievements.FindAchievementInfo(rarityAchievement._TaskGroupId) is not { pLevel: >= 0 } progress
            || (checkprevCount && collected.Length <= Math.Max(progress.pCounter, 0))
            || AchievementManager.pInstance == null
            || AchievementManager.pInstance._AchievementDataList.Find(data => data._Achievement == rarityAchievement._AchievementType) is not { } achievement)
        {
            return;
        }
        AchievementManager.pInstance.SetAchievement(Array.ConvertAll(collected, character =>
            new AchievementTask(achievement._TaskID, character.pId.ToString(CultureInfo.InvariantCulture), achievementInfoID: 0, points: 1, AchievementOwner.USER)));
    }

    public bool IsCharacterCodexDataAvailable() =>
        GamePairData.pPairData is { } pairs && Enum.GetNames<ElementType>().Any(element => pairs.KeyExists(CODEX_PREFIX_KEY + element));

    /// <summary>Reads the codex if it wasn't read yet; false as long as the player's progress isn't there.</summary>
    private bool IsCodexRead()
    {
        if (mCharacterCodexList is null)
        {
            GetCharacterCodexList();
        }
        return mCharacterCodexList is not null;
    }

    private void Enter(ElementType element, int itemId)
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
