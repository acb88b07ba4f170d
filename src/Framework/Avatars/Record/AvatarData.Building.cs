using System.Linq;

namespace Veltrix.Avatars;

// How figures get their looks. A part is an object of its own below a bone. Those of the body only get another mesh, which bends
// with the figure; all others are made anew from their templates.
public partial class AvatarData
{
    /// <summary>Marks a bone that says where on a head hats sit.</summary>
    private const string HAT_PLACE = "HairScale_J";

    /// <summary>An attribute of parts: the object of the figure that is copied for them, as it has the figure's bones.</summary>
    private const string CLONE = "ClonePart";

    private static readonly Vector3 MaleShoulder = new(0f, 0.025f, -0.015f);

    /// <summary>Whether a part that is there keeps its object and only changes its mesh.</summary>
    public static bool IsMeshSwap(string partType)
    {
        AvatarSettings.AvatarPartSettings types = pPartSettings;
        return IsOneOf(
            partType,
            [
                types.AVATAR_PART_LEGS, types.AVATAR_PART_FEET, types.AVATAR_PART_WRISTBAND, types.AVATAR_PART_HAND, types.AVATAR_PART_TOP, types.AVATAR_PART_HEAD,
                types.AVATAR_PART_HAIR,
            ]);
    }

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

    /// <summary>The template of a part, out of a bundle that is there; whoever dresses the figure holds that.</summary>
    private static SceneObject? FindTemplate(string name)
    {
        var template = CustomAvatarState.Borrow(DATA_LOCATION_PREFIX + name, typeof(SceneObject)) as SceneObject;
        if (template == null)
        {
            VlxDebug.LogError("Geometry file not found in the bundle = " + name);
            return null;
        }
        return template;
    }

    public partial class InstanceInfo
    {
        /// <summary>Puts on the figure all that the record has, and its colours.</summary>
        public void UpdateAvatar()
        {
            if (mAvatar == null || mInstance is not { } record)
            {
                return;
            }
            record.mCurSkin = SkinOf(mAvatar);
            // What is taken off meanwhile leaves another array in the record.
            foreach (AvatarDataPart part in record.Part ?? [])
            {
                if (!part.IsDefault() && !IsOneOf(part.PartType, [pPartSettings.AVATAR_PART_TAIL, pPartSettings.AVATAR_PART_WING]))
                {
                    UpdateAvatarPart(part, record.mCurSkin);
                }
            }
            CustomAvatarState? former = mCustomAvatarState;
            mCustomAvatarState = new CustomAvatarState();
            mCustomAvatarState.FromAvatarData(record, bVersionCheck: true);
            mCustomAvatarState.UpdateShaders(mAvatar);
            former?.RemoveAllTextureProperty();
            mAvatar.SendBelow("OnUpdateAvatar");
        }

        /// <summary>Puts on one part. What is worn over the body leaves the record when there is nothing to wear.</summary>
        public void UpdateAvatarPart(AvatarDataPart inPart, Texture? inSkinTex)
        {
            if (mAvatar == null || inPart is not { PartType: { } type, Geometries: [var model, ..] } || inPart.IsType(VERSION_PART_TYPE))
            {
                return;
            }
            pChangeCount++;
            AvatarSettings.AvatarPartSettings types = pPartSettings;
            bool isRemoved = model == AvatarDataPart.REMOVED;
            if (inPart.IsType(types.AVATAR_PART_TAIL))
            {
                UpdateTail(inPart, isRemoved);
            }
            else if (isRemoved && inPart.IsType(types.AVATAR_PART_WRISTBAND))
            {
                HideSkin(FindPartObject(type, 0));
                HideSkin(FindPartObject(type, 1));
            }
            else if (isRemoved && IsOneOf(type, [types.AVATAR_PART_SHOULDERPAD, types.AVATAR_PART_HAT, types.AVATAR_PART_FACEMASK, types.AVATAR_PART_HAND_PROP_RIGHT, types.AVATAR_PART_BACK]))
            {
                RemovePartData(type);
                RemoveSides(type);
            }
            else if (IsOneOf(type, [types.AVATAR_PART_FEET, types.AVATAR_PART_WRISTBAND, types.AVATAR_PART_HAND, types.AVATAR_PART_SHOULDERPAD]))
            {
                Wear(inPart, 0, pGeneralSettings.PART_LEFT_INDEX, inSkinTex);
                Wear(inPart, 1, pGeneralSettings.PART_RIGHT_INDEX, inSkinTex);
            }
            else if (inPart.IsType(types.AVATAR_PART_LEGS))
            {
                UpdateLegs(inPart, inSkinTex);
            }
            else if (IsOneOf(type, [types.AVATAR_PART_TOP, types.AVATAR_PART_HEAD]))
            {
                Wear(inPart, 0, 0, inSkinTex);
            }
            else if (IsOneOf(type, [types.AVATAR_PART_HAIR, types.AVATAR_PART_HAT, types.AVATAR_PART_FACEMASK, types.AVATAR_PART_HAND_PROP_RIGHT, types.AVATAR_PART_BACK]))
            {
                Wear(inPart, 0, 0, null);
            }
        }

