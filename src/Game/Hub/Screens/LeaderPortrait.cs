/*
 * Looks up the icon of the active creature once at the start and again on each state change of the
 * hub.
 */
using Brindlemoor.Creatures;

namespace Brindlemoor.Screens;

/// <summary>Portrait of the creature that leads the player's party, in its colour.</summary>
public class LeaderPortrait : Component
{
    public ImageElement _Portrait;

    protected override void OnStarted()
    {
        StateManager.pInstance!.OnStateChanged += OnStateChanged;
        Show();
    }

    protected override void OnDestroyed()
    {
        // The state manager may be gone before this component is.
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged -= OnStateChanged;
        }
    }

    private void OnStateChanged(HubState state, List<object?> parameters) => Show();

    private void Show()
    {
        string? name = CharacterData.GetDataForInventoryItem(CustomizationManager.pActiveWumble)?.GetIconName();
        Sprite? portrait = name is null ? null : Runtime.Current.Assets.LoadBuiltIn<Sprite>(name);
        // If the creature, its data or its sprite is missing, the previous picture stays.
        if (portrait != null)
        {
            _Portrait.Sprite = portrait;
        }
    }
}
