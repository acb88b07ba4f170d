namespace Veltrix.Accounts;

// Registers parents and children.
public partial class LoginManager
{
    /// <summary>Registers a parent with a first child, with whose name the player then logs in.</summary>
    public void RegisterParent(
        int? age,
        string appName,
        string email,
        string password,
        string childName,
        string gender,
        UserPolicy? userPolicy,
        bool syncGuestAccount,
        Callback callback)
    {
        mCallback = callback;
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
        if (LoadPendingRegistration() is { } pendingRegistration)
        {
            CheckPendingRegistration(pendingRegistration, () => SendRegistration(appName, parent));
        }
        else
        {
            SendRegistration(appName, parent);
        }
    }

    /// <summary>Adds a child to a parent.</summary>
    public void RegisterChild(
        string appName,
        string parentApiToken,
        string childName,
        DateTime BirthDate,
        string gender,
        bool syncGuestAccount,
        bool suggestAvatarName,
        Callback callback)
    {
        mCallback = callback;
        var child = new ChildRegistrationData
        {
            BirthDate = BirthDate,
            ChildName = childName,
            Gender = gender,
            // Without the guest's name the server doesn't know whose progress to take over.
            GuestUserName = syncGuestAccount ? pMacAddress : null,
            IsGuest = syncGuestAccount,
            isGenerateAvatar = true,
            IsSuggestAvatarName = suggestAvatarName,
        };
        LoginService.RegisterChild(appName, parentApiToken, child, ChildRegistrationServiceResponse, syncGuestAccount);
    }

    /// <summary>Called when the guest of this device has become an account; clears the data stored for the guest and the registration.</summary>
    internal static void EndRegistration()
    {
        DeletePendingRegistration();
        ClearGuestState();
        Runtime.Current.Store.Remove(GUEST_AGE_CHECK);
        Runtime.Current.Store.Remove(GUEST_AGE_OVER_17);
    }

    private static void ClearGuestState()
    {
        Runtime.Current.Store.SetInt(GUEST_ACCOUNT_CREATED, 0);
        Runtime.Current.Store.SetInt(IS_GUEST_ACCOUNT_SYNCED, 0);
    }

    /// <summary>Stores the registration until it is answered, because the account may exist even if the response is lost.</summary>
    private void SendRegistration(string appName, ParentRegistrationData parent)
    {
        (pUserName, pPassword) = (parent.ChildList[0].ChildName!, parent.Password!);
        StoreEncrypted(REM_NEW_NAME, pUserName);
        StoreEncrypted(REM_NEW_PASSWORD, pPassword);
        LoginService.RegisterParent(appName, parent, ParentRegistrationServiceResponse, true);
    }

    /// <summary>
    /// Checks whether an earlier registration without a response has succeeded. If so, the player continues with that account,
    /// because it has the guest's progress and another one would be empty.
    /// </summary>
    private void CheckPendingRegistration((string Name, string Password) pendingRegistration, Action otherwise) =>
        LoginService.AuthenticateUser(
            pendingRegistration.Name,
            pendingRegistration.Password,
            (_, inEvent, _, result, _) =>
            {
                if (inEvent == ServiceEvent.ERROR)
                {
                    DoCallback(false, GetConnectivityErrorMessage(ConnectivityError.REGISTER_SCENE));
                }
                else if (inEvent == ServiceEvent.COMPLETE && result is true)
                {
                    (pUserName, pPassword) = pendingRegistration;
                    EndRegistration();
                    DoCallback(true, "");
                }
                else if (inEvent == ServiceEvent.COMPLETE)
                {
                    DeletePendingRegistration();
                    otherwise();
                }
            },
            null);

    /// <summary>Checks the name and password as a login, because a player with an account may have meant to log in.</summary>
    private void CheckExistingAccount()
    {
        Callback callback = mCallback!;
        AuthenticateUser(pUserName, pPassword, null, response =>
        {
            response._HasExistingAccount = response._Status;
            callback(response);
        });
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
        else if (result.Status != MembershipUserStatus.Success)
        {
            DeletePendingRegistration();
            if (result.Status == MembershipUserStatus.DuplicateEmail)
            {
                CheckExistingAccount();
            }
            else
            {
                DoCallback(false, GetMessageByUserStatus(result.Status));
            }
        }
        else
        {
            EndRegistration();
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
                ClearGuestState();
                // The guest who played last on this device is this child now.
                StoreLastPlayer(result.UserID ?? "");
            }
            DoCallback(true, "");
        }
    }
}
