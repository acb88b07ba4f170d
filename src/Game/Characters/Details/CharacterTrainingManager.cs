using System.Globalization;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

public enum CharacterTab
{
    GENERAL,
    RUNES,
    DETAILS,
    ASCEND,
}

/// <summary>Gets the screen that shows a character; none when it didn't come and the player doesn't want to wait any longer.</summary>
public delegate void OnCharacterDetailsLoaded(UICharacterDetails? uICharacterDetails);

/// <summary>Shows a character in full. One is shown at a time, and everything on its screen reads from here who it is.</summary>
public partial class CharacterTrainingManager : Singleton<CharacterTrainingManager>
{
    /// <summary>Where the screen lies in its bundle.</summary>
    public string _AssetPath = "";

    /// <summary>The items that are leaders.</summary>
    public int _LeadersCategoryID = 624;

    /// <summary>For so many seconds a card waits for what only its item tells, such as the story.</summary>
    private const float LONGEST_WAIT = 5f;

    private int mCardsAwaited;
    private ScreenRequest? mRequest;
    private OnCharacterDetailsLoaded? mOnCharacterDetailsLoaded;
    private CharacterTab mCurrentTab;
    private bool mIsScreenKept;

    public UICharacterDetails? pCharacterDetailsUI { get; private set; }

    /// <summary>The character that is shown. One that the player doesn't own has an entry that stands in no inventory.</summary>
    public UserItemData? pCurrentCharacterItem { get; set; }

    public CharacterData? pCurrentEnemyCharacterData { get; private set; }

    /// <summary>These four are set before a screen is opened, and last until it closes.</summary>
    public bool pDisableRuneButtons { get; set; }

    public bool pDisableEvolveButtons { get; set; }

    public bool pDisableTrainButtons { get; set; }

    public bool pDisableFeedContainer { get; set; }

    public CharacterTab pCurrentTab
    {
        get => mCurrentTab;
        set
        {
            if (mCurrentTab != value)
            {
                mCurrentTab = value;
                if (pCharacterDetailsUI != null)
                {
                    pCharacterDetailsUI.ShowTab(value);
                }
            }
        }
    }

    /// <summary>Shows an entry of the inventory. The callback hears once how it ended, unless the screen is there already.</summary>
    public void LoadUI(CharacterTab inTab, UserItemData inSelectedCharacter, OnCharacterDetailsLoaded? callback)
    {
        pCurrentEnemyCharacterData = null;
        Open(inTab, inSelectedCharacter, callback);
    }

    /// <summary>Shows an enemy.</summary>
    public void LoadUIEnemy(CharacterTab inTab, CharacterData inSelectedCharacterData, UserItemData inSelectedCharacter, OnCharacterDetailsLoaded? callback)
    {
        pCurrentEnemyCharacterData = inSelectedCharacterData;
        Open(inTab, inSelectedCharacter, callback);
    }

    /// <summary>Shows a character that the player need not own.</summary>
    public void LoadCharacterCard(CharacterData characterData, bool isEnemy, OnCharacterDetailsLoaded? callback) =>
        LoadCharacterCard(characterData.pId, characterData, isEnemy, callback);

    public void LoadCharacterCard(int itemID, CharacterData characterData, bool isEnemy, OnCharacterDetailsLoaded? callback)
    {
        if (itemID < 1)
        {
            // Enemies are no items: all that is known of them is in their record.
            OpenCard(itemID, null, characterData, isEnemy: true, callback);
            return;
        }
        // Whoever has gone elsewhere meanwhile would find the card there.
        UICursorManager.ShowExclusiveLoadingGear(true);
        mCardsAwaited++;
        bool isOpen = false;
        ItemData.Load(itemID, (_, item, _) => End(item));
        if (!isOpen)
        {
            StartRoutine(OpenWithoutItem());
        }

        IEnumerator OpenWithoutItem()
        {
            yield return Wait.UnscaledSeconds(LONGEST_WAIT);
            End(null);
        }

        void End(ItemData? item)
        {
            if (!isOpen && this != null)
            {
                isOpen = true;
                mCardsAwaited--;
                UICursorManager.ShowExclusiveLoadingGear(false);
                OpenCard(itemID, item, characterData, isEnemy, callback);
            }
        }
    }

    /// <summary>An entry for a character that stands in no inventory.</summary>
    public static UserItemData GetDummyUserItemData(ItemData? itemData, int itemID)
    {
        var entry = new UserItemData { Item = itemData ?? new ItemData(), UserInventoryID = -1, Quantity = 1 };
        if (itemID != 0)
        {
            entry.Item.ItemID = itemID;
        }
        return entry;
    }