        /// <summary>Colours the hair; all other parts get their colours with their textures.</summary>
        public void UpdateAvatar(AvatarDataPart inPart, Color color)
        {
            SceneObject? hair = inPart.IsType(pPartSettings.AVATAR_PART_HAIR) ? FindPartObject(inPart.PartType!, 0) : null;
            if (hair != null)
            {
                ApplyColorToObject(hair, color);
            }
        }

        /// <summary>Takes a part out of the figure, and keeps it.</summary>
        public SceneObject? DisconnectParent(string inType, int index)
        {
            SceneObject? part = FindPartObject(inType, index);
            if (part != null)
            {
                part.Transform.SetParent(null);
            }
            return part;
        }

        /// <summary>Hangs a part on its bone.</summary>
        public void ConnectParent(SceneObject? obj, string inType, int index)
        {
            if (obj == null)
            {
                VlxDebug.LogError($"---part {inType} not found");
                return;
            }
            string bone = GetParentBone(inType, index);
            Place(obj.Transform, bone.Length == 0 ? mAvatar!.Transform : FindBone(mAvatar!.Transform, bone));
        }

        private static void Place(Transform part, Transform? parent)
        {
            part.SetParent(parent);
            (part.LocalPosition, part.LocalRotation, part.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        }

        private static void HideSkin(SceneObject? part)
        {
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

        /// <summary>The legs also take their place back from a tail, and bring the feet along.</summary>
        private void UpdateLegs(AvatarDataPart legs, Texture? skin)
        {
            AvatarSettings.AvatarPartSettings types = pPartSettings;
            bool hadTail = _CurrentTail;
            if (!hadTail)
            {
                Wear(legs, 0, 0, skin);
                return;
            }
            _CurrentTail = false;
            KeepTorso(() =>
            {
                Remove(GetPartInstance(mAvatar!.Transform, GetParentBone(types.AVATAR_PART_TAIL), types.AVATAR_PART_LEGS));
                Wear(legs, 0, 0, skin);
            });
            RestoreCurrentPart(this, types.AVATAR_PART_FEET);
        }

        private void UpdateTail(AvatarDataPart tail, bool isRemoved)
        {
            AvatarSettings.AvatarPartSettings types = pPartSettings;
            if (!isRemoved)
            {
                _CurrentTail = true;
                KeepTorso(() =>
                {
                    RemoveSides(types.AVATAR_PART_FEET);
                    RemoveCurrentPart(this, types.AVATAR_PART_LEGS);
                    Wear(tail.Geometries![0], GetParentBone(types.AVATAR_PART_TAIL), types.AVATAR_PART_LEGS, isMeshSwap: false, null, CloneOf(tail));
                });
            }
            else if (_CurrentTail)
            {
                RestoreCurrentPart(this, types.AVATAR_PART_LEGS);
                RemovePartData(types.AVATAR_PART_TAIL);
            }
        }

        /// <summary>Changes the legs; the torso may hang on them.</summary>
        private void KeepTorso(Action change)
        {
            string type = pPartSettings.AVATAR_PART_TOP;
            SceneObject? torso = DisconnectParent(type, 0);
            change();
            ConnectParent(torso, type, 0);
        }

        private static string? CloneOf(AvatarDataPart part) => Array.FindLast(part.Attributes ?? [], static attribute => attribute.Key?.Contains(CLONE, StringComparison.Ordinal) ?? false)?.Value;

        /// <summary>Puts on one side of a pair, or a part that has only one.</summary>
        private void Wear(AvatarDataPart part, int side, int slot, Texture? skin)
        {
            if (slot < part.Geometries!.Length)
            {
                string type = part.PartType!;
                Wear(part.Geometries[slot], GetParentBone(type, side), GetPartInstanceName(type, side), IsMeshSwap(type), skin, CloneOf(part));
            }
        }

        private void Wear(string? model, string bone, string name, bool isMeshSwap, Texture? skin, string? clone)
        {
            bool isRemoved = AvatarDataPart.REMOVED.Equals(model, StringComparison.OrdinalIgnoreCase);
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
            SceneObject? worn = GetPartInstance(mAvatar.Transform, bone, name);
            if (isRemoved)
            {
                Remove(worn);
                return;
            }
            SceneObject? template = FindTemplate(model!);
            if (template == null)
            {
                return;
            }
            if (isMeshSwap && worn != null)
            {
                SkinRenderer? body = worn.GetBelow<SkinRenderer>(includeInactive: true);
                if (body != null)
                {
                    MeshRenderer? shape = FindRenderer(template.Transform);
                    body.Mesh = shape == null ? null : shape.Mesh;
                    SetSkin(body, skin);
                }
                return;
            }
            SceneObject made = Make(template, parent, name, clone);
            MeshRenderer? renderer = FindRenderer(made.Transform);
            SetSkin(renderer, skin);
            SetRankColor(renderer, RankColorOf(worn == null ? null : FindRenderer(worn.Transform)));
            Remove(worn);
        }

        /// <summary>Makes a part below its bone, within an object that bears the part's name.</summary>
        private SceneObject Make(SceneObject template, Transform bone, string name, string? clone)
        {
            AvatarSettings.AvatarPartSettings types = pPartSettings;
            var holder = new SceneObject(name, bone);
            Transform? sample = string.IsNullOrEmpty(clone) ? null : Utilities.FindChildTransform(mAvatar, clone);
            SkinRenderer? shape = template.GetBelow<SkinRenderer>(includeInactive: true);
            bool isCloned = sample != null && sample.Owner.Get<SkinRenderer>() != null && shape != null;
            SceneObject made = Instantiate(isCloned ? sample!.Owner : template);
            if (isCloned)
            {
                SkinRenderer skin = made.Get<SkinRenderer>()!;
                (skin.Mesh, skin.Materials) = (shape!.Mesh, [.. shape.Materials]);
            }
            Place(made.Transform, holder.Transform);
            Transform? hatPlace = bone.Find(HAT_PLACE);
            if (hatPlace != null && IsOneOf(name, [types.AVATAR_PART_HAT, types.AVATAR_PART_FACEMASK]))
            {
                made.Transform.LocalPosition = hatPlace.LocalPosition;
            }
            else if ((mInstance!.GenderType == Gender.Unknown ? GetGender() : mInstance.GenderType) == Gender.Male && IsOneOf(name, [types.AVATAR_PART_SHOULDERPAD_LEFT, types.AVATAR_PART_SHOULDERPAD_RIGHT]))
            {
                made.Transform.LocalPosition = MaleShoulder;
            }
            else if (IsOneOf(name, [types.AVATAR_PART_BACK]))
            {
                made.Send("ApplyViewInfo", "AvatarBack");
            }
            return made;
        }
    }
}
