/*
 * Builds a room from a prefab and lets the player add, move, put away and save its furniture.
 * LoadContent creates the RoomManager and waits for its list of placements; when the manager has
 * created the objects, OnFurnished makes them movable by adding a RoomPiece to each suitable one.
 * The pieces report back through SelectPiece and OnMoved, which writes changes to
 * UserItemPositionList, and the save button stores that list. Returning destroys the manager and
 * runs LoadContent again.
 */
using Veltrix.Room;
using Veltrix.Scenery;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A small room that a logged-in guest can furnish, save and load again.</summary>
public class RoomPage : GuestPage
{
    /// <summary>Prefab with the room's manager and the camera that shows the room.</summary>
    public SceneObject _World;

    public List<RoomOffer> _Offers = [];
    public UIButton _BtnPutAway;
    public UIButton _BtnSave;
    public UIButton _BtnReturn;

    private RoomManager? mManager;
    /// <summary>
    /// The piece touched last, on which the put-away button acts. Change it through SelectPiece,
    /// which keeps the button disabled while it is null.
    /// </summary>
    private RoomPiece? mPiece;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The handler is registered on the type, not on an object of this page, so OnDestroyed has
        // to remove it.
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
            // Blocks further clicks while the old room goes away; LoadContent makes the page
            // interactive again one frame later.
            pState = WidgetState.DISABLED;
            Destroy(mManager!.Owner);
            StartRoutine(LoadContent());
        }
        else if (widget == _BtnSave)
        {
            // The result tells at once whether a save has begun, while its success or failure
            // arrives later in the callback.
            bool isSaving = UserItemPositionList.Save(
                mManager!._Id, (_, serviceEvent, _) => ShowReport(serviceEvent == ServiceEvent.COMPLETE ? "Saved." : "It could not be saved."));
            if (!isSaving)
            {
                ShowReport("Nothing has changed.");
            }
        }
        else if (widget == _BtnPutAway)
        {
            mManager!.RemoveRoomObject(mPiece!.Owner, destroy: true);
            // The removed piece must not stay selected, or the button would act on a destroyed
            // object.
            SelectPiece(null);
            ShowReport("Put away.");
        }
        else if (_Offers.Find(offer => offer._Button == widget) is { } chosen)
        {
            Add(chosen);
        }
    }

    protected override IEnumerator LoadContent()
    {
        // Offers and saving stay disabled until OnFurnished, so nothing can be added to a
        // half-built room.
        AllowChanges(false);
        SelectPiece(null);
        ShowReport("The key turns in the lock...");
        // The old room is destroyed at the end of the frame.
        yield return null;
        pState = WidgetState.INTERACTIVE;
        mManager = Instantiate(_World).Get<RoomManager>()!;
        // The handlers are attached before Init, so that no event raised during it is missed.
        mManager.OnAllObjectsCreated += OnFurnished;
        mManager.OnInventorySaveFailed += () => ShowReport("The room has no furniture: nobody gave any.");
        mManager.Init();
        // The list for this room is null until an answer has come, and a failure is checked only
        // after that.
        yield return Wait.While(() => UserItemPositionList.GetList(mManager._Id) is null);
        if (mManager.pHasFailed)
        {
            ShowReport("Nobody opens. Come back later.");
        }
    }

    /// <summary>
    /// Also gives the buttons back after Add has disabled them. Objects that already have a
    /// RoomPiece are skipped, so their events aren't subscribed twice.
    /// </summary>
    private void OnFurnished()
    {
        AllowChanges(true);
        ShowReport("Welcome home.");
        Camera camera = mManager!.Owner.GetBelow<Camera>()!;
        foreach (UserItemPosition placement in UserItemPositionList.GetList(mManager._Id) ?? [])
        {
            if (placement.pObject != null && placement.pObject.TryGet(out Collider? _) && !placement.pObject.TryGet(out RoomPiece? _))
            {
                RoomPiece piece = placement.pObject.Add<RoomPiece>();
                piece.pCamera = camera;
                piece.OnTaken += SelectPiece;
                piece.OnMoved += OnMoved;
            }
        }
    }

    private void Add(RoomOffer offer)
    {
        AllowChanges(false);
        ShowReport("Somebody carries it in...");
        bool isWallpaper = offer._Place == RoomPlace.WALL;
        // Furniture appears at a random spot, x from -3 to 3 and z from -2 to -1, which lies
        // within the limits that RoomPiece sets for dragging. Wallpaper has no spot of its own and
        // goes to the house instead.
        Vector3 position = isWallpaper ? Vector3.Zero : new Vector3(Runtime.Current.Random.Range(-3f, 3f), 0f, Runtime.Current.Random.Range(-2f, -1f));
        mManager!.AddObject(offer._ItemID, position, Vector3.Zero, addToInventory: true, isWallpaper ? FindHouse() : null);
    }

    /// <summary>
    /// Finds the first placed object with surfaces whose texture can be changed, or null if there
    /// is none. Placements without an object are passed over.
    /// </summary>
    private SceneObject? FindHouse() =>
        Array.Find(
            UserItemPositionList.GetList(mManager!._Id)!,
            static placement => placement.pObject != null && placement.pObject.Get<RoomObject>()!._CustomizableTextureObjects.Count > 0)?.pObject;

    /// <summary>Tells the player which wallpapers a tapped wall can have.</summary>
    private void OnTouched(SceneObject touched)
    {
        SceneObject? house = FindHouse();
        if (house != null
            && house.Get<RoomObject>()!._CustomizableTextureObjects.Exists(surface =>
                surface.pObjectClickables.Exists(thing => thing != null && thing.Owner == touched)))
        {
            ShowReport("This wall takes leaves or stars.");
        }
    }

    private void OnMoved(RoomPiece piece)
    {
        // Objects that stand on the piece have moved with it.
        foreach (RoomObject moved in piece.Owner.GetAllBelow<RoomObject>())
        {
            // RoomPiece sets the new parent before it raises OnMoved, so the parent read here is
            // current. A lamp put on a table is stored with the table, and a piece on the floor
            // with null.
            Transform? ground = moved.Transform.Parent;
            UserItemPositionList.UpdateObject(mManager!._Id, moved.Owner, null, ground == null ? null : ground.Owner);
        }
        ShowReport("Not saved yet.");
    }

    private void SelectPiece(RoomPiece? piece)
    {
        mPiece = piece;
        _BtnPutAway.pState = piece == null ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }

    /// <summary>
    /// Leaves the put-away button alone, since that depends on the selection.
    /// </summary>
    private void AllowChanges(bool allow)
    {
        WidgetState state = allow ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        _Offers.ForEach(offer => offer._Button.pState = state);
        _BtnSave.pState = state;
    }
}

/// <summary>An item that can be brought into the room.</summary>
public class RoomOffer
{
    public UIButton _Button;
    public int _ItemID;
    public RoomPlace _Place;
}

/// <summary>
/// Decides in RoomPage.Add where a new item goes: WALL passes it to the house at the origin, FLOOR
/// gives it a random position.
/// </summary>
public enum RoomPlace
{
    FLOOR,
    WALL,
}
