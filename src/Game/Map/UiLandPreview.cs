/*
 * Builds the list of a land's difficulties and reports the chosen one through an event. Init
 * stores each difficulty as the data of its list item. The player's choice and SelectDifficulty
 * both end in OnSelected, which reads that data back and raises the event, so Init has to run
 * first.
 */
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>Shows a land and lets the player choose one of its difficulties.</summary>
public class UiLandPreview : UI
{
    public UIWidget? _LandImage;
    public UIWidget? _LandNameText;

    /// <summary>Lists the difficulties.</summary>
    public UIDropDown _DifficultySelector;

    public event Action<DifficultyLevel>? _DifficultySelectedEvent;

    public void Init(LandData land)
    {
        SetText(_LandNameText, land._Name);
        if (_LandImage != null && land._LandPreview.Length > 0)
        {
            ItemManager.CreateBundleItemData(land._LandPreview, _LandImage, showLoadingItem: true);
        }
        // Init can run again for another land, whose items would otherwise follow the old ones.
        _DifficultySelector._Menu.ClearChildren();
        foreach (DifficultyLevel difficulty in land._DifficultyLevels)
        {
            var item = (UiDifficulty)_DifficultySelector._Menu.AddWidget(difficulty._Label)!;
            item.pText = difficulty._Label;
            item.pData = difficulty;
            if (difficulty._DifficultyStars != null)
            {
                item.SetStars(difficulty._DifficultyStars);
            }
        }
        // Sets just the text and raises no event. The land needs at least one difficulty.
        _DifficultySelector._DisplayWidget.pText = land._DifficultyLevels[0]._Label;
    }

    /// <summary>Selects a difficulty as if the player had clicked it.</summary>
    public void SelectDifficulty(DifficultyLevel difficulty)
    {
        // Compares references, so the argument must be the very object that Init listed.
        UIWidget? found = _DifficultySelector._Menu.pChildWidgets.Find(item => item.pData == difficulty);
        if (found != null)
        {
            OnSelected(found, _DifficultySelector);
        }
        else
        {
            VlxDebug.LogError("Difficulty level not found in the list");
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        if (fromUI == _DifficultySelector && widget != null && widget.pData is DifficultyLevel difficulty)
        {
            _DifficultySelectedEvent?.Invoke(difficulty);
        }
    }
}
