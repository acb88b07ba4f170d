/*
 * Carries avatar data over to the objects of a figure. UpdateAvatar hands the parts to
 * UpdateAvatarPart, which chooses by part type and usually ends in ApplyModel; that method finds
 * the bone and the present part, then removes the part, swaps its mesh or has CreatePart build a
 * new one. Legs and tail replace each other, and _CurrentTail records whether the figure has a
 * tail. Bundles must be loaded beforehand, because FindTemplate only looks among loaded assets.
 */
using System.Linq;

namespace Veltrix.Avatars;

// Builds figures from avatar data. Each part is an object below a bone. Body parts keep their object and only change the mesh, which
// bends with the figure; all other parts are created again from their prefabs.
public partial class AvatarData
{
    /// <summary>Name of the bone that marks the position of hats on a head.</summary>
    private const string HAT_BONE = "HairScale_J";

    /// <summary>
    /// Key of a part's attribute. Its value names the object of the figure that is copied for the part, because that object has the
    /// figure's bones.
    /// </summary>
    private const string CLONE_ATTRIBUTE = "ClonePart";

    /// <summary>
    /// Replaces the zero position that Attach gives to a new part, for both shoulder pads of a male
    /// figure.
    /// </summary>
    private static readonly Vector3 MaleShoulderOffset = new(0f, 0.025f, -0.015f);

    /// <summary>Whether an existing part keeps its object and only changes its mesh.</summary>
    public static bool IsMeshSwap(string partType)
    {
        AvatarSettings.AvatarPartSettings types = pPartSettings;
        return IsOneOf(
            partType,
            [
                types.AVATAR_PART_LEGS, types.AVATAR_PART_FEET, types.AVATAR_PART_WRISTBAND, types.AVATAR_PART_HAND, types.AVATAR_PART_TOP,
                types.AVATAR_PART_HEAD, types.AVATAR_PART_HAIR,
            ]);
    }

