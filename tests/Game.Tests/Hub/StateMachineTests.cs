/*
 * Checks how the state manager moves between states. The constructor registers three states, each
 * with a logic object that writes its entering and leaving into one shared list, and an event
 * handler writes to the same list. The order of the entries therefore shows the order of the
 * calls. The constructor also enters MAIN and then clears the list, so each test begins in MAIN
 * with no entries.
 */
using Brindlemoor.GameFlow;

namespace Game.Tests.Hub;

public sealed class StateMachineTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly StateManager hub = new SceneObject("Hub").Add<StateManager>();
    private readonly List<string> events = [];

    public StateMachineTests()
    {
        foreach (HubState state in new[] { HubState.MAIN, HubState.STORE, HubState.PRE_BATTLE })
        {
            RecordingLogic logic = new SceneObject(state.ToString()).Add<RecordingLogic>();
            logic.Events = events;
            // SetState can enter only states that have such a record; FRIENDS has none, which the
            // last test relies on.
            hub._States.Add(new StateData { _State = state, _StateLogic = logic });
        }
        hub.OnStateChanged += (state, _) => events.Add("now " + state);
        hub.SetState(HubState.MAIN);
        events.Clear();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_change_leaves_the_old_state_enters_the_new_one_and_raises_the_event()
    {
        hub.SetState(HubState.STORE);
        // The repeated call has the same state and no new parameters, so it must add no entries.
        hub.SetState(HubState.STORE);
        Assert.Equal(["leave MAIN", "enter STORE()", "now STORE"], events);
        Assert.Equal(HubState.MAIN, hub.pPrevState);
    }

    [Fact]
    public void New_parameters_enter_the_same_state_again()
    {
        hub.SetState(HubState.PRE_BATTLE, "a", "a");
        events.Clear();
        hub.SetState(HubState.PRE_BATTLE, "a", "a");
        Assert.Empty(events);
        hub.SetState(HubState.PRE_BATTLE, "a", "b");
        Assert.Equal(["leave PRE_BATTLE", "enter PRE_BATTLE(a,b)", "now PRE_BATTLE"], events);
        // Entering PRE_BATTLE again must not make it its own previous state; that stays MAIN.
        Assert.Equal(HubState.MAIN, hub.pPrevState);
    }

    [Fact]
    public void A_state_without_a_record_is_not_entered()
    {
        hub.SetState(HubState.FRIENDS);
        Assert.Empty(events);
        Assert.Equal(HubState.MAIN, hub.pState);
    }

    private sealed class RecordingLogic : BaseStateLogic
    {
        public List<string> Events { get; set; } = [];

        public override void Initialize(List<object?> stateParams)
        {
            base.Initialize(stateParams);
            // The parameters are part of the entry, so "PRE_BATTLE(a,b)" proves that the new ones
            // arrived.
            Events.Add($"enter {Name}({string.Join(',', stateParams)})");
        }

        public override void DeInitialize()
        {
            base.DeInitialize();
            Events.Add("leave " + Name);
        }
    }
}
