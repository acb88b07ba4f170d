using System.Linq;

namespace Veltrix.Avatars;

// Changes that the server has not saved yet. They are stored on the device until it has.
public partial class AvatarData
{
    private static string pStorageKey => "figure/" + UserInfo.pInstance?.UserID;

    public partial class InstanceInfo
    {
        /// <summary>Whether the player has changed the figure while its saved avatar data could not be loaded.</summary>
        internal bool pHasUnmergedChanges { get; set; }

        /// <summary>Handles the player's own avatar data. Changes that an earlier session could not save are newer and replace it.</summary>
        internal void OnOwnDataLoaded(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
        {
            if (inEvent.IsFinal()
                && this == pInstanceInfo
                && EncryptedStorage.Read<string>(pStorageKey) is { } storedXml
                && Utilities.DeserializeFromXml<AvatarData>(storedXml) is { } unsaved)
            {
                if (inObject is AvatarData loadedData)
                {
                    (unsaved.DisplayName, unsaved.SetUserNameToDisplayName) = (loadedData.DisplayName, loadedData.SetUserNameToDisplayName);
                }
                pIsUnsaved = true;
                (inEvent, inObject) = (ServiceEvent.COMPLETE, unsaved);
            }
            ServiceEventHandler(inType, inEvent, inProgress, inObject, inUserData);
        }

        private void OnSaved(bool isSaved)
        {
            pIsUnsaved = !isSaved;
            if (isSaved && !pIsSaving && this == pInstanceInfo)
            {
                EncryptedStorage.Remove(pStorageKey);
            }
        }

        /// <summary>Returns the loaded avatar data with the changes that the player made before it could be loaded.</summary>
        private AvatarData? MergeEarlierChanges(AvatarData? avatarData, bool isLoaded)
        {
            if (!pHasUnmergedChanges || mInstance is not { } changedData)
            {
                return avatarData;
            }
            pHasUnmergedChanges = !isLoaded;
            mSave |= isLoaded;
            if (avatarData is null)
            {
                return changedData;
            }
            if (avatarData.Part is not { Length: > 1 })
            {
                // A new player has no saved parts yet.
                avatarData.Part = changedData.Part;
            }
            else if (avatarData.GenderType == changedData.GenderType)
            {
                // The player has not chosen the default parts, so they must not replace saved ones.
                string[] defaultParts = [.. CreateDefault(changedData.GenderType).Part!.Select(Utilities.ProcessSendObject)];
                AvatarDataPart[] parts = [.. (changedData.Part ?? []).Where(part => !defaultParts.Contains(Utilities.ProcessSendObject(part)))];
                avatarData.Part = [.. (avatarData.Part ?? []).Where(part => !Array.Exists(parts, other => other.IsType(part.PartType))), .. parts];
            }
            return avatarData;
        }
    }
}
