using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>What a tab of the dressing screen changes, and what is shown and said there.</summary>
public class AvatarPartTab : UIAvatarPartChangerData
{
    public string _BtnName = "";

    /// <summary>Things that the player owns are listed although the shops have them, too.</summary>
    public bool _DisplayDuplicateItems;

    /// <summary>The widget that is shown as long as the tab is open.</summary>
    public string _IntroTxtName = "";

    /// <summary>The widget that tells that there is nothing to choose.</summary>
    public string _NoItemTxtName = "";

    /// <summary>So many things are still none to choose from.</summary>
    public int _NoItemNum = 1;

    public AudioClip? _NoItemVO;
    public AudioClip? _DisclaimVO;

    /// <summary>The tab opens, or closes.</summary>
    public void OnSelected(bool t, UI ui)
    {
        UIBase.SetVisible(ui.FindWidget(_IntroTxtName), t);
        if (!t)
        {
            UIBase.SetVisible(ui.FindWidget(_NoItemTxtName), visible: false);
        }
        AvatarData.UseTail(_PrtTypeName == AvatarData.pPartSettings.AVATAR_PART_TAIL);
    }

    /// <summary>The tab's things are listed.</summary>
    public void OnItemReady(int numItems, UI ui)
    {
        bool isEmpty = numItems <= _NoItemNum;
        if (isEmpty)
        {
            UIBase.SetVisible(ui.FindWidget(_NoItemTxtName), visible: true);
        }
        AudioClip? voice = isEmpty ? _NoItemVO : _DisclaimVO;
        if (voice != null)
        {
            SoundChannel.Play(voice, "VO_Pool", 0, inForce: true);
        }
    }
}
