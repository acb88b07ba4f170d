using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>
/// A small valley with a figure that is moved by the joystick or the keys, and a fox that comes when it is called and can be dressed
/// and photographed.
/// </summary>
public class SpacePage : UI
{
    private const string WALK = "ValleyWalk";
    private const string CLIMB = "ValleyClimb";
    private const string JUMP = "ValleyJump";

    public SceneObject _World;
    public InputManager _Inputs;
    public UIJoystick _Joystick;

    /// <summary>One slider for each of the fox's clips.</summary>
    public List<ClipSlider> _Sliders = [];

    public UIButton _BtnHat;
    public UIButton _BtnCoat;
    public UIButton _BtnPicture;

    /// <summary>Prefab of the fox's hat; <see cref="_HatPlace"/> is its position on the head.</summary>
    public SceneObject _Hat;
    public Vector3 _HatPlace;

    public List<FoxCoat> _Coats = [];
    public RawImageElement _Picture;

    private ValleyWalker mWalker;
    private ValleyFox mFox;
    private SceneObject? mHat;
    private int mCoat;

    protected override void OnStarted()
    {
        base.OnStarted();
        VlxInput.pInstance.JoystickPresentInScene(_Joystick.Name);
        _Joystick.pVisible = true;
        _Inputs.UpdateInputs();
        SceneObject world = Instantiate(_World);
        mWalker = world.GetBelow<ValleyWalker>()!;
        mFox = world.GetBelow<ValleyFox>()!;
        mFox.ConnectSliders(_Sliders);
        world.GetBelow<PathGround>()!.OnTapped += mFox.GoTo;
        NavGround.Refresh();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        mWalker.pDirection = new Vector2(VlxInput.GetAxis(WALK), VlxInput.GetAxis(CLIMB));
        if (VlxInput.GetButtonDown(JUMP))
        {
            mWalker.Jump();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnHat)
        {
            ToggleHat();
        }
        else if (widget == _BtnCoat)
        {
            mCoat = (mCoat + 1) % _Coats.Count;
            mFox.SetCoat(_Coats[mCoat]);
        }
        else if (widget == _BtnPicture)
        {
            _Picture.Texture = mFox.TakePicture();
            _Picture.Owner.IsActive = true;
        }
    }

    private void ToggleHat()
    {
        if (mHat != null || mFox._Head == null)
        {
            Destroy(mHat);
            mHat = null;
            return;
        }
        mHat = Instantiate(_Hat, mFox._Head);
        mHat.Transform.LocalPosition = _HatPlace;
    }
}

/// <summary>The colours of a fox: fur, chest and paws.</summary>
public class FoxCoat
{
    public Color _Fur;
    public Color _Chest;
    public Color _Paws;
}

/// <summary>Shows and changes the weight of an animation clip.</summary>
public class ClipSlider : Component
{
    public string _Clip = "";
    public ScrollBar _Bar;

    /// <summary>The filled part of the slider's track.</summary>
    public ElementRect _Fill;

    protected override void OnLateFrame()
    {
        Vector2 anchorMax = _Fill.AnchorMax with { X = 0.08f + (0.84f * _Bar.Value) };
        if (_Fill.AnchorMax != anchorMax)
        {
            _Fill.AnchorMax = anchorMax;
        }
    }
}
