using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>
/// Shows the results of the level generator: it selects random enemies, groups them into waves, and distributes these among the
/// levels of a land.
/// </summary>
public class WavesPage : UI
{
    public LevelGenerator _Generator;
    public UIMenu _Levels;
    public UIButton _BtnDraw;

    protected override void OnStarted()
    {
        base.OnStarted();
        GenerateLevels();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnDraw)
        {
            GenerateLevels();
        }
    }

    private void GenerateLevels()
    {
        _Generator.GenerateData();
        _Generator.SetupWaves();
        _Levels.ClearChildren();
        foreach (DifficultyLevel difficulty in _Generator._LandData!._DifficultyLevels)
        {
            foreach (LevelData level in difficulty._Levels)
            {
                int enemies = level._Waves.Sum(wave => wave._Characters.Length);
                UIWidget row = _Levels.AddWidget(level._Name)!;
                row.pText = $"{difficulty._Label}, {level._Name}: {enemies} enemies, power {level.pLevelPower}";
                row.pState = WidgetState.NOT_INTERACTIVE;
            }
        }
    }
}
