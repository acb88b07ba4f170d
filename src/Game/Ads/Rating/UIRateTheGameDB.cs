/*
 * Runs a dialog in two steps: a star rating, then, for low ratings, an offer to write a mail. Init
 * sets up the first step and OnClick records the stars. OnOk compares them with the loaded
 * settings and either finishes or turns the same dialog into the feedback question, answered by
 * OnSendMail or OnCancel. All these paths end in Destroy, and OnDestroyed raises OnExit.
 */
using Veltrix.Ui;

namespace Brindlemoor.Ads;

/// <summary>Asks the player for a star rating. High ratings open the game's page, low ones offer a feedback mail.</summary>
public class UIRateTheGameDB : UIGenericDB
{
    public LocaleString _RateTheGameTitle = new("Enjoying Quillhaven?");
    public LocaleString _RateTheGameMessage = new("How would you rate your experience of Wumbles: Quillhaven?");
    public LocaleString _FeedbackTitle = new("Send feedback?");
    public LocaleString _FeedbackMessage = new("Would you like to share feedback via email?");

    /// <summary>Contains the option not to be asked again.</summary>
    public UIWidget _NeverShow;
    public UIToggleButton _NeverShowBtn;
    public SceneObject _BottomPanel;
    public Sprite _Star;
    public Sprite _EmptyStar;
    public List<UIWidget> _Stars = [];

    /// <summary>
    /// Pressing OK without touching a star counts as five.
    /// </summary>
    private int mStarsGiven = 5;

    /// <summary>Raised when the dialog has closed.</summary>
    public static event Action? OnExit;

    /// <summary>
    /// The settings must have loaded before the dialog is used, as a null instance makes OnOk and
    /// OnSendMail throw.
    /// </summary>
    private static RateTheGame pSettings => RateTheGame.pInstance!;

    public void Init()
    {
        _NeverShow.pVisible = true;
        SetTitle(_RateTheGameTitle.GetLocalizedString());
        SetMessage(Owner, nameof(OnSendMail), nameof(OnCancel), nameof(OnOk), nameof(OnClose));
        SetText(_RateTheGameMessage.GetLocalizedString(), interactive: false);
        SetButtonVisibility(yes: false, no: false, ok: true, close: true);
    }

    public void OnSendMail()
    {
        // Escaped because it becomes part of an address: "UserID: 42" turns into "UserID%3A%2042".
        string body = Uri.EscapeDataString("UserID: " + UserInfo.pInstance?.UserID);
        Runtime.Current.Device.Open($"mailto:{pSettings.EmailID}?subject={Uri.EscapeDataString(pSettings.EmailSubject.GetLocalizedString())}&body={body}");
        Destroy();
    }

    public void OnCancel() => Destroy();

    public void OnOk()
    {
        // The minimum itself counts as high: if it is 4, then 4 and 5 stars take this path and 1
        // to 3 go on to feedback.
        if (mStarsGiven >= pSettings.MinimumRating)
        {
            // A high rating ends the requests for good, whatever the toggle says and even if there
            // is no page to open.
            RateTheGame.NeverShow();
            if (pSettings.AppURL.Length > 0)
            {
                Runtime.Current.Device.Open(pSettings.AppURL);
            }
            Destroy();
            return;
        }
        // Stored now, because neither OnSendMail nor OnCancel saves the toggle in the second step.
        SaveNeverShow();
        if (pSettings.EmailID.Length == 0)
        {
            Destroy();
            return;
        }
        _BottomPanel.IsActive = false;
        SetTitle(_FeedbackTitle.GetLocalizedString());
        SetText(_FeedbackMessage.GetLocalizedString(), interactive: false);
        SetButtonVisibility(yes: true, no: true, ok: false, close: false);
    }

    public void OnClose()
    {
        SaveNeverShow();
        Destroy();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        // A widget that is no star gives -1 and is ignored. The third star has index 2, so 3 stars
        // are given and indexes 0 to 2 are filled.
        if (_Stars.IndexOf(widget) is >= 0 and var star)
        {
            mStarsGiven = star + 1;
            for (int i = 0; i < _Stars.Count; i++)
            {
                _Stars[i].pSprite = i < mStarsGiven ? _Star : _EmptyStar;
            }
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        OnExit?.Invoke();
    }

    private void SaveNeverShow()
    {
        if (_NeverShowBtn.pChecked)
        {
            RateTheGame.NeverShow();
        }
    }
}
