using System.Linq;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// A token follows the pointer and grows on its way; a tap sends it by itself. Of several, a copy goes; the last one goes itself.
public partial class UiCharacterSummon
{
    public GraphPlayer? _SummonGlowAnimController;
    public string _GlowActivationParam = "";
    public GraphPlayer? _SummonSparklesAnimController;
    public string _SparklesBoostParam = "";
    public GraphPlayer? _PoolAnimController;
    public string _SwirlBoostParam = "";

    /// <summary>A hand that shows where tokens belong.</summary>
    public UIWidget? _DragPointer;
    public float _DragAnimDuration = 1f;
    public float _DragAnimDelay = 1f;
    public float _DragScaleMax = 1f;

    /// <summary>Seconds that a tapped token needs to the crystal.</summary>
    public float _FlightTime = 0.4f;

    /// <summary>In front of all that lies flat.</summary>
    private const float DRAG_DEPTH = 20f;

    private DragHint? mDragAnimTween;
    private UIWidget? mDraggedToken;

    /// <summary>The widget of the kind from which the dragged one comes.</summary>
    private UIWidget? mTokenHome;
    private Vector3 mDragStartPos;

    /// <summary>The picture itself is dragged, not a copy.</summary>
    private bool mResetChild;

    /// <summary>Where the picture lies at home.</summary>
    private Vector3 mPlaceAtHome;

    /// <summary>The pointer on which the token hangs; other fingers don't move it.</summary>
    private PointerEvent? mPointer;

    /// <summary>Moves the hand that shows where tokens belong; none without a hand.</summary>
    public Tweener? pDragAnimTween => _DragPointer == null ? null : mDragAnimTween ??= new DragHint(this);

    private UIWidget? pFirstToken => pTokenWidgets.FirstOrDefault(static widget => widget != null && widget.Owner.IsActive);

    protected override void OnBeginDrag(UIWidget widget, PointerEvent eventData)
    {
        base.OnBeginDrag(widget, eventData);
        if (TakeUp(widget))
        {
            mPointer = eventData;
        }
    }

    protected override void OnDrag(UIWidget widget, PointerEvent eventData)
    {
        base.OnDrag(widget, eventData);
        if (mPointer == eventData)
        {
            HideDragHint();
            MoveToken(eventData.Position);
        }
    }

    protected override void OnEndDrag(UIWidget widget, PointerEvent eventData)
    {
        base.OnEndDrag(widget, eventData);
        if (mPointer != eventData)
        {
            return;
        }
        mPointer = null;
        Boost(false);
        if (_SummonArea != null && _SummonArea.pRectTransform.WorldRect.Contains(eventData.Position))
        {
            DropToken();
        }
        else
        {
            ResetDraggedToken();
        }
    }

    /// <summary>Begins to move a token; false when nothing may be moved now.</summary>
    private bool TakeUp(UIWidget widget)
    {
        UIWidget? home = widget.pParentWidget;
        if (mIsBusy || home == null || (home != _WatchAd && !pTokenWidgets.Contains(home)))
        {
            return false;
        }
        SetBusy(true);
        home.pState = WidgetState.INTERACTIVE;
        Boost(true);
        mTokenHome = home;
        mDragStartPos = widget.pPosition;
        mPlaceAtHome = widget.pLocalPosition;
        Vector2 size = widget.pRectTransform.Size;
        UserItemData? token = home == _WatchAd ? null : TokensOf(home).FirstOrDefault();
        int remaining = home == _WatchAd ? 0 : TokensOf(home).Sum(static held => held.Quantity) - 1;
        mResetChild = remaining < 1;
        mDraggedToken = mResetChild ? widget : widget.Duplicate();
        AddWidget(mDraggedToken);
        mDraggedToken.pData = token;
        mDraggedToken.pRectTransform.Size = size;
        mDraggedToken.pPosition = mDragStartPos;
        ShowCount(home, remaining);
        return true;
    }

    private void MoveToken(Vector2 place)
    {
        mDraggedToken!.pPosition = new Vector3(place, DRAG_DEPTH);
        if (_SummonArea == null)
        {
            return;
        }
        Vector2 goal = _SummonArea.GetScreenPosition();
        float way = Vector2.Distance(goal, new Vector2(mDragStartPos.X, mDragStartPos.Y));
        float done = way > 0f ? (way - Vector2.Distance(goal, place)) / way : 1f;
        mDraggedToken.pLocalScale = Vector3.One * Math.Clamp((done * (_DragScaleMax - 1f)) + 1f, 1f, _DragScaleMax);
    }

