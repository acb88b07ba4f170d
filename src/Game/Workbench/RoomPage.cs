using Veltrix.Room;
using Veltrix.Scenery;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A small room that a guest of the services furnishes, and finds again as it was saved.</summary>
public class RoomPage : GuestPage
{
    /// <summary>The room's manager and the camera that sees it.</summary>
    public SceneObject _World;

    public List<RoomOffer> _Offers = [];
    public UIButton _BtnPutAway;
    public UIButton _BtnSave;
    public UIButton _BtnReturn;

    private RoomManager? mManager;
    private RoomPiece? mPiece;

    protected override void OnCreated()
    {
        base.OnCreated();
        ObjectClickable.AddActivatedEventHandler(OnTouched);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ObjectClickable.RemoveActivatedEventHandler(OnTouched);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnReturn)
        {
            pState = WidgetState.DISABLED;
            Destroy(mManager!.Owner);
            StartRoutine(Enter());
        }
        else if (widget == _BtnSave)
        {
            if (!UserItemPositionList.Save(mManager!._Id, (_, serviceEvent, _) => Tell(serviceEvent == ServiceEvent.COMPLETE ? "Saved." : "It could not be saved.")))
            {
                Tell("Nothing has changed.");
            }
        }
        else if (widget == _BtnPutAway)
        {
            mManager!.RemoveRoomObject(mPiece!.Owner, destroy: true);
            Take(null);
            Tell("Put away.");
        }
        else if (_Offers.Find(offer => offer._Button == widget) is { } chosen)
        {
            Add(chosen);
        }
    }

    protected override IEnumerator Enter()
    {
        AllowChanges(false);
        Take(null);
        Tell("The key turns in the lock...");
        // The old room is gone at the end of the frame.
        yield return null;
        pState = WidgetState.INTERACTIVE;
        mManager = Instantiate(_World).Get<RoomManager>()!;
        mManager.OnAllObjectsCreated += OnFurnished;
        mManager.OnInventorySaveFailed += () => Tell("The room has no furniture: nobody gave any.");
        mManager.Init();
        yield return Wait.While(() => UserItemPositionList.GetList(mManager._Id) is null);
        if (mManager.pHasFailed)
        {
            Tell("Nobody opens. Come back later.");
        }
    }

    private void OnFurnished()
    {
        AllowChanges(true);
        Tell("Welcome home.");
        Camera camera = mManager!.Owner.GetBelow<Camera>()!;
        foreach (UserItemPosition placement in UserItemPositionList.GetList(mManager._Id) ?? [])
        {
            if (placement.pObject != null && placement.pObject.TryGet(out Collider? _) && !placement.pObject.TryGet(out RoomPiece? _))
            {
                RoomPiece piece = placement.pObject.Add<RoomPiece>();
                piece.pCamera = camera;
                piece.OnTaken += Take;
                piece.OnMoved += OnMoved;
            }
        }
    }

    private void Add(RoomOffer offer)
    {
        AllowChanges(false);
        Tell("Somebody carries it in...");
        bool isPaper = offer._Place == RoomPlace.WALL;
        Vector3 place = isPaper ? Vector3.Zero : new Vector3(Runtime.Current.Random.Range(-3f, 3f), 0f, Runtime.Current.Random.Range(-2f, -1f));
        mManager!.AddObject(offer._ItemID, place, Vector3.Zero, addToInventory: true, isPaper ? FindHouse() : null);
    }

    private SceneObject? FindHouse() =>
        Array.Find(UserItemPositionList.GetList(mManager!._Id)!, static placement => placement.pObject != null && placement.pObject.Get<RoomObject>()!._CustomizableTextureObjects.Count > 0)?.pObject;

    /// <summary>A tapped wall says what it can be papered with.</summary>
    private void OnTouched(SceneObject touched)
    {
        SceneObject? house = FindHouse();
        if (house != null && house.Get<RoomObject>()!._CustomizableTextureObjects.Exists(surface => surface.pObjectClickables.Exists(thing => thing != null && thing.Owner == touched)))
        {
            Tell("This wall takes leaves or stars.");
        }
    }

    private void OnMoved(RoomPiece piece)
    {
        // What stands on it has come along.
        foreach (RoomObject moved in piece.Owner.GetAllBelow<RoomObject>())
        {
            Transform? ground = moved.Transform.Parent;
            UserItemPositionList.UpdateObject(mManager!._Id, moved.Owner, null, ground == null ? null : ground.Owner);
        }
        Tell("Not saved yet.");
    }

    private void Take(RoomPiece? piece)
    {
        mPiece = piece;
        _BtnPutAway.pState = piece == null ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }

    private void AllowChanges(bool allow)
    {
        WidgetState state = allow ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        _Offers.ForEach(offer => offer._Button.pState = state);
        _BtnSave.pState = state;
    }
}

/// <summary>A thing that can be brought into the room.</summary>
public class RoomOffer
{
    public UIButton _Button;
    public int _ItemID;
    public RoomPlace _Place;
}

public enum RoomPlace
{
    FLOOR,
    WALL,
}
