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

/// <summary>Receives the details screen, or null if it could not be loaded and the player does not want to wait any longer.</summary>
public delegate void OnCharacterDetailsLoaded(UICharacterDetails? uICharacterDetails);

/// <summary>Opens the details screen of a character. Only one character is shown at a time, and all parts of the screen get it from here.</summary>
public partial class CharacterTrainingManager : Singleton<CharacterTrainingManager>
{
    /// <summary>Path of the screen in its bundle.</summary>
    public string _AssetPath = "";

    /// <summary>Category of all items that are leaders.</summary>
    public int _LeadersCategoryID = 624;

    /// <summary>Seconds to wait for the character's item, which contains its story, before the details are shown without it.</summary>
    private const float MAX_WAIT_SECONDS = 5f;

    private int mPendingCards;
    private ScreenRequest? mRequest;
    private OnCharacterDetailsLoaded? mOnCharacterDetailsLoaded;
    private CharacterTab mCurrentTab;
    private bool mIsScreenKept;

    public UICharacterDetails? pCharacterDetailsUI { get; private set; }

    /// <summary>The character that is shown. If the player does not own it, this entry is not part of the inventory.</summary>
    public UserItemData? pCurrentCharacterItem { get; set; }

    public CharacterData? pCurrentEnemyCharacterData { get; private set; }

    /// <summary>These four hide parts of the screen. Set them before it opens; they are reset when it closes.</summary>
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

    /// <summary>Shows an entry of the inventory. The callback is called once with the result, but not if the screen is already open.</summary>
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

    /// <summary>Shows a character that the player may not own.</summary>
    public void LoadCharacterCard(CharacterData characterData, bool isEnemy, OnCharacterDetailsLoaded? callback) =>
        LoadCharacterCard(characterData.pId, characterData, isEnemy, callback);

    public void LoadCharacterCard(int itemID, CharacterData characterData, bool isEnemy, OnCharacterDetailsLoaded? callback)
    {
        if (itemID < 1)
        {
            // Enemies are not items; their record contains all their data.
            OpenCard(itemID, null, characterData, isEnemy: true, callback);
            return;
        }
        // The gear keeps the player from opening another screen, on which the details would then appear.
        UICursorManager.ShowExclusiveLoadingGear(true);
        mPendingCards++;
        bool isOpen = false;
        ItemData.Load(itemID, (_, item, _) => OpenOnce(item));
        if (!isOpen)
        {
            StartRoutine(OpenWithoutItem());
        }

        IEnumerator OpenWithoutItem()
        {
            yield return Wait.UnscaledSeconds(MAX_WAIT_SECONDS);
            OpenOnce(null);
        }

        void OpenOnce(ItemData? item)
        {
            if (!isOpen && this != null)
            {
                isOpen = true;
                mPendingCards--;
                UICursorManager.ShowExclusiveLoadingGear(false);
                OpenCard(itemID, item, characterData, isEnemy, callback);
            }
        }
    }

    /// <summary>Creates an entry for a character that is not in the inventory.</summary>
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

    /// <summary>Closes the screen, or cancels its loading.</summary>
    public void OnHandleClose()
    {
        UICharacterDetails.OnHandleClose -= OnHandleClose;
        if (mRequest is not null)
        {
            mRequest.Cancel();
            InvokeCallback(null);
        }
        if (pCharacterDetailsUI != null)
        {
            Destroy(pCharacterDetailsUI.Owner);
        }
        pCharacterDetailsUI = null;
        ClearPanels();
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
        PaidChange.OnDelayedEnd += OnDelayedUpgradeEnded;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        PaidChange.OnDelayedEnd -= OnDelayedUpgradeEnded;
        UICharacterDetails.OnHandleClose -= OnHandleClose;
        mRequest?.Cancel();
        if (mPendingCards > 0)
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
        // An earlier caller whose screen has not opened yet gets null.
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
                InvokeCallback(null);
            });
            mRequest.Send();
        }
    }

    private void OnTrainingUILoaded(UICharacterDetails screen)
    {
        AnalyticAgent.LogApplicationEvent(EngineApplicationEvent.SCREEN_VISIT, "Training");
        pCharacterDetailsUI = screen;
        KeepScreenLoaded();
        UICharacterDetails.OnHandleClose -= OnHandleClose;
        UICharacterDetails.OnHandleClose += OnHandleClose;
        screen.SetExclusive(Color.Black);
        SetPanels(screen);
        screen.ShowEffect(popUpAnim: true);
        Show(screen);
    }

    /// <summary>Keeps the bundle of the screen loaded until the scene ends, because players usually look at several characters.</summary>
    private void KeepScreenLoaded()
    {
        if (!mIsScreenKept && ResourceManager.LoadAssetFromBundle(_AssetPath) != null)
        {
            mIsScreenKept = true;
            BundleReference.Add(Owner, _AssetPath);
        }
    }

    private void Show(UICharacterDetails screen)
    {
        screen.ShowCharacter();
        SetAscendState();
        screen.ShowTab(mCurrentTab);
        InvokeCallback(screen);
    }

    private void InvokeCallback(UICharacterDetails? screen)
    {
        mRequest = null;
        OnCharacterDetailsLoaded? callback = mOnCharacterDetailsLoaded;
        mOnCharacterDetailsLoaded = null;
        callback?.Invoke(screen);
    }
}
