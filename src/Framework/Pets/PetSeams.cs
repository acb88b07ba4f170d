/*
 * Holds settings and hooks that outside code uses on a pet, and supplies growth, sleep and wake
 * messages, of which only the growth message has content here.
 */
namespace Veltrix.Pet;

/// <content>What the sanctuary sets on a pet.</content>
public partial class SanctuaryPet
{
    [RunTime]
    public SceneObject? _MessageObject;

    [RunTime]
    public List<AssetBundle> _AnimBundles = [];

    [RunTime]
    public bool mMountDisabled;

    [RunTime]
    public bool mNPC;

    public SceneObject? _ActionDoneMessageObject;
    public string _PictureTargetTransformName = "";
    public bool _UseMeterAutoSaving;
    public float _MeterAutoSaveFrequency = 60f;

    public IPetMeterDisplay? pUiPetMeter { get; set; }

    public void UnregisterAvatarDamage()
    {
    }

    /// <summary>
    /// Takes text and voice from the data of the current age; without such data, the text is empty
    /// and the voice null.
    /// </summary>
    public string GetGrowthMsg(out AudioClip? voice)
    {
        voice = pCurAgeData?._GrowVO;
        return pCurAgeData?._GrowthText.GetLocalizedString() ?? "";
    }

    public string GetSleepMsg(out AudioClip? voice)
    {
        voice = null;
        return "";
    }

    public string GetWakeMsg(out AudioClip? voice)
    {
        voice = null;
        return "";
    }
}
