/*
 * Swaps parts in the avatar data for a try and puts the worn ones back. The state lives in the
 * Part array itself: the worn part is renamed with SAVED_DEFAULT_PREFIX, which frees its plain
 * type for the tried one. SetGeometrySaveDefault renames on the first try, RestorePartData undoes
 * that in the data, and RestoreDefault then goes on to the figure.
 */
using System.Linq;

namespace Veltrix.Avatars;

// Keeps parts in the avatar data while others are tried on in their place.
public partial class AvatarData
{
    public static void SetGeometrySaveDefault(string inType, string inGeoName, int inIdx = 0) =>
        SetGeometrySaveDefault(pInstanceInfo, inType, inGeoName, inIdx);

    /// <summary>Tries on a model. What was worn before the first try is kept.</summary>
    public static void SetGeometrySaveDefault(InstanceInfo inInstance, string inType, string inGeoName, int inIdx = 0)
    {
        // During loading this returns without a change, which is why PutOn calls it through
        // ChangeWhileLoading.
        if (!inInstance.pIsReady || inInstance.mInstance is null)
        {
            return;
        }
        string savedDefault = AvatarDataPart.SAVED_DEFAULT_PREFIX + inType;
        // Only the first try saves. With hat A worn, trying B renames A; trying C then replaces B,
        // and A is still the one restored.
        if (inInstance.FindPart(savedDefault) is null)
        {
            AvatarDataPart? currentPart = inInstance.FindPart(inType);
            if (currentPart is null)
            {
                // Nothing was worn, so a placeholder records that. Without it, the next try would
                // save the first tried model as if it had been worn.
                currentPart = GetPart(inInstance, inType)!;
                currentPart.Geometries = [AvatarDataPart.PLACEHOLDER];
            }
            currentPart.PartType = savedDefault;
        }
        SetGeometry(inInstance, inType, inGeoName, inIdx);
    }

    public static bool IsDefaultSaved() => pInstanceInfo.IsDefaultSaved();

    public static bool IsDefaultSaved(string ptype) => pInstanceInfo.IsDefaultSaved(ptype);

    public static void RestorePartData() => pInstanceInfo.RestorePartData();

    public static void RestoreDefault() => pInstanceInfo.RestoreDefault();

    public static void RemovePartData(string pname) => pInstanceInfo.RemovePartData(pname);

    public partial class InstanceInfo
    {
        /// <summary>Whether the avatar data has something that is only tried on.</summary>
        public static bool IsDefaultSaved(AvatarData? data) => Array.Exists(data?.Part ?? [], static part => part.IsDefault());

        public bool IsDefaultSaved() => IsDefaultSaved(mInstance);

        /// <summary>
        /// Also true if nothing was worn before the try, because the placeholder is stored under
        /// the same prefix.
        /// </summary>
        public bool IsDefaultSaved(string ptype) => FindPart(AvatarDataPart.SAVED_DEFAULT_PREFIX + ptype) is not null;

        /// <summary>Removes what is only tried on from the avatar data, and restores what was worn before.</summary>
        public void RestorePartData()
        {
            if (mInstance is not { Part: { } parts })
            {
                return;
            }
            foreach (AvatarDataPart savedDefault in parts.Where(static part => part.IsDefault()))
            {
                string type = savedDefault.PartType!.Replace(AvatarDataPart.SAVED_DEFAULT_PREFIX, "", StringComparison.Ordinal);
                // The tried part must be looked up before the saved one gets its plain type back,
                // or two parts would share that type. The empty type marks it for removal below.
                if (FindPart(type) is { } triedPart)
                {
                    triedPart.PartType = "";
                }
                savedDefault.PartType = type;
            }
            // Drops the tried parts, and also the placeholders, so a type that was empty before
            // the try is empty again.
            mInstance.Part = Array.FindAll(parts, static part => !string.IsNullOrEmpty(part.PartType) && !part.IsPlaceHolder());
        }

        /// <summary>Removes everything that is only tried on, also from the figure.</summary>
        public void RestoreDefault()
        {
            if (mInstance is not { Part: not null })
            {
                return;
            }
            // The data comes first, because the calls below pass only this instance and a type,
            // and must find the worn parts there. A type that is not listed is restored in the
            // data only.
            RestorePartData();
            AvatarSettings.AvatarPartSettings types = pPartSettings;
            foreach (string type in (ReadOnlySpan<string>)[
                types.AVATAR_PART_LEGS, types.AVATAR_PART_FEET, types.AVATAR_PART_TOP, types.AVATAR_PART_HEAD, types.AVATAR_PART_HAIR, types.AVATAR_PART_HAT,
                types.AVATAR_PART_HAND_PROP_RIGHT, types.AVATAR_PART_WRISTBAND, types.AVATAR_PART_HAND, types.AVATAR_PART_SHOULDERPAD,
                types.AVATAR_PART_FACEMASK, types.AVATAR_PART_BACK])
            {
                RestoreCurrentPart(this, type);
            }
        }

        /// <summary>
        /// Removes the one entry found under this type. A worn part saved during a try has the
        /// prefixed name and stays.
        /// </summary>
        public void RemovePartData(string inType)
        {
            if (FindPart(inType) is { } found)
            {
                mInstance!.Part = Array.FindAll(mInstance.Part!, part => part != found);
            }
        }
    }
}
