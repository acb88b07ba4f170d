/*
 * Shows one level at a time, with its loot, enemies and story in tabs. Setup has to run first,
 * because it stores the level and finds the menus that the other methods fill. Setup, a newly
 * selected tab and a repeated loot load all go through SetContent, which activates one container
 * and refills its menu from the stored level. The loot arrives by callback, while the enemies are
 * listed at once.
 */
using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The tabs of the level overview.</summary>
public enum LevelInfoTab
{
    NONE,
    RARE_LOOT,
    ENEMIES,
    LORE,
}

/// <summary>A tab with its button and its content.</summary>
public class EventTabData
{
    public LevelInfoTab _Tab;
    public UIToggleButton _TabWidget;

    /// <summary>Holds a menu of cards, or the story's text.</summary>
    public SceneObject _DataContainer;
}

/// <summary>Shows what a level contains: its loot, its enemies and its story.</summary>
public partial class UiLevelOverview : UI
{
    public UIWidget _LevelName;

    /// <summary>Shows the boss, if there is one.</summary>
    public UIWidget _BossInfo;

    /// <summary>The scroll view of the loot list, which a tutorial can lock.</summary>
    public ScrollView? _LootMenuRect;

    public List<EventTabData> _EventTabList = [];

    private LevelInfoTab mCurrentActiveTab;
    private LevelData? mLevelData;
    private UIMenu mEnemiesMenu;
    private UIMenu mLootDropMenu;

    /// <summary>Shows a level and keeps the tab that was selected last.</summary>
    public void Setup(LevelData level)
    {
        mLevelData = level;
        // The tab list must have an entry for each of the three tabs, and the menus must be set
        // before SetContent fills them.
        mEnemiesMenu = Find(LevelInfoTab.ENEMIES)!._DataContainer.Get<UIMenu>()!;
        mLootDropMenu = Find(LevelInfoTab.RARE_LOOT)!._DataContainer.Get<UIMenu>()!;
        _LevelName.pText = level._Name;
        Find(LevelInfoTab.LORE)!._DataContainer.Get<UIWidget>()!.pText = level._Description;
        ShowBoss(level.GetBossInfo());
        // Called even if the tab stays the same, since its menu still has the previous level's
        // cards.
        SetContent(mCurrentActiveTab == LevelInfoTab.NONE ? LevelInfoTab.RARE_LOOT : mCurrentActiveTab);
    }

    public void SetContent(LevelInfoTab tab)
    {
        if (Find(tab) is not { } selectedTab)
        {
            return;
        }
        // Hides the notice of an earlier failed load; the loot callback shows it again if the new
        // load fails too.
        SetVisible(_LootMissing, false);
        _EventTabList.ForEach(entry => entry._DataContainer.IsActive = entry == selectedTab);
        // Set before the button is checked below, so that a selection raised by that change would
        // find the tab already current and not fill it twice.
        mCurrentActiveTab = tab;
        if (tab == LevelInfoTab.RARE_LOOT)
        {
            InitLootDropList(mLevelData!);
        }
        else if (tab == LevelInfoTab.ENEMIES)
        {
            InitEnemiesList(mLevelData!.GetCharactersList());
        }
        selectedTab._TabWidget.pChecked = true;
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        // Selecting the current tab again does nothing. ReloadMissingLoot calls SetContent
        // directly and so isn't stopped here.
        if (widget != null && _EventTabList.Find(entry => entry._TabWidget == widget) is { } clickedTab && clickedTab._Tab != mCurrentActiveTab)
        {
            SetContent(clickedTab._Tab);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.pData is CharacterData character && CharacterTrainingManager.pInstance != null)
        {
            CharacterTrainingManager.pInstance.LoadCharacterCard(character.pId, character, isEnemy: true, callback: null);
        }
    }

    /// <summary>
    /// Each key only breaks ties of the one before: at equal rarity, a character with 3 stars at
    /// level 10 precedes one with 2 stars at level 40. Full ties keep their order.
    /// </summary>
    private static IEnumerable<CharacterData> SortByStrength(IEnumerable<CharacterData> characters) => characters
        .OrderByDescending(static character => character.pRarityType)
        .ThenByDescending(static character => character.pStarLevel)
        .ThenByDescending(static character => character.pLevel);

    private static CharacterData? CreateCharacter(WaveCharacterInfo info) => CharacterData.GetDataForCharacterIndex(info._Id, info._Level, info._StarLevel, 1);

    private static void LoadCardThumbnail(CharacterData character, UIMenu menu)
    {
        var card = (UiCardThumbnail)menu.AddWidget(character.pName)!;
        card.Setup(character, itemData: null);
        card.pText = character.pName;
    }

    private EventTabData? Find(LevelInfoTab tab) => _EventTabList.Find(entry => entry._Tab == tab);

    private void ShowBoss(WaveCharacterInfo? boss)
    {
        // Null if there is no boss or no data for it. An empty name is treated alike, and the
        // widget is hidden.
        string? icon = boss is null ? null : CreateCharacter(boss)?.pInfo?._IconName;
        _BossInfo.pVisible = icon is { Length: > 0 };
        if (icon is { Length: > 0 })
        {
            CharacterInfo.SetImage(_BossInfo, icon);
        }
    }

    private void InitEnemiesList(WaveCharacterInfo[] infos)
    {
        mEnemiesMenu.ClearChildren();
        // CreateCharacter can return null; OfType drops such entries, so they get no card.
        foreach (CharacterData enemy in SortByStrength(infos.Select(CreateCharacter).OfType<CharacterData>()))
        {
            LoadCardThumbnail(enemy, mEnemiesMenu);
        }
    }
}
