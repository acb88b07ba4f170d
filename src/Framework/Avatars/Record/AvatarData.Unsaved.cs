using System.Linq;

namespace Veltrix.Avatars;

// What the player has chosen and the services don't have yet. The device keeps it until they do.
public partial class AvatarData
{
    private static string pNoteName => "figure/" + UserInfo.pInstance?.UserID;

    public partial class InstanceInfo
    {
        /// <summary>The player has dressed the figure while the record of its own could not be read.</summary>
        internal bool pIsChosenBlindly { get; set; }

        /// <summary>Hears of the player's own record. What an earlier game could not save is newer.</summary>
        internal void OnOwnRecord(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
        {
            if (inEvent.IsFinal() && this == pInstanceInfo && KeptNote.Read<string>(pNoteName) is { } note && Utilities.DeserializeFromXml<AvatarData>(note) is { } unsaved)
            {
                if (inObject is AvatarData kept)
                {
                    (unsaved.DisplayName, unsaved.SetUserNameToDisplayName) = (kept.DisplayName, kept.SetUserNameToDisplayName);
                }
                pIsUnsaved = true;
                (inEvent, inObject) = (ServiceEvent.COMPLETE, unsaved);
            }
            ServiceEventHandler(inType, inEvent, inProgress, inObject, inUserData);
        }

        private void OnSaved(bool isAnswered)
        {
            pIsUnsaved = !isAnswered;
            if (isAnswered && !pIsSaving && this == pInstanceInfo)
            {
                KeptNote.Remove(pNoteName);
            }
        }

        /// <summary>The record with what the player has chosen before it could be read.</summary>
        private AvatarData? WithChoice(AvatarData? record, bool isKnown)
        {
            if (!pIsChosenBlindly || mInstance is not { } chosen)
            {
                return record;
            }
            pIsChosenBlindly = !isKnown;
            mSave |= isKnown;
            if (record is null)
            {
                return chosen;
            }
            if (record.Part is not { Length: > 1 })
            {
                // It has only begun.
                record.Part = chosen.Part;
            }
            else if (record.GenderType == chosen.GenderType)
            {
                string[] usual = [.. CreateDefault(chosen.GenderType).Part!.Select(Utilities.ProcessSendObject)];
                AvatarDataPart[] parts = [.. (chosen.Part ?? []).Where(part => !usual.Contains(Utilities.ProcessSendObject(part)))];
                record.Part = [.. (record.Part ?? []).Where(part => !Array.Exists(parts, other => other.IsType(part.PartType))), .. parts];
            }
            return record;
        }
    }
}
