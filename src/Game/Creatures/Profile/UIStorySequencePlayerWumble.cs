using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Shows the party's leader in a story of a battle.</summary>
public class UIStorySequencePlayerWumble : UI;
