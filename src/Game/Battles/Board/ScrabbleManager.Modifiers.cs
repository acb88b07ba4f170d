namespace Brindlemoor.Battles;

// The bonus pieces on the board.
public partial class ScrabbleManager
{
    public ScoringModifier? _ScoringModifierPrefab;

    /// <summary>The pieces of the board; a level may bring its own.</summary>
    public List<ScoringModifierInfo> _ScoringModifiers = [];

    /// <summary>The modifiers that still lie on the board.</summary>
    public List<ScoringModifier> pScoringModifiers { get; } = [];

    public ScoringModifierData? GetScoringModifierDataByType(ModifierType type, int variation) =>
        Array.Find(_ScoringModifierData, data => data._Type == type && data._Variation == variation);

    /// <summary>Lays the pieces of the level; false without a template.</summary>
    private bool CreateScoringModifiers()
    {
        if (_ScoringModifierPrefab == null)
        {
            VlxDebug.LogError("Scoring modifier prefab not set!");
            return false;
        }
        pScoringModifiers.ForEach(static modifier => Destroy(modifier.Owner));
        pScoringModifiers.Clear();
        _ScoringModifiers = ChoosePreset()?._ScoringModifiers ?? _ScoringModifiers;
        LoadModifierFXBundle();
        foreach (ScoringModifierInfo info in _ScoringModifiers)
        {
            AddScoringModifier(info);
        }
        return true;
    }

    /// <summary>Lays a piece on its cell, as many times as its record says.</summary>
    public void AddScoringModifier(ScoringModifierInfo info)
    {
        Cell? cell = _WordGrid == null ? null : _WordGrid.GetCellByPosition(info._GridPosition.x, info._GridPosition.y);
        if (cell == null || GetScoringModifierDataByType(info._Type, info._Variation) is not { } data)
        {
            return;
        }
        for (int i = 0; i < data._TargetCount; i++)
        {
            ScoringModifier modifier = Instantiate(_ScoringModifierPrefab!);
            modifier.Initialize(info._GridPosition, data, cell);
            pScoringModifiers.Add(modifier);
        }
    }

    /// <summary>Draws one of the layouts that the level may have.</summary>
    private static ScoringModifierMap? ChoosePreset()
    {
        if (StateManager.FindParam<SelectedLevelInfo>() is not { _Level: { } level })
        {
            return null;
        }
        int index = GameUtilities.GetRandomWeightedIndex(level._ModifierSelectionList.ConvertAll(static selection => selection._Weight));
        return index < 0 ? null : DataManager.pInstance._ScoringModifierPresets.Find(preset => preset._Name == level._ModifierSelectionList[index]._Name);
    }

    /// <summary>Has the effects at hand before they are needed. A board without fighters shows none.</summary>
    private void LoadModifierFXBundle()
    {
        if (BattleManager.pInstance == null)
        {
            return;
        }
        foreach (ScoringModifierInfo info in _ScoringModifiers)
        {
            string path = Array.Find(_ScoringModifierData, data => data._Type == info._Type)?._HitFxBundlePath ?? "";
            if (path.Length > 0)
            {
                ResourceManager.LoadAssetFromBundle(path, (_, _, _, loaded, _) => Keep(path, loaded), typeof(SceneObject));
            }
        }
    }

    /// <summary>The bundle stays as long as the board. One that comes after the board has gone was given back with its scene.</summary>
    private void Keep(string path, object? loaded)
    {
        if (loaded is SceneObject && this != null)
        {
            BundleUser.Add(Owner, path);
        }
    }
}