    /// <summary>
    /// Ignores case. A null type matches nothing, but the names in the list must not be null.
    /// </summary>
    private static bool IsOneOf(string? type, ReadOnlySpan<string> types)
    {
        foreach (string name in types)
        {
            if (name.Equals(type, StringComparison.OrdinalIgnoreCase))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Returns the prefab of a part from a bundle that is already loaded, or null. The code that dresses the figure keeps the bundle loaded.</summary>
    private static SceneObject? FindTemplate(string name)
    {
        // The cast gives null both for an asset that is not loaded and for one of another type, so
        // both end in the same error.
        var template = CustomAvatarState.FindLoadedAsset(DATA_LOCATION_PREFIX + name, typeof(SceneObject)) as SceneObject;
        if (template == null)
        {
            VlxDebug.LogError("Geometry file not found in the bundle = " + name);
            return null;
        }
        return template;
    }

    public partial class InstanceInfo
    {
        /// <summary>Applies all parts and colours of the avatar data to the figure.</summary>
        public void UpdateAvatar()
        {
            if (mAvatar == null || mInstance is not { } avatarData)
            {
                return;
            }
            // Read before the loop, because the parts that show skin receive this texture.
            avatarData.mCurSkin = GetSkin(mAvatar);
            // Removing a part creates a new array, so this loop can continue with the old one.
            foreach (AvatarDataPart part in avatarData.Part ?? [])
            {
                // A tail would take away the legs and feet that this loop applies, and
                // UpdateAvatarPart has no branch for wings.
                if (!part.IsDefault() && !IsOneOf(part.PartType, [pPartSettings.AVATAR_PART_TAIL, pPartSettings.AVATAR_PART_WING]))
                {
                    UpdateAvatarPart(part, avatarData.mCurSkin);
                }
            }
            // The old state drops its texture properties only after the new one has updated the
            // figure's shaders.
            CustomAvatarState? previousState = mCustomAvatarState;
            mCustomAvatarState = new CustomAvatarState();
            mCustomAvatarState.FromAvatarData(avatarData, bVersionCheck: true);
            mCustomAvatarState.UpdateShaders(mAvatar);
            previousState?.RemoveAllTextureProperty();
            mAvatar.SendBelow("OnUpdateAvatar");
        }

        /// <summary>Applies one part. If something worn over the body is removed, it is also deleted from the avatar data.</summary>
        public void UpdateAvatarPart(AvatarDataPart inPart, Texture? inSkinTex)
        {
            // Needs a type and at least one geometry. The version entry is stored among the parts
            // but has nothing to show.
            if (mAvatar == null || inPart is not { PartType: { } type, Geometries: [var model, ..] } || inPart.IsType(VERSION_PART_TYPE))
            {
                return;
            }
            // Counts attempts, not successes: it also goes up if the model turns out to be
            // missing.
            pChangeCount++;
            AvatarSettings.AvatarPartSettings types = pPartSettings;
            bool isRemoved = model == AvatarDataPart.REMOVED;
            if (inPart.IsType(types.AVATAR_PART_TAIL))
            {
                UpdateTail(inPart, isRemoved);
            }
            else if (isRemoved && inPart.IsType(types.AVATAR_PART_WRISTBAND))
            {
                // Only the meshes are cleared. The objects and the entry in the avatar data stay,
                // so a later wristband can be put on by a mesh swap.
                HideMesh(FindPartObject(type, 0));
                HideMesh(FindPartObject(type, 1));
            }
            else if (isRemoved && IsOneOf(type, [
                types.AVATAR_PART_SHOULDERPAD, types.AVATAR_PART_HAT, types.AVATAR_PART_FACEMASK, types.AVATAR_PART_HAND_PROP_RIGHT, types.AVATAR_PART_BACK]))
            {
                // This branch has to stand before the ones below, which list the same types for
                // models that are put on.
                RemovePartData(type);
                RemoveSides(type);
            }
            else if (IsOneOf(type, [types.AVATAR_PART_FEET, types.AVATAR_PART_WRISTBAND, types.AVATAR_PART_HAND, types.AVATAR_PART_SHOULDERPAD]))
            {
                // The side selects the bone and the object's name, the index selects the geometry.
                ApplyModel(inPart, 0, pGeneralSettings.PART_LEFT_INDEX, inSkinTex);
                ApplyModel(inPart, 1, pGeneralSettings.PART_RIGHT_INDEX, inSkinTex);
            }
            else if (inPart.IsType(types.AVATAR_PART_LEGS))
            {
                UpdateLegs(inPart, inSkinTex);
            }
            else if (IsOneOf(type, [types.AVATAR_PART_TOP, types.AVATAR_PART_HEAD]))
            {
                ApplyModel(inPart, 0, 0, inSkinTex);
            }
            else if (IsOneOf(type, [
                types.AVATAR_PART_HAIR, types.AVATAR_PART_HAT, types.AVATAR_PART_FACEMASK, types.AVATAR_PART_HAND_PROP_RIGHT, types.AVATAR_PART_BACK]))
            {
                // No skin texture is passed for these parts, unlike for the torso and the head.
                ApplyModel(inPart, 0, 0, null);
            }
        }

        /// <summary>Sets the colour of the hair. All other parts get their colours with their textures.</summary>
        public void UpdateAvatar(AvatarDataPart inPart, Color color)
        {
            SceneObject? hair = inPart.IsType(pPartSettings.AVATAR_PART_HAIR) ? FindPartObject(inPart.PartType!, 0) : null;
            if (hair != null)
            {
                ApplyColorToObject(hair, color);
            }
        }

        /// <summary>Detaches a part from the figure and returns it.</summary>
        public SceneObject? DisconnectParent(string inType, int index)
        {
            SceneObject? part = FindPartObject(inType, index);
            if (part != null)
            {
                // The part lives on outside the figure, so the caller has to attach it again with
                // ConnectParent or dispose of it.
                part.Transform.SetParent(null);
            }
            return part;
        }

        /// <summary>Attaches a part to its bone.</summary>
        public void ConnectParent(SceneObject? obj, string inType, int index)
        {
            if (obj == null)
            {
                VlxDebug.LogError($"---part {inType} not found");
                return;
            }
            string bone = GetParentBone(inType, index);
            // An empty bone name stands for the root of the figure, as in ApplyModel.
            Attach(obj.Transform, bone.Length == 0 ? mAvatar!.Transform : FindBone(mAvatar!.Transform, bone));
        }

        private static void Attach(Transform part, Transform? parent)
        {
            // The parent is set first, because the local values that follow are relative to it.
            // They put the part exactly on its parent, whatever position it had before.
            part.SetParent(parent);
            (part.LocalPosition, part.LocalRotation, part.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        }

        private static void HideMesh(SceneObject? part)
        {
            // A missing part is accepted silently; a part without a skin renderer is logged.
            SkinRenderer? skin = part == null ? null : part.GetBelow<SkinRenderer>(includeInactive: true);
            if (skin != null)
            {
                skin.Mesh = null;
            }
            else if (part != null)
            {
                EngineLog.Error("mesh renderer in null!!!!!!!!!! for Wrist band");
            }
        }

        /// <summary>Applies the legs. If they replace a tail, the feet are put back too.</summary>
        private void UpdateLegs(AvatarDataPart legs, Texture? skin)
        {
            AvatarSettings.AvatarPartSettings types = pPartSettings;
            // Remembered before the flag is cleared. Without a tail, the legs are an ordinary mesh
            // swap and the torso can stay attached.
            bool hadTail = _CurrentTail;
            if (!hadTail)
            {
                ApplyModel(legs, 0, 0, skin);
                return;
            }
            _CurrentTail = false;
            ChangeWithoutTorso(() =>
            {
                // UpdateTail creates the tail below the tail's bone but under the name of the
                // legs, so it has to be looked up by that combination. ApplyModel searches with
                // the bone of the legs and is not relied on to find it.
                Remove(GetPartInstance(mAvatar!.Transform, GetParentBone(types.AVATAR_PART_TAIL), types.AVATAR_PART_LEGS));
                ApplyModel(legs, 0, 0, skin);
            });
            // UpdateTail removed the feet when the tail was put on.
            RestoreCurrentPart(this, types.AVATAR_PART_FEET);
        }

        private void UpdateTail(AvatarDataPart tail, bool isRemoved)
        {
            AvatarSettings.AvatarPartSettings types = pPartSettings;
            if (!isRemoved)
            {
                // Tells a later UpdateLegs that there is a tail to remove and that the feet have
                // to come back.
                _CurrentTail = true;
                ChangeWithoutTorso(() =>
                {
                    RemoveSides(types.AVATAR_PART_FEET);
                    RemoveCurrentPart(this, types.AVATAR_PART_LEGS);
                    // Takes the name of the legs, because the tail stands in their place. Legs
                    // normally swap meshes, but a tail is always built anew, hence the explicit
                    // false.
                    ApplyModel(
                        tail.Geometries![0], GetParentBone(types.AVATAR_PART_TAIL), types.AVATAR_PART_LEGS, isMeshSwap: false, null, FindCloneSource(tail));
                });
            }
            else if (_CurrentTail)
            {
                // Taking off a tail means putting the legs back. The flag is not cleared here,
                // since UpdateLegs does that when it applies them. Without a tail there is nothing
                // to do.
                RestoreCurrentPart(this, types.AVATAR_PART_LEGS);
                RemovePartData(types.AVATAR_PART_TAIL);
            }
        }

        /// <summary>Changes the legs while the torso is detached, because it may be attached to them.</summary>
        private void ChangeWithoutTorso(Action change)
        {
            string type = pPartSettings.AVATAR_PART_TOP;
            // May be null if the figure has no torso; the change still happens, and ConnectParent
            // only logs it. ConnectParent looks up the bone after the change, so the torso goes to
            // the bone that the figure has then.
            SceneObject? torso = DisconnectParent(type, 0);
            change();
            ConnectParent(torso, type, 0);
        }

        /// <summary>
        /// The key only has to contain the constant, and the last match wins: keys "ClonePart" and
        /// "ClonePart2" with the values "a" and "b" give "b". Null means that the prefab itself is
        /// used.
        /// </summary>
        private static string? FindCloneSource(AvatarDataPart part) =>
            Array.FindLast(part.Attributes ?? [], static attribute => attribute.Key?.Contains(CLONE_ATTRIBUTE, StringComparison.Ordinal) ?? false)?.Value;

        /// <summary>Applies one side of a pair, or a single part.</summary>
        private void ApplyModel(AvatarDataPart part, int side, int slot, Texture? skin)
        {
            // Data with a single geometry fills only slot 0; a call for slot 1 does nothing and
            // leaves that side as it is.
            if (slot < part.Geometries!.Length)
            {
                string type = part.PartType!;
                ApplyModel(part.Geometries[slot], GetParentBone(type, side), GetPartInstanceName(type, side), IsMeshSwap(type), skin, FindCloneSource(part));
            }
        }

        private void ApplyModel(string? model, string bone, string name, bool isMeshSwap, Texture? skin, string? cloneName)
        {
            bool isRemoved = AvatarDataPart.REMOVED.Equals(model, StringComparison.OrdinalIgnoreCase);
            // An invalid name leaves the present part on the figure; only the explicit marker for
            // removal takes it off.
            if (!isRemoved && !AvatarDataPart.IsResourceValid(model))
            {
                return;
            }
            Transform? parent = bone.Length == 0 ? mAvatar!.Transform : FindBone(mAvatar!.Transform, bone);
            if (parent == null)
            {
                VlxDebug.Log("GET PARENT BONE FAILED!!");
                return;
            }
            SceneObject? currentPart = GetPartInstance(mAvatar.Transform, bone, name);
            if (isRemoved)
            {
                Remove(currentPart);
                return;
            }
            // Looked up before anything is changed, so a missing model leaves the old part in
            // place.
            SceneObject? template = FindTemplate(model!);
            if (template == null)
            {
                return;
            }
            // Without a present part there is no object whose mesh could change, so even these
            // types are created from the prefab the first time.
            if (isMeshSwap && currentPart != null)
            {
                SkinRenderer? skinRenderer = currentPart.GetBelow<SkinRenderer>(includeInactive: true);
                if (skinRenderer != null)
                {
                    MeshRenderer? templateRenderer = FindRenderer(template.Transform);
                    // A prefab without a renderer leaves the part without a mesh, so it becomes
                    // invisible but keeps its object.
                    skinRenderer.Mesh = templateRenderer == null ? null : templateRenderer.Mesh;
                    SetSkin(skinRenderer, skin);
                }
                return;
            }
            // The new part is created while the old one still exists, because the rank colour is
            // read from the old renderer below. For that time two objects share the name, so the
            // old one must be removed through the reference found earlier, not by another search.
            SceneObject newPart = CreatePart(template, parent, name, cloneName);
            MeshRenderer? renderer = FindRenderer(newPart.Transform);
            SetSkin(renderer, skin);
            SetRankColor(renderer, GetRankColor(currentPart == null ? null : FindRenderer(currentPart.Transform)));
            Remove(currentPart);
        }

        /// <summary>Creates a part below its bone, inside an object with the part's name.</summary>
        private SceneObject CreatePart(SceneObject template, Transform bone, string name, string? cloneName)
        {
            AvatarSettings.AvatarPartSettings types = pPartSettings;
            // The name belongs to this outer object, because the instance inside comes from a
            // prefab or a copy with a name of its own.
            var holder = new SceneObject(name, bone);
            Transform? cloneSource = string.IsNullOrEmpty(cloneName) ? null : Utilities.FindChildTransform(mAvatar, cloneName);
            SkinRenderer? templateRenderer = template.GetBelow<SkinRenderer>(includeInactive: true);
            // Copying needs all three: the named object on the figure, a skin renderer directly on
            // it, and one in the prefab to take the mesh from. Otherwise the prefab is
            // instantiated, for example when the part has no clone attribute.
            bool isCloned = cloneSource != null && cloneSource.Owner.Get<SkinRenderer>() != null && templateRenderer != null;
            SceneObject newPart = Instantiate(isCloned ? cloneSource!.Owner : template);
            if (isCloned)
            {
                // The copy contributes the figure's bones, the prefab the look. The materials go
                // into a new collection, so the two do not share one.
                SkinRenderer skin = newPart.Get<SkinRenderer>()!;
                (skin.Mesh, skin.Materials) = (templateRenderer!.Mesh, [.. templateRenderer.Materials]);
            }
            Attach(newPart.Transform, holder.Transform);
            // The positions below replace the zero position from Attach, so they must be set after
            // it. A hat on a bone without this marker stays at zero.
            Transform? hatBone = bone.Find(HAT_BONE);
            if (hatBone != null && IsOneOf(name, [types.AVATAR_PART_HAT, types.AVATAR_PART_FACEMASK]))
            {
                newPart.Transform.LocalPosition = hatBone.LocalPosition;
            }
            else if ((mInstance!.GenderType == Gender.Unknown ? GetGender() : mInstance.GenderType) == Gender.Male
                && IsOneOf(name, [types.AVATAR_PART_SHOULDERPAD_LEFT, types.AVATAR_PART_SHOULDERPAD_RIGHT]))
            {
                // If the avatar data leaves the gender unknown, GetGender decides whether the
                // offset applies.
                newPart.Transform.LocalPosition = MaleShoulderOffset;
            }
            else if (IsOneOf(name, [types.AVATAR_PART_BACK]))
            {
                newPart.Send("ApplyViewInfo", "AvatarBack");
            }
            return newPart;
        }
    }
}
