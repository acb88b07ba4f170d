using Veltrix.Ui;

namespace Veltrix.LoadScreens;

/// <summary>The load screen for devices with little memory: a sprite animation without a progress bar.</summary>
public class UiLoadingScreen : UI
{
    public UIAnim2D? _Anim2D;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (_Anim2D != null && _Anim2D._Anims.Length > 0)
        {
            _Anim2D.Play(Runtime.Current.Random.Range(0, _Anim2D._Anims.Length), randomStart: false);
        }
    }
}
