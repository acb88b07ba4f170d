namespace Veltrix.Accounts;

// Registers parents and children.
public partial class LoginManager
{
    /// <summary>Registers a parent with a first child, under whose name the player then logs in.</summary>
    public void RegisterParent(int? age, string appName, string email, string password, string childName, string gender, UserPolicy? userPolicy, bool syncGuestAccount, Callback callback)
    {
        mCallback = callback;
        pUserName = childName;
        pPassword = password;
        var parent = new ParentRegistrationData
        {
            Email = email,
            Password = password,
            Locale = pLocale,
            SubscriptionID = ProductSettings.pInstance!._SubscriptionID,
            UserPolicy = userPolicy,
            ReceivesEmail = true,
            AutoActivate = true,
            SendActivationEmail = true,
            SendWelcomeEmail = true,
            ChildList =
            [
                new ChildRegistrationData
                {
                    Age = age,
                    ChildName = childName,
                    BirthDate = DateTime.MinValue,
                    Password = password,
                    Gender = "",
                    GuestUserName = pMacAddress,
                    IsGuest = syncGuestAccount,
                    isGenerateAvatar = true,
                },
            ],
        };
        LoginService.RegisterParent(appName, parent, ParentRegistrationServiceResponse, true);
    }

    /// <summary>Adds a child to a parent.</summary>
    public void RegisterChild(string appName, string parentApiToken, string childName, DateTime BirthDate, string gender, bool syncGuestAccount, bool suggestAvatarName, Callback callback)
    {
        mCallback = callback;
        var child = new ChildRegistrationData
        {
            BirthDate = BirthDate,
            ChildName = childName,
            Gender = gender,
            // Without the name nobody knows whose progress is meant.
            GuestUserName = syncGuestAccount ? pMacAddress : null,
            IsGuest = syncGuestAccount,
            isGenerateAvatar = true,
            IsSuggestAvatarName = suggestAvatarName,
        };
        LoginService.RegisterChild(appName, parentApiToken, child, ChildRegistrationServiceResponse, syncGuestAccount);
    }

    private static void ForgetGuest()
    {
        Runtime.Current.Store.SetInt(GUEST_ACCOUNT_CREATED, 0);
        Runtime.Current.Store.SetInt(IS_GUEST_ACCOUNT_SYNCED, 0);
    }

    private void ParentRegistrationServiceResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR || inObject is not RegistrationResult result)
        {
            DoCallback(false, GetConnectivityErrorMessage(ConnectivityError.REGISTER_SCENE));
        }
        else if (result.Status == MembershipUserStatus.DuplicateEmail)
        {
            // Who has an account already may mean to log in.
            AuthenticateUser(pUserName, pPassword, null, mCallback!);
        }
        else if (result.Status != MembershipUserStatus.Success)
        {
            DoCallback(false, GetMessageByUserStatus(result.Status));
        }
        else
        {
            if (inUserData is true)
            {
                ForgetGuest();
                Runtime.Current.Store.Remove(GUEST_AGE_CHECK);
                Runtime.Current.Store.Remove(GUEST_AGE_OVER_17);
            }
            DoCallback(true, "");
        }
    }

    private void ChildRegistrationServiceResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR || inObject is not RegistrationResult result)
        {
            _EnableSilentLogin = false;
            DoCallback(false, GetConnectivityErrorMessage(ConnectivityError.REGISTER_SCENE));
        }
        else if (result.Status != MembershipUserStatus.Success)
        {
            DoCallback(false, GetMessageByUserStatus(result.Status));
        }
        else
        {
            if (inUserData is true)
            {
                ForgetGuest();
            }
            DoCallback(true, "");
        }
    }
}
