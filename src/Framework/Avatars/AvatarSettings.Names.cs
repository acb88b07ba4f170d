/*
 * Defines the strings by which parts, bones and texture types are told apart when a figure is
 * built. AvatarSettings.ListPartTypes joins the part names and most of the bone paths into a table
 * of PartType records, in which a part also refers to its parent by name. A change to a name or
 * path must come before that table is first read, because it is built once and then kept. The
 * texture types take no part in it.
 */
namespace Veltrix.Avatars;

public partial class AvatarSettings
{
    /// <summary>The names of the part types.</summary>
    public class AvatarPartSettings
    {
        public string AVATAR_PART_LEGS = "Legs";
        public string AVATAR_PART_FEET = "Feet";
        /// <summary>
        /// The value is Torso, not Top. In the part table it is also the parent of the head, the
        /// hair and the hands, among others.
        /// </summary>
        public string AVATAR_PART_TOP = "Torso";
        public string AVATAR_PART_HEAD = "Head";
        public string AVATAR_PART_HAIR = "Hair";
        public string AVATAR_PART_HAT = "Hat";
        public string AVATAR_PART_EYES = "Eyes";
        public string AVATAR_PART_MOUTH = "Mouth";
        public string AVATAR_PART_SKIN = "Skin";
        public string AVATAR_PART_SCAR = "Scar";
        public string AVATAR_PART_FACE_DECAL = "Face_Decal";
        public string AVATAR_PART_FACEMASK = "FaceMask";
        /// <summary>
        /// This and the next name are the Sides of the Feet pair; the pair and both sides have
        /// entries of their own in the part table.
        /// </summary>
        public string AVATAR_PART_FOOT_LEFT = "FootL";
        public string AVATAR_PART_FOOT_RIGHT = "FootR";
        /// <summary>
        /// Spelled with a capital B, unlike WristbandL and WristbandR, so adding L or R to it does
        /// not give the name of a side.
        /// </summary>
        public string AVATAR_PART_WRISTBAND = "WristBand";
        public string AVATAR_PART_WRISTBAND_LEFT = "WristbandL";
        public string AVATAR_PART_WRISTBAND_RIGHT = "WristbandR";
        public string AVATAR_PART_HAND = "Hand";
        public string AVATAR_PART_HAND_LEFT = "HandL";
        public string AVATAR_PART_HAND_RIGHT = "HandR";
        public string AVATAR_PART_SHOULDERPAD = "ShoulderPad";
        public string AVATAR_PART_SHOULDERPAD_LEFT = "ShoulderPadL";
        public string AVATAR_PART_SHOULDERPAD_RIGHT = "ShoulderPadR";
        public string AVATAR_PART_TAIL = "Tail";
        public string AVATAR_PART_WING = "Wing";
        public string AVATAR_PART_GLOVES = "Gloves";
        public string AVATAR_PART_GLOVE_LEFT = "GloveL";
        public string AVATAR_PART_GLOVE_RIGHT = "GloveR";
        public string AVATAR_PART_HAND_PROP_RIGHT = "HandPropR";
        public string AVATAR_PART_BACK = "Back";
    }

    /// <summary>Paths of the bones that carry the parts, relative to the figure; an empty path is the figure itself.</summary>
    public class BoneSettings
    {
        public string LEGS_PARENT_BONE = "";
        public string FOOTL_PARENT_BONE = "";
        public string FOOTR_PARENT_BONE = "";
        public string TOP_PARENT_BONE = "";
        public string HEAD_PARENT_BONE = "";
        public string HAIR_PARENT_BONE = "";
        /// <summary>
        /// Carries the face mask as well as the hat, so a change of this path moves both.
        /// </summary>
        public string HAT_PARENT_BONE = "";
        public string WRISTBANDL_PARENT_BONE = "";
        public string WRISTBANDR_PARENT_BONE = "";
        public string HANDLEFT_PARENT_BONE = "";
        public string HANDRIGHT_PARENT_BONE = "";
        public string SHOULDERPADLEFT_PARENT_BONE = "";
        public string SHOULDERPADRIGHT_PARENT_BONE = "";
        public string WING_PARENT_BONE = "";
        public string TAIL_PARENT_BONE = "";
        /// <summary>
        /// Set separately from the name of the legs part, although the text is the same: renaming
        /// that part does not change this path.
        /// </summary>
        public string SWIMTAIL_PARENT_BONE = "Legs";
        public string HAND_PROP_RIGHT_BONE = "";
        public string BACK_PARENT_BONE = "";
        public string BUSY_PROP_BONE = "";
    }

    /// <summary>Types of textures that an item can have.</summary>
    public class TextureSettings
    {
        public string TEXTURE_TYPE_EYES_OPEN = "EyesOpen";
        public string TEXTURE_TYPE_EYES_CLOSED = "EyesClosed";
        public string TEXTURE_TYPE_MOUTH_OPEN = "MouthOpen";
        public string TEXTURE_TYPE_MOUTH_CLOSED = "MouthClosed";
        public string TEXTURE_TYPE_SKIN = "Skin";
        /// <summary>
        /// Compare the whole text and not its beginning: Style is also the start of StyleM, StyleF
        /// and StyleR.
        /// </summary>
        public string TEXTURE_TYPE_STYLE = "Style";
        public string TEXTURE_TYPE_STYLE_M = "StyleM";
        public string TEXTURE_TYPE_STYLE_F = "StyleF";
        public string TEXTURE_TYPE_STYLER = "StyleR";
        public string TEXTURE_TYPE_MASK = "Mask";
        public string TEXTURE_TYPE_HIGHLIGHT = "Highlight";
        public string TEXTURE_TYPE_NUMBER = "Numbers";
    }
}
