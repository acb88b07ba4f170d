/*
 * Lets the player drag letter tiles and spells out the word they form. The word is never stored:
 * it is read from the tiles' positions at the start and after each drag step. Clicks either play
 * the otter's animation with a sound or load another scene.
 */
using System.Linq;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.Demo;

/// <summary>Demo with letter tiles to drag, a dancing otter, and buttons to other scenes.</summary>
public class DemoScreen : UI
{
    public GraphPlayer _Otter;
    public SceneObject _Tray;
    public UIWidget _Word;
    public UIButton _BtnDance;
    public UIButton _BtnWorkbench;

    protected override void OnStarted()
    {
        base.OnStarted();
        ShowWord();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnDance)
        {
            _Otter.SetTrigger("tAttack");
            SoundChannel.Play(Runtime.Current.Assets.LoadBuiltIn<AudioClip>("SndMagicWater"), "SFX_Pool", inForce: true);
        }
        else if (widget == _BtnWorkbench || widget == _BackButton)
        {
            ResourceManager.LoadLevel(widget == _BtnWorkbench ? "Workbench" : "Login");
        }
    }

    /// <summary>
    /// Makes the tile the last of its siblings, for example index 4 of 5. The word stays the same,
    /// because it is ordered by position and not by sibling index.
    /// </summary>
    protected override void OnBeginDrag(UIWidget widget, PointerEvent eventData) => widget.Transform.SiblingIndex = widget.Transform.Parent!.ChildCount - 1;

    protected override void OnDrag(UIWidget widget, PointerEvent eventData)
    {
        widget.pRectTransform.AnchoredPosition += eventData.Delta;
        // Must follow the move, since the word depends on X: with A at 10 and B at 30 it is AB,
        // and once A passes 30 it is BA.
        ShowWord();
    }

    /// <summary>Shows the word that the tiles on the tray form from left to right.</summary>
    private void ShowWord() => _Word.pText = string.Concat(pChildWidgets
        .Where(tile => tile.Transform.Parent == _Tray.Transform)
        .OrderBy(tile => tile.pPosition.X)
        .Select(tile => tile.pText));
}
