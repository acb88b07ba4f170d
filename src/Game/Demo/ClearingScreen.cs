/*
 * Builds a clearing from a layout file and rebuilds it when the player picks a difficulty.
 * Starting the screen or clicking a button leads to Furnish, which hands an empty container to the
 * loader; the loader reports back to OnFurnished, which shows the result and enables the buttons
 * again.
 */
using Veltrix.LevelEditor;
using Veltrix.Ui;

namespace Brindlemoor.Demo;

/// <summary>Demo of a clearing that is built from a layout file, with the player's figure in it.</summary>
[Requires(typeof(ObjectStatus))]
public class ClearingScreen : UI
{
    public string _LayoutFile = "RS_DATA/Clearing.json";
    public SceneObject _Figure;
    public ElementRect _Ground;
    public UIWidget _Report;
    public UIButton _BtnEasy;
    public UIButton _BtnHard;

    private readonly LevelLoader mLoader = new();
    private SceneObject? mFurniture;

    protected override void OnCreated()
    {
        base.OnCreated();
        AvAvatar.pObject = _Figure;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        Furnish(difficulty: 1);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            ResourceManager.LoadLevel("Workbench");
        }
        else
        {
            // Only the hard button gives 2; a click on any other widget except the back button
            // builds difficulty 1.
            Furnish(widget == _BtnHard ? 2 : 1);
        }
    }

    private void Furnish(int difficulty)
    {
        Destroy(mFurniture);
        mFurniture = SceneObject.NewElement("Furniture", _Ground);
        // Disabled until OnFurnished runs, so that these buttons can't replace the container while
        // it is being filled.
        _BtnEasy.pState = _BtnHard.pState = WidgetState.DISABLED;
        mLoader.InstantiateLevelByDifficulty(mFurniture.Transform, _LayoutFile, difficulty, OnFurnished);
    }

    private void OnFurnished(bool isComplete)
    {
        // The back button isn't disabled during loading, so the screen may already be destroyed
        // when the loader calls back.
        if (this == null)
        {
            return;
        }
        _Report.pText = isComplete ? $"{mFurniture!.Transform.ChildCount} things stand in the clearing." : "Something is missing here.";
        _BtnEasy.pState = _BtnHard.pState = WidgetState.INTERACTIVE;
        // Set after an incomplete load too, so ready means finished, not successful.
        Get<ObjectStatus>()!.pIsReady = true;
    }
}
