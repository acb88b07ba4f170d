/*
 * Holds plain values, with no logic, that name shaders, material properties, list positions and
 * default assets for building a figure. AvatarSettings creates an instance of each nested class,
 * and two of DefaultSettings, one for each gender. The values are instance fields and not
 * constants, so a loaded settings asset can carry others than those written here. Read them
 * through AvatarSettings.pInstance instead of repeating the literals.
 */
namespace Veltrix.Avatars;

public partial class AvatarSettings
{
    /// <summary>Names of shaders and of their properties.</summary>
    public class ShaderSettings
    {
        /// <summary>
        /// Eyes, mouth and part have different property names, so their three textures can be set
        /// on one material without replacing one another.
        /// </summary>
        public string SHADER_PROP_EYES = "_MainTex2";
        public string SHADER_PROP_MOUTH = "_MainTex3";
        public string SHADER_PROP_SKIN = "_MultiLayerGlobal";
        public string SHADER_PROP_PART = "_MainTex";
        public string SHADER_PROP_NON_GLOBAL_SKIN = "_Skin";
        /// <summary>
        /// Same property as SHADER_PROP_COLOR: on one material, the value set last through either
        /// name wins.
        /// </summary>
        public string SHADER_PROP_RANK_COLOR = "_Color";
        public string SHADER_PROP_COLOR = "_Color";
        /// <summary>
        /// This name and the next two stand for whole shaders, not for properties inside one.
        /// </summary>
        public string SHADER_DIFFUSE = "Diffuse";
        public string SHADER_NON_PRIMARY_2_LAYER = "Player-2Layer-AlphaBlend";
        public string SHADER_NON_PRIMARY_4_LAYER = "Player-4Layer-AlphaBlend";
        public string SHADER_PROP_SHIELD_DECAL = "_DecalTex";
    }

    /// <summary>Indices in the lists of a part, and the names of the eyelids.</summary>
    public class GeneralSettings
    {
        /// <summary>
        /// An index has a meaning only together with its list: 1 is the right side, the closed
        /// state, the mouth's offset or the colour.
        /// </summary>
        public int PART_LEFT_INDEX = 0;
        public int PART_RIGHT_INDEX = 1;
        public int OPEN_INDEX = 0;
        public int CLOSED_INDEX = 1;
        public int PRIMARY_INDEX = 0;
        public int EYES_OFFSET_INDEX = 0;
        public int MOUTH_OFFSET_INDEX = 1;
        public int COLOR_INDEX = 1;
        public string BLINK_PLANE_MALE = "BlinkPlaneM";
        public string BLINK_PLANE_FEMALE = "BlinkPlaneF";
    }

    /// <summary>Default clothes and colours of a gender. Assets are given as "bundle/asset".</summary>
    public class DefaultSettings
    {
        public string DEFAULT_LEGS_GEOM_RES = "";
        public string DEFAULT_LEGS_TEX_RES = "";
        public string DEFAULT_FOOTL_GEOM_RES = "";
        public string DEFAULT_FOOTR_GEOM_RES = "";
        public string DEFAULT_FOOTL_TEX_RES = "";
        public string DEFAULT_FOOTR_TEX_RES = "";
        public string DEFAULT_WRISTBANDL_GEOM_RES = "";
        public string DEFAULT_WRISTBANDR_GEOM_RES = "";
        /// <summary>
        /// One texture serves both wristbands, although each has its own geometry; feet and hands
        /// have a texture for each side.
        /// </summary>
        public string DEFAULT_WRISTBAND_TEX_RES = "";
        public string DEFAULT_HANDL_GEOM_RES = "";
        public string DEFAULT_HANDR_GEOM_RES = "";
        public string DEFAULT_HANDL_TEX_RES = "";
        public string DEFAULT_HANDR_TEX_RES = "";
        public string DEFAULT_TOP_GEOM_RES = "";
        public string DEFAULT_TOP_TEX_RES = "";
        public string DEFAULT_HAT_GEOM_RES = "";
        public string DEFAULT_HAT_TEX_RES = "";
        public string DEFAULT_FACEMASK_GEOM_RES = "";
        public string DEFAULT_FACEMASK_TEX_RES = "";
        public string DEFAULT_HEAD_GEOM_RES = "";
        public string DEFAULT_HEAD_TEX_RES = "";
        public string DEFAULT_HEAD_TEX_MASK_RES = "";
        public string DEFAULT_HEAD_TEX_DECAL1 = "";
        public string DEFAULT_HEAD_TEX_DECAL2 = "";
        /// <summary>
        /// The four colours have no initial value here, so they hold the default of Color until
        /// something sets them.
        /// </summary>
        public Color DEFAULT_SKIN_COLOR;
        public Color DEFAULT_HAIR_COLOR;
        public Color DEFAULT_EYE_COLOR;
        public Color DEFAULT_WARPAINT_COLOR;
        public string DEFAULT_HAIR_GEOM_RES = "";
        public string DEFAULT_HAIR_TEX_RES = "";
        public string DEFAULT_HAIR_TEX_MASK_RES = "";
        public string DEFAULT_HAIR_TEX_HIGH_RES = "";
        public string DEFAULT_EYE_TEX_RES = "";
        public string DEFAULT_EYE_TEX_MASK_RES = "";
        public string DEFAULT_MOUTH_OPEN_TEX_RES = "";
        public string DEFAULT_MOUTH_CLOSE_TEX_RES = "";
        public string DEFAULT_SKIN_TEX_RES = "";
        public string DEFAULT_HAND_PROP_RIGHT_RES = "";
        public string DEFAULT_BACK_RES = "";
    }

    /// <summary>Shader properties that change with the look of a figure, and the indices of a head's colours.</summary>
    public class CustomAvatarSettings
    {
        public string DETAIL = "_DetailTex";
        public string DETAILEYES = "_DetailEyes";
        public string MASK = "_DetailMask";
        public string HIGHLIGHT = "_Highlight";
        public string EYEMASK = "_EyeColorMask";
        public string SKIN_COLOR = "_SkinColor";
        public string HAIR_COLOR = "_SkinColor";
        public string EYE_COLOR = "_EyeColor";
        public string WAR_COLOR = "_WarColor";
        public string DECAL1 = "_Decal1";
        public string DECAL2 = "_Decal2";
        /// <summary>
        /// The four indices run from 0 to 3, so a list needs at least four colours before the
        /// warpaint can be read. COLOR_INDEX in GeneralSettings is separate, although it equals the
        /// hair's index.
        /// </summary>
        public int SKINCOLOR_INDEX = 0;
        public int HAIRCOLOR_INDEX = 1;
        public int EYECOLOR_INDEX = 2;
        public int WARPAINTCOLOR_INDEX = 3;
    }
}
