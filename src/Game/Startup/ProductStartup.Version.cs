/*
 * Decides whether the installed version may go on, and holds up the start with a dialog if it may
 * not. CheckProductVersion loads the listed version, and its handler stores the result of Compare
 * in mVersionStatus. For an older version the address of the update page is loaded next, and only
 * when that load ends does a dialog appear. OnFrame leaves the version step by itself only for
 * NoUpgradeRequired or UnknownVersion; otherwise the player has to decline a recommended upgrade
 * through OnVersionCheckDBClose.
 */
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

public partial class ProductStartup
{
    private const string UNKNOWN_VERSION = "CHECK_PRODUCT_VERSION Return Unknown Version";

    public string _ProductVersionAssetPath = "RS_DATA/ProductVersion.xml";
    public string _ProductUpdateAssetPath = "RS_DATA/ProductUpgradeURL.xml";
    public LocaleString _ProductUpdateMustUpgradeText = new("You need to update the game in order to play.");
    public LocaleString _ProductUpdateUpgradeRecommendedText = new(" You need to update the game in order to play.");

    /// <summary>Shown if an upgrade is required but the address of its page isn't known.</summary>
    public LocaleString _ProductUpdateWithoutPageText =
        new("You need to update the game in order to play. Please get the newest version where you got this one, then start the game again.");

    /// <summary>
    /// Null while no dialog is open. ProductUpdateEventHandler relies on this to tell a first load
    /// from one that the player has caused by pressing the button.
    /// </summary>
    private static UIGenericDB? mGenericDB;

    /// <summary>
    /// The version step reads this only after mIsProductVersionCheckComplete is set, so the initial
    /// value doesn't let an unchecked version pass.
    /// </summary>
    private VersionStatus mVersionStatus = VersionStatus.NoUpgradeRequired;
    private bool mIsProductVersionCheckComplete;
    private ProductUpdateData? mUpdateURLData;
    private bool mIsFetchingUpdateURL;

    /// <summary>
    /// False if the data isn't loaded, and also if its Google address is null or empty; the other
    /// addresses aren't looked at.
    /// </summary>
    private bool pHasUpdatePage => !string.IsNullOrEmpty(mUpdateURLData?.GoogleUpdateURL);

    /// <summary>Opens the game's page in the store. If its address isn't known, loads that first.</summary>
    public void DoUpgrade()
    {
        if (pHasUpdatePage)
        {
            Runtime.Current.Device.Open(mUpdateURLData!.GoogleUpdateURL!);
        }
        else
        {
            VlxDebug.LogError("Product Update URL is Null!!");
            // The dialog stays open during this load. When it ends with an address,
            // ProductUpdateEventHandler calls DoUpgrade again, which then opens the page.
            FetchUpdateURL();
        }
    }

    /// <summary>Continues the start without the recommended upgrade. Called by the dialog.</summary>
    public void OnVersionCheckDBClose()
    {
        CloseVersionDialog();
        UICursorManager.SetCursor("Loading", showHideSystemCursor: true);
        // Set directly, because mVersionStatus is still UpgradeRecommended and the version step
        // would wait forever.
        mState = State.WAITING_FOR_TOKEN_CHECK;
    }

    /// <summary>
    /// Compares two versions. An upgrade is required if the major or minor number is older, otherwise it is recommended. A newer or
    /// unreadable version counts as unknown.
    /// </summary>
    private static VersionStatus Compare(string installedText, string listedText)
    {
        // Version needs at least two numbers, so a text such as "3" can't be read and gives
        // UnknownVersion, with which the start continues.
        if (!Version.TryParse(installedText, out Version? installed) || !Version.TryParse(listedText, out Version? listed))
        {
            return VersionStatus.UnknownVersion;
        }
        if (installed > listed)
        {
            VlxDebug.Log(UNKNOWN_VERSION);
            return VersionStatus.UnknownVersion;
        }
        // With 2.3.5 listed, 2.3.1 gives UpgradeRecommended, while 2.2.9 and 1.9.0 give
        // MustUpgrade. Newer versions have already returned above, so unequal here means older.
        return installed == listed ? VersionStatus.NoUpgradeRequired
            : (installed.Major, installed.Minor) == (listed.Major, listed.Minor) ? VersionStatus.UpgradeRecommended
            : VersionStatus.MustUpgrade;
    }