    /// <summary>Lets a tapped token fly to the crystal.</summary>
    private void SendToken(UIWidget widget)
    {
        if (_SummonArea != null && TakeUp(widget))
        {
            HideDragHint();
            StartRoutine(Fly(_SummonArea.GetScreenPosition()));
        }
    }

    private IEnumerator Fly(Vector2 goal)
    {
        var start = new Vector2(mDragStartPos.X, mDragStartPos.Y);
        for (float time = 0f; time < _FlightTime; time += Runtime.Current.Time.Delta)
        {
            MoveToken(Vector2.Lerp(start, goal, EaseCurve.EaseInQuad(0f, 1f, time / _FlightTime)));
            yield return null;
        }
        Boost(false);
        DropToken();
    }

    private void DropToken()
    {
        if (mDraggedToken == _PlayButton)
        {
            ResetDraggedToken();
            WatchAd();
            return;
        }
        mDraggedToken!.pVisible = false;
        ShowCharacter(mDraggedToken.pData as UserItemData);
    }

    /// <summary>Puts the token back to its kind, where what the player has now is counted, and lets everything be used again.</summary>
    private void ResetDraggedToken()
    {
        if (mDraggedToken != null && mResetChild)
        {
            mTokenHome!.AddWidget(mDraggedToken);
            mDraggedToken.Transform.SiblingIndex = 0;
            mDraggedToken.pLocalPosition = mPlaceAtHome;
            mDraggedToken.pLocalScale = Vector3.One;
            mDraggedToken.pVisible = true;
            mTokenHome.Owner.IsActive = true;
        }
        else if (mDraggedToken != null)
        {
            RemoveWidget(mDraggedToken);
        }
        mDraggedToken = null;
        UpdateCounts();
        SetBusy(false);
    }

    private void Boost(bool on)
    {
        Set(_SummonGlowAnimController, _GlowActivationParam);
        Set(_SummonSparklesAnimController, _SparklesBoostParam);
        Set(_PoolAnimController, _SwirlBoostParam);

        void Set(GraphPlayer? player, string parameter)
        {
            if (player != null && parameter.Length > 0)
            {
                player.SetBool(parameter, on);
            }
        }
    }

    /// <summary>Shows from its beginning how a seal is brought to the crystal, if there is one to bring.</summary>
    public void ShowDragHint()
    {
        if (_DragPointer == null)
        {
            return;
        }
        _DragPointer.pVisible = !mIsBusy && pFirstToken != null && _SummonArea != null;
        if (_DragPointer.pVisible)
        {
            Tween.Restart(pDragAnimTween!);
            StartRoutine(Point());
        }

        IEnumerator Point()
        {
            // The widgets lie in their places only at the end of the first frame.
            yield return Wait.EndOfFrame;
            _DragPointer.pPosition = pFirstToken == null ? _DragPointer.pPosition : pFirstToken.pPosition;
        }
    }

    private void HideDragHint()
    {
        if (_DragPointer == null || !_DragPointer.pVisible)
        {
            return;
        }
        if (pIsTutorial)
        {
            _DragPointer.pVisible = false;
            Tween.Pause(_DragPointer.Owner, state: true);
        }
        else
        {
            Tween.Complete(_DragPointer.Owner);
        }
    }

    private sealed class DragHint : Tweener
    {
        private readonly UiCharacterSummon mScreen;

        public DragHint(UiCharacterSummon screen)
            : base(screen._DragPointer!.Owner)
        {
            mScreen = screen;
            SetData(1f / screen._DragAnimDuration, new TweenParam(screen._DragAnimDuration, screen._DragAnimDelay, 1, false, EaseType.EaseInOutQuad, _ => screen._DragPointer.pVisible = false));
        }

        protected override void DoAnim(float val)
        {
            UIWidget? first = mScreen.pFirstToken;
            if (first != null && mScreen._SummonArea != null)
            {
                mScreen._DragPointer!.pPosition = Vector3.Lerp(first.pPosition, mScreen._SummonArea.pPosition, val);
            }
        }
    }
}
