using System.Globalization;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Sounds;

namespace Brindlemoor.Characters;

// The reveal is loaded first: without it nothing is paid. Whoever has been drawn belongs to the player, seen or not.
public partial class UiCharacterSummon
{
    private const string mAssetPath = "RS_DATA/pfuisummoneffect/PfUISummonEffect";

    private static readonly LocaleString FailedTitle = new("No answer");
    private static readonly LocaleString FailedText = new("The crystal stays dark. Please try again in a moment.");

    /// <summary>The services may have drawn somebody all the same.</summary>
    private static readonly LocaleString UnansweredText = new("The crystal has gone quiet. If a friend has come, you will find them in your team.");

    private ScreenRequest? mRequest;
    private SummonCharacterEffect? mSummonCharacterEffect;
    private UserItemData? mTokenData;
    private SummonData? mSummonData;
    private UserItemData? mUserItemData;

    /// <summary>Reveals who was drawn already, such as by a purchase.</summary>
    public void TriggerSummon(SummonData summonData)
    {
        UICharacterDetails.OnHandleClose += OnCharacterCardClose;
        mSummonData = summonData;
        SetBusy(true);
        ShowCharacter(null);
    }

    /// <summary>Fetches the reveal ahead, so that no gear turns before the crystal. What fails here is asked for again when it is needed.</summary>
    private void FetchReveal() => ResourceManager.LoadAssetFromBundle(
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
            BundleUser.Add(Owner, mAssetPath);
        },
        typeof(SceneObject));

    private void ShowCharacter(UserItemData? token)
    {
        mTokenData = token;
        mRequest = ScreenRequest.For<SummonCharacterEffect>(mAssetPath, OnRevealLoaded, onGivenUp: OnRevealMissing);
        mRequest.Send();
    }

    private void OnRevealLoaded(SummonCharacterEffect reveal)
    {
        mSummonCharacterEffect = reveal;
        SoundChannel.Play(_SummonSFX, SOUNDS);
        if (mTokenData is not null)
        {
            Redeem(mTokenData);
        }
        else
        {
            RevealDrawn();
        }
    }

    /// <summary>The player doesn't want to wait for the reveal any longer. Who was bought is in the team without it.</summary>
    private void OnRevealMissing()
    {
        mSummonData = null;
        ResetDraggedToken();
        OnCharacterCardClose();
    }

    private void Redeem(UserItemData token)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance!;
        // The server opens only what it knows of.
        inventory.Save((success, _, _) =>
        {
            if (success)
            {
                inventory.RedeemItem(token, 1, answer => OnTokenRedeemed(token, answer));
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
            // The stats are drawn also when the player has left meanwhile.
            ItemManager.ConstructLocalUserItemData(entry.CommonInventoryID, prize.PrizeItemID, ShowCharacterStats, NameDrop(token.Item));
        }
        else
        {
            VlxDebug.LogError($"The prize item list is empty: set up the summon token {token.Item.ItemID} properly.");
            EndWithoutReveal();
        }
    }

    private void RevealDrawn()
    {
        SummonData drawn = mSummonData!;
        mSummonData = null;
        if (CommonInventoryData.pInstance.FindItemByUserInventoryID(drawn.CharacterUserItemId) is { } held && held.UserItemAttributes?.KeyExists(DataManager.DROP_TIME) == true)
        {
            // The purchase has drawn the stats; they are not drawn twice.
            ShowCharacterStats(held);
        }
        else
        {
            ItemManager.ConstructLocalUserItemData(drawn.CharacterUserItemId, drawn.CharacterItemId, ShowCharacterStats, NameDrop(drawn.SummonToken));
        }
    }

    private static string NameDrop(ItemData token) => token.ItemID.ToString(CultureInfo.InvariantCulture);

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
                Reveal(item);
            }
            else
            {
                // The friend is the player's all the same; a game that knows it can show it.
                EndWithoutReveal();
            }
        }
        else if (item is not null && item.Item.IsPrizeItem() && CommonInventoryData.pInstance.FindItemByUserInventoryID(item.UserInventoryID) is { } box)
        {
            // A box in a box is opened in its turn, until somebody comes out.
            Redeem(box);
        }
        else
        {
            EndWithoutReveal();
        }
    }

    private void Reveal(UserItemData character)
    {
        mUserItemData = character;
        GamePairData.Save();
    }

    /// <summary>The player has seen who came, and wants to know more.</summary>
    private void LoadCharacterStatsUI()
    {
        // The lesson is over with this, also when the details don't arrive: it would ask for another seal.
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
        mRequest?.Drop();
        mRequest = null;
        if (mSummonCharacterEffect != null)
        {
            Destroy(mSummonCharacterEffect.Owner);
        }
        mSummonCharacterEffect = null;
    }

    /// <summary>Leads back to where the summon was bought; after one with a token of this place, the player stays.</summary>
    private void OnCharacterCardClose()
    {
        UICharacterDetails.OnHandleClose -= OnCharacterCardClose;
        if (StateManager.pInstance!.GetCurrentStateParams() is not [_, HubState next, .. var place])
        {
            return;
        }
        if (next == HubState.STORE)
        {
            StateManager.pInstance.SetState(next, place is [string store, ..] ? store : "", place is [_, string category, ..] ? category : "");
        }
        else
        {
            StateManager.pInstance.SetState(next);
        }
    }
}
