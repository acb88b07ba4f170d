/*
 * Keeps one request and one loaded screen for the rewards, with the chosen tab stored apart from
 * both. LoadUI reuses a loaded screen or sends a request, and OnScreenLoaded then connects the
 * events and shows whichever tab is current by that time. Destroy ends either state, so a later
 * LoadUI starts afresh.
 */
using Brindlemoor.Screens;

namespace Brindlemoor.Events;

// The rewards screen, which exists only while the player is there.
public partial class RewardManager
{
    public string _RewardsUIAssetPath = "";

    private ScreenRequest? mRequest;
    private UIRewards? mUIRewards;
    private RewardTab mCurrentTab;

    public RewardTab pCurrentTab
    {
        get => mCurrentTab;
        set
        {
            if (mCurrentTab != value)
            {
                mCurrentTab = value;
                ShowTab();
            }
        }
    }

    /// <summary>Opens the rewards screen on a tab.</summary>
    public void LoadUI(RewardTab tab)
    {
        // Sets the field rather than the property, which would skip ShowTab for an unchanged tab.
        mCurrentTab = tab;
        if (mUIRewards != null)
        {
            mUIRewards.Owner.IsActive = true;
            ShowTab();
            return;
        }
        // A second call while loading replaces the pending request, so that two screens don't
        // arrive.
        mRequest?.Cancel();
        mRequest = ScreenRequest.For<UIRewards>(_RewardsUIAssetPath, OnScreenLoaded, onGivenUp: GoBack);
        mRequest.Send();
    }

    public void Destroy()
    {
        mRequest?.Cancel();
        mRequest = null;
        if (mUIRewards != null)
        {
            Destroy(mUIRewards.Owner);
        }
        mUIRewards = null;
    }

    private static void GoBack() => StateManager.pInstance!.SetState(HubState.MAIN);

    private void OnScreenLoaded(UIRewards screen)
    {
        mUIRewards = screen;
        screen.OnHandleClose += GoBack;
        screen.OnHandleClaimReward += OnHandleClaimReward;
        ShowTab();
    }

    private void ShowTab()
    {
        if (mUIRewards != null)
        {
            mUIRewards.ShowTab(mCurrentTab);
        }
    }
}
