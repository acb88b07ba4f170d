namespace Brindlemoor.Creatures;

// A creature hatches.
public partial class CustomizationManager
{
    /// <summary>Asks the player to sign in or to register.</summary>
    public SceneObject? _LoginPopup;

    public string _UIWumbleCreationObject = "";
    public string _UICreationActionBarObject = "";
    public LocaleString _CreationFailedMessage = new("Creation Failed");
    public int _NameMinLength = 8;
    public int _NameMaxLength = 32;
    public LocaleString _InvalidName = new("You have entered an Invalid name");
    public LocaleString _InvalidLength = new("Name of this length is not allowed");
    public LocaleString _BlockedName = new("The name you selected is not allowed");

    private protected UserItemData? mCreationToken;
    private protected UIWumbleCreationActionBar? mCreationBar;

    /// <summary>Told the new creature's entry once it is stored.</summary>
    public event Action<UserItemData>? OnCreationCompleted;

    /// <summary>Begins with an egg.</summary>
    public void InitCreation(bool isFirstTime, UserItemData creationToken)
    {
        mIsCreation = true;
        mIsFirstCreation = isFirstTime;
        mCreationToken = creationToken;
    }

    public void OnNextClick(string wumbleName)
    {
    }

    public void OnBackClicked()
    {
    }

    public void OnRecoverAccountClicked()
    {
    }

    private protected void CompleteCreation(UserItemData wumble)
    {
        ResetData();
        OnCreationCompleted?.Invoke(wumble);
    }

    private void ResetCreation()
    {
        mCreationToken = null;
        mCreationBar = null;
    }
}
