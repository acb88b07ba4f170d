using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The bar below the levels. Its back button leads to the map.</summary>
public class UiLevelSelectionActionBar : UI;