    private static void CloseVersionDialog()
    {
        if (mGenericDB != null)
        {
            Destroy(mGenericDB.Owner);
            mGenericDB = null;
        }
    }

    private void CheckProductVersion() =>
        ResourceManager.Load(_ProductVersionAssetPath, ProductVersionEventHandler, ResourceType.XML, inIgnoreAssetVersion: true);

    private void ProductVersionEventHandler(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        // Set for failures too, since OnFrame would otherwise stay in the version step. A failed
        // check ends as UnknownVersion and doesn't keep the player out.
        mIsProductVersionCheckComplete = true;
        if (inEvent == ResourceLoadEvent.ERROR || Utilities.DeserializeFromXml<ProductVersion>(inObject as string) is not { } list)
        {
            mVersionStatus = VersionStatus.UnknownVersion;
            VlxDebug.LogError(" Product version check failed !!");
            return;
        }
        mVersionStatus = Compare(ProductConfig.pProductVersion, list.GetProductVersion());
        if (mVersionStatus is VersionStatus.MustUpgrade or VersionStatus.UpgradeRecommended)
        {
            FetchUpdateURL();
        }
    }

    private void FetchUpdateURL()
    {
        // Keeps repeated presses of the upgrade button from starting a second load while one is
        // running. The handler clears the flag at the final event, so a later press can try again.
        if (!mIsFetchingUpdateURL)
        {
            mIsFetchingUpdateURL = true;
            ResourceManager.Load(_ProductUpdateAssetPath, ProductUpdateEventHandler, ResourceType.XML, inIgnoreAssetVersion: true);
        }
    }

    private void ProductUpdateEventHandler(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        mIsFetchingUpdateURL = false;
        mUpdateURLData = Utilities.DeserializeFromXml<ProductUpdateData>(inObject as string);
        if (mUpdateURLData is null)
        {
            VlxDebug.LogError(inEvent == ResourceLoadEvent.ERROR ? "Product Update URL file download failed !!" : "Product URL Fetch failed !!");
        }
        if (!pHasUpdatePage)
        {
            // Unloaded, because the next try would get the same text from the cache.
            ResourceManager.Unload(inURL, splitURL: false);
        }
        // With a dialog already open no second one is created. If the address is still unknown,
        // nothing happens until the player presses the button again.
        if (mGenericDB != null)
        {
            // The player has pressed the upgrade button and waits for the page.
            if (pHasUpdatePage)
            {
                DoUpgrade();
            }
        }
        else if (mVersionStatus == VersionStatus.MustUpgrade)
        {
            // Only DoUpgrade is offered, so the player has no way to continue without the upgrade.
            // Without an address the text explains what to do instead.
            ShowDB(pHasUpdatePage ? _ProductUpdateMustUpgradeText : _ProductUpdateWithoutPageText, okMessage: nameof(DoUpgrade), yesMessage: "", noMessage: "");
        }
        else if (pHasUpdatePage)
        {
            ShowDB(_ProductUpdateUpgradeRecommendedText, okMessage: "", yesMessage: nameof(DoUpgrade), noMessage: nameof(OnVersionCheckDBClose));
        }
        else
        {
            // If the page of the upgrade isn't known, the player isn't asked and the start continues.
            mVersionStatus = VersionStatus.UnknownVersion;
        }
    }

    private void ShowDB(LocaleString text, string okMessage, string yesMessage, string noMessage)
    {
        UICursorManager.SetCursor("Arrow", showHideSystemCursor: true);
        // The dialog isn't destroyed by a click, so the player can press the upgrade button again
        // after returning from the page. CloseVersionDialog removes it.
        mGenericDB = GameUtilities.DisplayGenericDB(
            DIALOG, text.GetLocalizedString(), title: null, Owner, okMessage, yesMessage, noMessage, destroyOnClick: false);
    }
}
