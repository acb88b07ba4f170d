using System.Globalization;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Sounds;

namespace Brindlemoor.Characters;

// 1. ShowCharacter loads the reveal, so that no token is used without it.
// 2. Redeem lets the server open the token. Its response adds the character to the inventory, and so to the team, even if the player has
//    left the screen. Bought tokens were opened by the purchase.
// 3. ShowCharacterStats starts the reveal. A tap on it opens the details of the character (LoadCharacterStatsUI).
// If the server does not respond, the reveal ends with a message. The server may have drawn a character all the same; it then arrives when
// the inventory is reloaded (see CommonInventoryData.Purchases.cs).
public partial class UiCharacterSummon
{
    private const string mAssetPath = "RS_DATA/pfuisummoneffect/PfUISummonEffect";

    private static readonly LocaleString FailedTitle = new("No answer");
    private static readonly LocaleString FailedText = new("The crystal stays dark. Please try again in a moment.");

    /// <summary>Used if no response arrives: the server may have drawn a character anyway.</summary>
    private static readonly LocaleString UnansweredText = new("The crystal has gone quiet. If a hero has come, you will find them in your team.");

    private ScreenRequest? mRequest;
    private SummonCharacterEffect? mSummonCharacterEffect;

    /// <summary>The token to use up, or null if the purchase has already drawn the character.</summary>
    private UserItemData? mTokenData;

    /// <summary>The character drawn by a purchase, until its reveal is loaded.</summary>
    private SummonData? mSummonData;

    /// <summary>The revealed character.</summary>
    private UserItemData? mUserItemData;

    /// <summary>Reveals a character that a purchase has already drawn; no token is used up.</summary>
    public void TriggerSummon(SummonData summonData)
    {
        UICharacterDetails.OnHandleClose += OnCharacterCardClose;
        mSummonData = summonData;
        SetBusy(true);
        ShowCharacter(null);
    }

    /// <summary>Loads the reveal in advance, so that no loading gear appears later. If this fails, it is loaded again when it is needed.</summary>
    private void PreloadReveal() => ResourceManager.LoadAssetFromBundle(
        mAssetPath,
        (_, loadEvent, _, _, _) =>
        {
            if (loadEvent != ResourceLoadEvent.COMPLETE)
            {
                return;
            }
            if (this == null)
            {
                ResourceManager.Unload(mAssetPath);
                return;
            }
            BundleReference.Add(Owner, mAssetPath);
        },
        typeof(SceneObject));

    /// <summary>Starts a summon: loads the reveal, and then uses up the token. If the token is null, reveals the character that was bought.</summary>
    private void ShowCharacter(UserItemData? token)
    {
        mTokenData = token;
        mRequest = ScreenRequest.For<SummonCharacterEffect>(mAssetPath, OnRevealLoaded, onGivenUp: OnRevealCanceled);
        mRequest.Send();
    }

    private void OnRevealLoaded(SummonCharacterEffect reveal)
    {
        mSummonCharacterEffect = reveal;
        SoundChannel.Play(_SummonSFX, SOUND_POOL);
        if (mTokenData is not null)
        {
            Redeem(mTokenData);
        }
        else
        {
            RevealDrawnCharacter();
        }
    }

    /// <summary>Called when the player does not want to wait for the reveal any longer. A bought character is in the team anyway.</summary>
    private void OnRevealCanceled()
    {
        mSummonData = null;
        ResetDraggedToken();
        OnCharacterCardClose();
    }

