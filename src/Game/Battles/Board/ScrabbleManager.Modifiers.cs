namespace Brindlemoor.Battles;

// Scoring modifiers on the board.
public partial class ScrabbleManager
{
    public ScoringModifier? _ScoringModifierPrefab;

    /// <summary>Modifiers that the board starts with. A level may have its own.</summary>
    public List<ScoringModifierInfo> _ScoringModifiers = [];

    /// <summary>Modifiers that are still on the board. Those under a played word are removed before the party attacks.</summary>
    public List<ScoringModifier> pScoringModifiers { get; } = [];

    public ScoringModifierData? GetScoringModifierDataByType(ModifierType type, int variation) =>
        Array.Find(_ScoringModifierData, data => data._Type == type && data._Variation == variation);

    /// <summary>Creates the modifiers of the level. Returns false if the prefab is missing.</summary>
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

    /// <summary>Creates a modifier on its cell, one copy for each of its targets.</summary>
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

    /// <summary>Chooses one of the level's modifier layouts at random, or null if it has none.</summary>
    private static ScoringModifierMap? ChoosePreset()
    {
        if (StateManager.FindParam<SelectedLevelInfo>() is not { _Level: { } level })
        {
            return null;
        }
        int index = GameUtilities.GetRandomWeightedIndex(level._ModifierSelectionList.ConvertAll(static selection => selection._Weight));
        return index < 0 ? null : DataManager.pInstance._ScoringModifierPresets.Find(preset => preset._Name == level._ModifierSelectionList[index]._Name);
    }

    /// <summary>Loads the hit effects before they are needed. Without a battle, none are shown.</summary>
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
                ResourceManager.LoadAssetFromBundle(path, (_, _, _, loaded, _) => KeepBundleLoaded(path, loaded), typeof(SceneObject));
            }
        }
    }

    /// <summary>Keeps the bundle loaded as long as the board exists. If the board is gone already, its scene has released the bundle.</summary>
    private void KeepBundleLoaded(string path, object? loaded)
    {
        if (loaded is SceneObject && this != null)
        {
            BundleReference.Add(Owner, path);
        }
    }
}