    public void DisableButtons(bool disable) => pDisableRuneButtons = pDisableEvolveButtons = pDisableTrainButtons = pDisableFeedContainer = disable;

    /// <summary>Closes the screen, or calls it off while it is on its way.</summary>
    public void OnHandleClose()
    {
        UICharacterDetails.OnHandleClose -= OnHandleClose;
        if (mRequest is not null)
        {
            mRequest.Drop();
            Answer(null);
        }
        if (pCharacterDetailsUI != null)
        {
            Destroy(pCharacterDetailsUI.Owner);
        }
        pCharacterDetailsUI = null;
        ForgetPanels();
        DisableButtons(disable: false);
        if (CharacterInventoryManager.pInstance != null)
        {
            CharacterInventoryManager.pInstance.SetEnergyWigetVisibility(true);
            CharacterInventoryManager.pInstance.SetInteractive();
            CharacterInventoryManager.pInstance.SetupLeaderForEnergy();
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        PaidChange.OnEndedLate += ShowLateEnd;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        PaidChange.OnEndedLate -= ShowLateEnd;
        UICharacterDetails.OnHandleClose -= OnHandleClose;
        mRequest?.Drop();
        if (mCardsAwaited > 0)
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
        }
    }

    private void OpenCard(int itemID, ItemData? item, CharacterData characterData, bool isEnemy, OnCharacterDetailsLoaded? callback)
    {
        UserItemData entry = GetDummyUserItemData(item, itemID);
        ItemManager.UpdateItemPairData(
            entry,
            new Dictionary<string, string>
            {
                [DataManager.STAR_LEVEL] = ((int)characterData.pStarLevel).ToString(CultureInfo.InvariantCulture),
                [DataManager.LEVEL] = characterData.pLevel.ToString(CultureInfo.InvariantCulture),
            },
            syncWithServer: false);
        entry.UserItemAttributes!.PrepareArray();
        DisableButtons(disable: true);
        if (isEnemy)
        {
            LoadUIEnemy(CharacterTab.GENERAL, characterData, entry, callback);
        }
        else
        {
            LoadUI(CharacterTab.GENERAL, entry, callback);
        }
    }

    private void Open(CharacterTab tab, UserItemData character, OnCharacterDetailsLoaded? callback)
    {
        // Who asked before gets no screen any more, but an answer.
        mOnCharacterDetailsLoaded?.Invoke(null);
        mCurrentTab = tab;
        pCurrentCharacterItem = character;
        mOnCharacterDetailsLoaded = pCharacterDetailsUI == null ? callback : null;
        if (pCharacterDetailsUI != null)
        {
            ClosePanels();
            pCharacterDetailsUI.Owner.IsActive = true;
            Show(pCharacterDetailsUI);
        }
        else if (mRequest is null)
        {
            mRequest = ScreenRequest.For<UICharacterDetails>(_AssetPath, OnTrainingUILoaded, onGivenUp: () =>
            {
                DisableButtons(disable: false);
                Answer(null);
            });
            mRequest.Send();
        }
    }

    private void OnTrainingUILoaded(UICharacterDetails screen)
    {
        AnalyticAgent.LogApplicationEvent(EngineApplicationEvent.SCREEN_VISIT, "Training");
        pCharacterDetailsUI = screen;
        KeepScreenAtHand();
        UICharacterDetails.OnHandleClose -= OnHandleClose;
        UICharacterDetails.OnHandleClose += OnHandleClose;
        screen.SetExclusive(Color.Black);
        TakePanels(screen);
        screen.ShowEffect(popUpAnim: true);
        Show(screen);
    }

    /// <summary>Whoever has looked at one character will look at others: their screen is read only once in a scene.</summary>
    private void KeepScreenAtHand()
    {
        if (!mIsScreenKept && ResourceManager.LoadAssetFromBundle(_AssetPath) != null)
        {
            mIsScreenKept = true;
            BundleUser.Add(Owner, _AssetPath);
        }
    }

    private void Show(UICharacterDetails screen)
    {
        screen.ShowCharacter();
        SetAscendState();
        screen.ShowTab(mCurrentTab);
        Answer(screen);
    }

    private void Answer(UICharacterDetails? screen)
    {
        mRequest = null;
        OnCharacterDetailsLoaded? callback = mOnCharacterDetailsLoaded;
        mOnCharacterDetailsLoaded = null;
        callback?.Invoke(screen);
    }
}