    private void Redeem(UserItemData token)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance!;
        // Save first: the server can open only tokens that it knows.
        inventory.Save((success, _, _) =>
        {
            if (success)
            {
                inventory.RedeemItem(token, 1, response => OnTokenRedeemed(token, response));
            }
            else
            {
                EndWithoutReveal(FailedText);
            }
        });
    }

    private void OnTokenRedeemed(UserItemData token, CommonInventoryResponse? response)
    {
        if (response is not { Success: true })
        {
            VlxDebug.Log("Summon token redeem failed.");
            EndWithoutReveal(response is null ? UnansweredText : FailedText);
        }
        else if (response is { PrizeItems: [var prize, ..], CommonInventoryIDs: [var entry, ..] })
        {
            // The character gets its initial stats even if the player has left the screen meanwhile.
            ItemManager.ConstructLocalUserItemData(entry.CommonInventoryID, prize.PrizeItemID, ShowCharacterStats, GetDropID(token.Item));
        }
        else
        {
            VlxDebug.LogError($"The summon token {token.Item.ItemID} has no prize items.");
            EndWithoutReveal();
        }
    }

    private void RevealDrawnCharacter()
    {
        SummonData drawn = mSummonData!;
        mSummonData = null;
        if (CommonInventoryData.pInstance.FindItemByUserInventoryID(drawn.CharacterUserItemId) is { } ownedCharacter
            && ownedCharacter.UserItemAttributes?.KeyExists(DataManager.DROP_TIME) == true)
        {
            // The purchase has already set the initial stats, and they must not be chosen again.
            ShowCharacterStats(ownedCharacter);
        }
        else
        {
            ItemManager.ConstructLocalUserItemData(drawn.CharacterUserItemId, drawn.CharacterItemId, ShowCharacterStats, GetDropID(drawn.SummonToken));
        }
    }

    private static string GetDropID(ItemData token) => token.ItemID.ToString(CultureInfo.InvariantCulture);

    /// <summary>Passes the drawn character to the reveal, which shows it as soon as the bubble is at the top.</summary>
    private void ShowCharacterStats(UserItemData? item)
    {
        if (this == null)
        {
            return;
        }
        if (item is not null && ItemCategory.IsCharacter(item.Item) && mSummonCharacterEffect != null)
        {
            if (mSummonCharacterEffect.Init(item))
            {
                KeepCharacter(item);
            }
            else
            {
                // The character belongs to the player anyway. A version of the game that knows it can show it.
                EndWithoutReveal();
            }
        }
        else if (item is not null && item.Item.IsPrizeItem() && CommonInventoryData.pInstance.FindItemByUserInventoryID(item.UserInventoryID) is { } box)
        {
            // The box contained another box. Open that one as well, until there is a character.
            Redeem(box);
        }
        else
        {
            EndWithoutReveal();
        }
    }

    /// <summary>Keeps the character for its details, saves the codex, in which it may be new, and reports that the player knows how to summon.</summary>
    private void KeepCharacter(UserItemData character)
    {
        mUserItemData = character;
        GamePairData.Save();
        if (AchievementManager.pInstance != null && !UserState.TutorialComplete(GameData.pInstance!._SummonsTutorialTutorialKey))
        {
            // Without the tutorial, which comes later or not at all. One report is enough, and further ones do no harm.
            AchievementManager.pInstance.SetAchievement(AchievementType.COMPLETE_TUTORIAL);
        }
    }

    /// <summary>Opens the details of the revealed character.</summary>
    private void LoadCharacterStatsUI()
    {
        // The tutorial ends here even if the details cannot be loaded; otherwise it would ask for another seal.
        SummonsTutorialManager.Advance(SummonsTutorialManager.SEAL);
        ResetDraggedToken();
        if (CharacterTrainingManager.pInstance == null || mUserItemData is null)
        {
            EndReveal();
            OnCharacterCardClose();
            return;
        }
        CharacterTrainingManager manager = CharacterTrainingManager.pInstance;
        manager.pDisableRuneButtons = manager.pDisableEvolveButtons = manager.pDisableTrainButtons = true;
        manager.LoadUI(CharacterTab.GENERAL, mUserItemData, details =>
        {
            if (details == null)
            {
                EndReveal();
                if (this != null)
                {
                    OnCharacterCardClose();
                }
                return;
            }
            details.SetExclusive();
        });
    }

    private void EndWithoutReveal(LocaleString? explanation = null)
    {
        if (this == null)
        {
            return;
        }
        EndReveal();
        ResetDraggedToken();
        if (explanation is not null)
        {
            GameUtilities.ShowFailure(explanation.GetLocalizedString(), FailedTitle.GetLocalizedString());
        }
        OnCharacterCardClose();
    }

    private void EndReveal()
    {
        mRequest?.Cancel();
        mRequest = null;
        if (mSummonCharacterEffect != null)
        {
            Destroy(mSummonCharacterEffect.Owner);
        }
        mSummonCharacterEffect = null;
    }

    /// <summary>Returns to the screen on which the summon was bought. If a token was used here, the player stays.</summary>
    private void OnCharacterCardClose()
    {
        UICharacterDetails.OnHandleClose -= OnCharacterCardClose;
        if (StateManager.pInstance!.GetCurrentStateParams() is not [_, HubState nextState, .. var storeParams])
        {
            return;
        }
        if (nextState == HubState.STORE)
        {
            StateManager.pInstance.SetState(nextState, storeParams is [string store, ..] ? store : "", storeParams is [_, string category, ..] ? category : "");
        }
        else
        {
            StateManager.pInstance.SetState(nextState);
        }
    }
}
