/*
 * Fills the land banners from the game data and the player's progress, and keeps dots and pictures
 * in step with the page. Init collects the banners, whose order must match that of the lands. The
 * first page count from the page flip creates the dots and picks the start page; later page
 * changes mark a dot and load or unload pictures. Pages count from 1, but lands, banners and dots
 * from 0.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>Lists the lands, one on each page, and opens at the one that was played last.</summary>
public class UILandMenu : UIMenu
{
    /// <summary>Marks the current page.</summary>
    public UIDotMenu? _LandsDotMenu;

    private const int NO_LAND = -1;

    /// <summary>
    /// Set at the first page count. A repeated one would otherwise append more dots and take the
    /// player back to the start page.
    /// </summary>
    private bool mPageCountUpdated;
    private List<UILandBanner> mUILands = [];
    private PageFlip? mLandsPageFlip;

    public void Init()
    {
        mUILands = [.. pChildWidgets.OfType<UILandBanner>()];
        PlayerProgress? progress = PlayerProgress.GetPlayerProgress();
        LandData?[] lands = GameData.pInstance!._LandData;
        for (int i = 0; i < mUILands.Count; i++)
        {
            UILandBanner banner = mUILands[i];
            // Gives null for a banner beyond the end of the array, which is then shown as coming
            // soon.
            LandData? land = lands.ElementAtOrDefault(i);
            if (land == null)
            {
                banner.SetLand(i, "", isLocked: true, isNotAvailable: true);
                continue;
            }
            // The comparison binds tighter than the ?? operator, so the index matters only without
            // progress: then just the first land is open.
            bool isOpen = progress?.IsLandUnlocked(land) ?? i == 0;
            banner.Name = land._Name;
            banner.SetLand(i, land._Name, !isOpen, isNotAvailable: false);
            banner.pData = land;
            if (isOpen)
            {
                // Passes a number, not which difficulties are done: two completed ones fill the
                // first two stars, whichever they are.
                banner.SetStars(land._DifficultyLevels.Count(difficulty => progress?.IsDifficultyLevelCompleted(land, difficulty) ?? false));
            }
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mLandsPageFlip = Get<PageFlip>();
        SetVisible(_LandsDotMenu, mLandsPageFlip != null);
        if (mLandsPageFlip != null)
        {
            mLandsPageFlip.OnPageCountUpdated += OnPageCountUpdated;
            mLandsPageFlip.OnPageChange += OnLandPageChanged;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        mUILands.ForEach(static banner => banner.LoadImage(false));
        if (mLandsPageFlip != null)
        {
            mLandsPageFlip.OnPageCountUpdated -= OnPageCountUpdated;
            mLandsPageFlip.OnPageChange -= OnLandPageChanged;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The tutorial points at the first land, so the player can't turn the page.
        if (LevelSelectTutorialManager.pInstance != null && mLandsPageFlip != null && mLandsPageFlip._Next!.pState == WidgetState.INTERACTIVE)
        {
            LevelSelectTutorialManager.pInstance.LockWidget(mLandsPageFlip._Next);
            LevelSelectTutorialManager.pInstance.LockWidget(mLandsPageFlip._Previous);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget is UILandBanner { pData: LandData land })
        {
            pVisible = false;
            StateManager.pInstance!.SetState(HubState.LEVEL_SELECTION, land);
        }
    }

    private void OnPageCountUpdated(int totalPages)
    {
        if (mPageCountUpdated)
        {
            return;
        }
        mPageCountUpdated = true;
        if (_LandsDotMenu != null)
        {
            _LandsDotMenu.Init(totalPages);
        }
        // The user ID is part of the key, so each user on a device has a separate last land.
        int land = Runtime.Current.Store.GetInt(DataManager.LAST_PLAYED_LAND + UserInfo.pInstance?.UserID, NO_LAND);
        if (land == NO_LAND)
        {
            // Progress with three lands gives index 2, the third land; no progress gives index 0.
            land = (PlayerProgress.GetPlayerProgress()?._LandsProgress.Count ?? 1) - 1;
        }
        // Turns the index into a page: index 2 opens page 3, or page 2 if there are only two.
        // Clamp throws if totalPages is below 1.
        mLandsPageFlip!.GoTo(Math.Clamp(land + 1, 1, totalPages));
    }

    /// <summary>Keeps only the pictures of the current page and its neighbours loaded.</summary>
    private void OnLandPageChanged(int currentPage)
    {
        int current = currentPage - 1;
        if (_LandsDotMenu != null)
        {
            _LandsDotMenu.UpdateDot(current);
        }
        for (int i = 0; i < mUILands.Count; i++)
        {
            // On page 3, current is 2, so banners 1 to 3 are loaded and the others unloaded.
            mUILands[i].LoadImage(Math.Abs(i - current) <= 1);
        }
    }
}
