using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>A tab of the dressing screen: the part that it changes, and its texts and voices.</summary>
public class AvatarPartTab : UIAvatarPartChangerData
{
    public string _BtnName = "";

    /// <summary>Whether the player's own items are listed even if the shops have them too.</summary>
    public bool _DisplayDuplicateItems;

    /// <summary>Name of the widget that is visible while the tab is open.</summary>
    public string _IntroTxtName = "";

    /// <summary>Name of the widget that says that there is nothing to choose.</summary>
    public string _NoItemTxtName = "";

    /// <summary>With this number of items or fewer, there is nothing to choose.</summary>
    public int _NoItemNum = 1;

    public AudioClip? _NoItemVO;
    public AudioClip? _DisclaimVO;

    /// <summary>Called when the tab opens or closes.</summary>
    public void OnSelected(bool t, UI ui)
    {
        UIBase.SetVisible(ui.FindWidget(_IntroTxtName), t);
        if (!t)
        {
            UIBase.SetVisible(ui.FindWidget(_NoItemTxtName), visible: false);
        }
        AvatarData.UseTail(_PrtTypeName == AvatarData.pPartSettings.AVATAR_PART_TAIL);
    }

    /// <summary>Called when the tab's items are listed.</summary>
    public void OnItemReady(int numItems, UI ui)
    {
        bool isEmpty = numItems <= _NoItemNum;
        UIBase.SetVisible(ui.FindWidget(_NoItemTxtName), isEmpty);
        AudioClip? voice = isEmpty ? _NoItemVO : _DisclaimVO;
        if (voice != null)
        {
            SoundChannel.Play(voice, "VO_Pool", 0, inForce: true);
        }
    }
}
