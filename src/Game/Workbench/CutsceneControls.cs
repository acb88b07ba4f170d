using Veltrix.Cutscenes;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>The screen above a cutscene, with everything that can be done: pause, seek and skip.</summary>
public class CutsceneControls : CutsceneUI
{
    public CutsceneManager _Manager;
    public FilmPlayer _Player;
    public UIButton _BtnPause;
    public UIProgressBar _Bar;
    public UIWidget _Time;
    public Sprite _PauseSign;
    public Sprite _PlaySign;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!pVisible)
        {
            return;
        }
        // Animated scenes can only be skipped, not paused or moved to another position.
        _BtnPause.pVisible = _Bar.pVisible = _Player.IsPrepared;
        _BtnPause.pIconSprite = _Player.IsPlaying ? _PauseSign : _PlaySign;
        _Bar.pProgress = _Player.FrameCount > 0 ? (float)_Player.Frame / _Player.FrameCount : 0f;
        _Time.pText = $"{(int)_Manager.pElapsedTime / 60}:{(int)_Manager.pElapsedTime % 60:00}";
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnPause && _Player.IsPlaying)
        {
            _Manager.Pause();
        }
        else if (widget == _BtnPause)
        {
            _Manager.UnPause();
        }
        else if (widget == _Bar)
        {
            Rect bar = _Bar.pRectTransform.WorldRect;
            _Manager.SetSeek((eventData.Position.X - bar.X) / bar.Width * 100f);
        }
    }
}
