/*
 * Holds the string keys of a message's texts, images and links, and the small record types that
 * fill the design data's lists and arrays. The records have no logic of their own; other members
 * of the class search them, as GetRarityColor does by rarity. The keys are constants, so code in
 * another assembly keeps the old text until it is rebuilt.
 */
namespace Brindlemoor;

public partial class GameData
{
    public const string MESSAGE_TITLE_TAG = "Title";
    public const string MESSAGE_SHORT_DESCRIPTION_TAG = "ShortDescription";
    public const string MESSAGE_LONG_DESCRIPTION_TAG = "LongDescription";
    public const string ICON_URL_TAG = "IconURL";
    public const string IMAGE_URL_TAG = "ImageURL";
    /// <summary>
    /// Each link has three keys with a common stem: CustomLink1Title, CustomLink1 and
    /// CustomLink1Icon. A further link needs all three.
    /// </summary>
    public const string CUSTOM_LINK1_TITLE_TAG = "CustomLink1Title";
    public const string CUSTOM_LINK2_TITLE_TAG = "CustomLink2Title";
    public const string CUSTOM_LINK3_TITLE_TAG = "CustomLink3Title";
    public const string SOCIAL_LINK1_TITLE_TAG = "SocialLink1Title";
    public const string SOCIAL_LINK2_TITLE_TAG = "SocialLink2Title";
    public const string SOCIAL_LINK3_TITLE_TAG = "SocialLink3Title";
    public const string CUSTOM_LINK1_TAG = "CustomLink1";
    public const string CUSTOM_LINK2_TAG = "CustomLink2";
    public const string CUSTOM_LINK3_TAG = "CustomLink3";
    public const string SOCIAL_LINK1_TAG = "SocialLink1";
    public const string SOCIAL_LINK2_TAG = "SocialLink2";
    public const string SOCIAL_LINK3_TAG = "SocialLink3";
    public const string CUSTOM_LINK1_ICON_TAG = "CustomLink1Icon";
    public const string CUSTOM_LINK2_ICON_TAG = "CustomLink2Icon";
    public const string CUSTOM_LINK3_ICON_TAG = "CustomLink3Icon";
    public const string SOCIAL_LINK1_ICON_TAG = "SocialLink1Icon";
    public const string SOCIAL_LINK2_ICON_TAG = "SocialLink2Icon";
    public const string SOCIAL_LINK3_ICON_TAG = "SocialLink3Icon";

    /// <summary>
    /// GetRarityColor takes the first entry with the wanted rarity, so a second entry for it has no
    /// effect, and a rarity without an entry is shown in white.
    /// </summary>
    public class RarityColor
    {
        public RarityType _RarityType;
        public Color _Color;
    }

    /// <summary>Images of a closed and an opened loot box.</summary>
    public class RaritySprites
    {
        public RarityType _RarityType;
        public Sprite? _Sprite;
        public Sprite? _OpenSprite;
    }

    /// <summary>A reminder that the device shows <see cref="_NotificationTime"/> minutes after it was scheduled.</summary>
    public class Notification
    {
        public string _ID = "";
        public LocaleString _Message = new();
        public int _NotificationTime;
    }

    /// <summary>
    /// The two values are independent: nothing here derives one from the other, so they must be
    /// kept in step by hand.
    /// </summary>
    public class GameplaySpeed
    {
        public float _ActualSpeed;
        public float _DisplayValue;
    }
}
