using System.Linq;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The player drags a token to the crystal, and it grows on the way. A tapped token flies there by itself. If there are several of a
// kind, a copy is moved; the last one is moved itself.
public partial class UiCharacterSummon
{
    public GraphPlayer? _SummonGlowAnimController;
    public string _GlowActivationParam = "";
    public GraphPlayer? _SummonSparklesAnimController;
    public string _SparklesBoostParam = "";
    public GraphPlayer? _PoolAnimController;
    public string _SwirlBoostParam = "";

    /// <summary>A hand that shows where to drag tokens.</summary>
    public UIWidget? _DragPointer;
    public float _DragAnimDuration = 1f;
    public float _DragAnimDelay = 1f;
    public float _DragScaleMax = 1f;

    /// <summary>Seconds that a tapped token takes to the crystal.</summary>
    public float _FlightTime = 0.4f;

    /// <summary>Depth at which the token is in front of all flat widgets.</summary>
    private const float DRAG_DEPTH = 20f;

    private DragHint? mDragAnimTween;
    private UIWidget? mDraggedToken;

    /// <summary>Widget for the kind of the dragged token.</summary>
    private UIWidget? mTokenSlot;
    private Vector3 mDragStartPos;

    /// <summary>Whether the picture itself is dragged, not a copy.</summary>
    private bool mResetChild;

    /// <summary>Original local position of the picture.</summary>
    private Vector3 mOriginalPosition;

    /// <summary>Pointer that drags the token; other fingers do not move it.</summary>
    private PointerEvent? mPointer;

    /// <summary>Animation of <see cref="_DragPointer"/>, or null if there is no such widget.</summary>
    public Tweener? pDragAnimTween => _DragPointer == null ? null : mDragAnimTween ??= new DragHint(this);

    private UIWidget? pFirstToken => pTokenWidgets.FirstOrDefault(static widget => widget != null && widget.Owner.IsActive);

    protected override void OnBeginDrag(UIWidget widget, PointerEvent eventData)
    {
        base.OnBeginDrag(widget, eventData);
        if (TryPickUp(widget))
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
        SetBoostEffects(false);
        if (_SummonArea != null && _SummonArea.pRectTransform.WorldRect.Contains(eventData.Position))
        {
            DropToken();
        }
        else
        {
            ResetDraggedToken();
        }
    }

    /// <summary>Starts to move a token. Returns false if nothing can be moved now.</summary>
    private bool TryPickUp(UIWidget widget)
    {
        UIWidget? slot = widget.pParentWidget;
        if (mIsBusy || slot == null || (slot != _WatchAd && !pTokenWidgets.Contains(slot)))
        {
            return false;
        }
        SetBusy(true);
        slot.pState = WidgetState.INTERACTIVE;
        SetBoostEffects(true);
        mTokenSlot = slot;
        mDragStartPos = widget.pPosition;
        mOriginalPosition = widget.pLocalPosition;
        Vector2 size = widget.pRectTransform.Size;
        UserItemData? token = slot == _WatchAd ? null : GetTokens(slot).FirstOrDefault();
        int remaining = slot == _WatchAd ? 0 : GetTokens(slot).Sum(static entry => entry.Quantity) - 1;
        mResetChild = remaining < 1;
        mDraggedToken = mResetChild ? widget : widget.Duplicate();
        AddWidget(mDraggedToken);
        mDraggedToken.pData = token;
        mDraggedToken.pRectTransform.Size = size;
        mDraggedToken.pPosition = mDragStartPos;
        ShowCount(slot, remaining);
        return true;
    }

    private void MoveToken(Vector2 position)
    {
        mDraggedToken!.pPosition = new Vector3(position, DRAG_DEPTH);
        if (_SummonArea == null)
        {
            return;
        }
        Vector2 target = _SummonArea.GetScreenPosition();
        float distance = Vector2.Distance(target, new Vector2(mDragStartPos.X, mDragStartPos.Y));
        float progress = distance > 0f ? (distance - Vector2.Distance(target, position)) / distance : 1f;
        mDraggedToken.pLocalScale = Vector3.One * Math.Clamp((progress * (_DragScaleMax - 1f)) + 1f, 1f, _DragScaleMax);
    }

    /// <summary>Lets a tapped token fly to the crystal.</summary>
    private void SendToken(UIWidget widget)
    {
        if (_SummonArea != null && TryPickUp(widget))
        {
            HideDragHint();
            StartRoutine(FlyToCrystal(_SummonArea.GetScreenPosition()));
        }
    }

    private IEnumerator FlyToCrystal(Vector2 target)
    {
        var start = new Vector2(mDragStartPos.X, mDragStartPos.Y);
        for (float time = 0f; time < _FlightTime; time += Runtime.Current.Time.Delta)
        {
            MoveToken(Vector2.Lerp(start, target, EaseCurve.EaseInQuad(0f, 1f, time / _FlightTime)));
            yield return null;
        }
        SetBoostEffects(false);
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

    /// <summary>Moves the token back to its widget, updates the numbers of tokens and enables all controls.</summary>
    private void ResetDraggedToken()
    {
        if (mDraggedToken != null && mResetChild)
        {
            mTokenSlot!.AddWidget(mDraggedToken);
            mDraggedToken.Transform.SiblingIndex = 0;
            mDraggedToken.pLocalPosition = mOriginalPosition;
            mDraggedToken.pLocalScale = Vector3.One;
            mDraggedToken.pVisible = true;
            mTokenSlot.Owner.IsActive = true;
        }
        else if (mDraggedToken != null)
        {
            RemoveWidget(mDraggedToken);
        }
        mDraggedToken = null;
        UpdateCounts();
        SetBusy(false);
    }

    private void SetBoostEffects(bool on)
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

    /// <summary>Restarts the animation that shows how to drag a token to the crystal. Hides it if there is no token.</summary>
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
            StartRoutine(PlacePointer());
        }

        IEnumerator PlacePointer()
        {
            // The layout is final only at the end of the first frame.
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
            var param = new TweenParam(
                screen._DragAnimDuration, screen._DragAnimDelay, 1, false, EaseType.EaseInOutQuad, _ => screen._DragPointer.pVisible = false);
            SetData(1f / screen._DragAnimDuration, param);
        }

        protected override void DoAnim(float val)
        {
            UIWidget? firstToken = mScreen.pFirstToken;
            if (firstToken != null && mScreen._SummonArea != null)
            {
                mScreen._DragPointer!.pPosition = Vector3.Lerp(firstToken.pPosition, mScreen._SummonArea.pPosition, val);
            }
        }
    }
}
